/*
 * Works out how far a play has brought the player towards the up to four extra goals of a stage.
 * CountExtraGoals takes the stage's achievement groups in turn and asks a Counter what the play is
 * worth for each goal in them. It merges that with the progress saved in the stage's record and
 * returns the numbers of the groups completed by this very play. Counter itself changes nothing:
 * it reads the play's result and master data, and the record is written by CountExtraGoals.
 */
#include "sandbox/game/Plays.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Pieces.h"
#include "schema/master/PuzzleStages.h"

#include <algorithm>
#include <array>

namespace k7n::sandbox {

namespace {

using Code = PuzzleAchievementTypeCode;

/// Those of a single play keep the best one, the others add up.
bool IsOfOnePlay(Code type)
{
    // Depends on the order of the enum: whatever is declared before GimmickErase counts as a
    // single play's. A code put in ahead of it changes sides without a change here.
    return type < Code::GimmickErase || type == Code::CharacterCardSpSkillActivate ||
           type == Code::ScoreAchieve;
}

// Holds references to the master data and the play's result, so it must not outlive either.
class Counter
{
public:
    Counter(const Call& call, const PlayResult& result) : master(call.master), result(result) {}

    // What the target means depends on the type: a piece, a colour, a shape, a rank and so on.
    // Some types give an amount, others 1 or 0 for fulfilled or not.
    std::uint32_t Count(Code type, std::uint32_t target) const
    {
        switch (type) {
        case Code::PieceEraseSingle:
        case Code::PieceEraseMultiAnd:
        case Code::PieceEraseMultiOr:
        case Code::GimmickErase:
            return Pieces([&](const auto& piece) { return IsPiece(piece, target); },
                          &PuzzlePlayPieceInfo::EraseCount);
        case Code::GimmickCreate:
        case Code::GimmickAchieve:
            return Pieces([&](const auto& piece) { return IsPiece(piece, target); },
                          &PuzzlePlayPieceInfo::CreateCount);
        case Code::PieceColorEraseSingle:
        case Code::PieceColorEraseMultiAnd:
            return Pieces([&](const auto& piece) { return ColorOf(piece) == target; },
                          &PuzzlePlayPieceInfo::EraseCount);
        // Integer division joins neighbours: colours 1 and 2 both give 1, colours 3 and 4 give 2.
        // Colour 0, for a piece without a row, gives 0 and so matches no pair from 1 on.
        case Code::PieceColorEraseMultiOr:
            // One attribute's pair of colours.
            return Pieces([&](const auto& piece) { return (ColorOf(piece) + 1) / 2 == target; },
                          &PuzzlePlayPieceInfo::EraseCount);
        case Code::WaitingPieceErase:
        case Code::WaitingPieceEraseMultiAnd:
        case Code::WaitingPieceEraseMultiOr:
            return Blocks(target);
        case Code::CharacterCardSpSkillActivate:
            return result.told.SpSkillActivatedCount;
        case Code::ScoreAchieve:
            return result.told.PuzzleScore;
        case Code::RankAchieve:
            // The comparison turns into 1 or 0. A better rank than the target, having a higher
            // code, fulfils the goal too.
            return static_cast<std::uint32_t>(result.told.PuzzleScoreRank) >= target;
        case Code::ClearTotalCount:
            return 1;
        default:
            // Whatever has no case above is taken for a condition on the team, so a new type of
            // another kind needs its own case.
            return SuitsTeam(type, target);
        }
    }

private:
    // The member pointer chooses which number is summed, so erased and created pieces share one
    // loop.
    template <class F>
    std::uint32_t Pieces(F isWanted, std::uint32_t PuzzlePlayPieceInfo::*count) const
    {
        std::uint32_t sum = 0;
        for (const auto& piece : result.told.PuzzlePlayPieceInfos)
            sum += isWanted(piece->PieceInfoId) ? (*piece).*count : 0;
        return sum;
    }
    static bool IsPiece(PieceInfoId piece, std::uint32_t target)
    {
        // The hundreds tell the kind of piece. For target 301, piece 305 counts because both give
        // 3; for target 302 nothing but piece 302 does.
        const auto id = static_cast<std::uint32_t>(piece);
        // The red piece with a coin, or numb, asleep or under a cloud, stands for those of any colour.
        const bool isAnyColour = target == 101 || target == 201 || target == 301 || target == 401;
        return id == target || (isAnyColour && id / 100 == target / 100);
    }
    std::uint32_t ColorOf(PieceInfoId piece) const
    {
        // A piece that master data doesn't know gets colour 0 instead of stopping the count.
        const MstPieceInfo* row = master.MstPieceInfoTable().TryFindByPieceInfoId(piece);
        return row ? static_cast<std::uint32_t>(row->PieceColor) : 0;
    }
    std::uint32_t Blocks(std::uint32_t shape) const
    {
        std::uint32_t sum = 0;
        for (const auto& block : result.told.PuzzlePlayWaitingPieceInfos)
            sum += static_cast<std::uint32_t>(block->WaitingPieceType) == shape ? block->EraseCount : 0;
        return sum;
    }
    std::uint32_t GroupOf(const CharacterCardInfo& info) const
    {
        // The card has to be in master data, as its row is used unchecked; a missing character is
        // allowed for and gives group 0.
        const auto& card = master.MstCharacterCardTable().FindByCharacterCardId(info.CharacterCardId);
        const MstCharacter* character = master.MstCharacterTable().TryFindByCharacterId(card.CharacterId);
        return character ? static_cast<std::uint32_t>(character->CharacterGroupCode) : 0;
    }
    /// A group of 0 is the leader's own.
    bool SuitsTeam(Code type, std::uint32_t target) const
    {
        // Judges one card. Rarity is a minimum, attribute and character must be equal, and a
        // character target of 0 accepts anybody. For groups the leader is the first of the team,
        // so with target 0 he suits by himself and the others are compared with him.
        const auto suits = [&](const engine::Shared<CharacterCardInfo>& info) {
            const auto& card = master.MstCharacterCardTable().FindByCharacterCardId(info->CharacterCardId);
            switch (type) {
            case Code::CharacterCardEditTypeInclude:
            case Code::CharacterCardEditTypeOnly:
                return static_cast<std::uint32_t>(card.CardAttributeCode) == target;
            case Code::CharacterCardRarity:
                return static_cast<std::uint32_t>(card.CardRarityCode) >= target;
            case Code::CharacterEdit:
                return target == 0 || static_cast<std::uint32_t>(card.CharacterId) == target;
            default:
                return GroupOf(*info) == (target != 0 ? target : GroupOf(*result.team.front()));
            }
        };
        // These two types ask it of the whole team; for the others one suitable card is enough. Of
        // an empty team, all_of is true and any_of false.
        const bool all = type == Code::CharacterCardEditTypeOnly || type == Code::CharacterGroupEdit;
        return all ? std::ranges::all_of(result.team, suits) : std::ranges::any_of(result.team, suits);
    }

    const MemoryDatabase& master;
    const PlayResult& result;
};

} // namespace

engine::List<std::uint32_t> CountExtraGoals(const Call& call, const MstPuzzleStage& stage,
                                            const PlayResult& result, PuzzleStageInfo& record)
{
    // This array and the next run in parallel: the same index must mean the same goal number in
    // both.
    const std::array groups{stage.PuzzleExtraNo1, stage.PuzzleExtraNo2, stage.PuzzleExtraNo3,
                            stage.PuzzleExtraNo4};
    const std::array progresses{&record.PuzzleExtraNo1Progresses, &record.PuzzleExtraNo2Progresses,
                                &record.PuzzleExtraNo3Progresses, &record.PuzzleExtraNo4Progresses};
    const Counter counter(call, result);
    engine::List<std::uint32_t> reached;
    reached.clear();
    for (std::size_t i = 0; i < groups.size(); ++i) {
        const MstPuzzleAchievementGroup* group =
            call.master.MstPuzzleAchievementGroupTable().TryFindByPuzzleAchievementGroupId(groups[i]);
        // A slot without a group is skipped but keeps its number, so groups in slots 1 and 3 are
        // reported as 1 and 3.
        if (!group)
            continue;
        // Both start as true and one unfinished goal makes them false. A group without goals
        // leaves both true and so isn't reported.
        bool wasReached = true;
        bool isReached = true;
        std::size_t part = 0;
        for (const MstPuzzleAchievement& goal :
             call.master.MstPuzzleAchievementTable().FindByPuzzleAchievementGroupId(groups[i])) {
            auto& counts = *progresses[i];
            // Progress is kept by position in the group, not by the goal's id. The goals must
            // therefore keep their order between plays; goals added at the end start from 0.
            if (counts.size() <= part)
                counts.resize(part + 1);
            std::uint32_t& count = counts[part++];
            // Has to look at the saved count before this play changes it, or a goal reached now
            // would seem an old one.
            wasReached = wasReached && count >= goal.ClearRequireCount;
            const std::uint32_t now =
                counter.Count(group->PuzzleAchievementTypeCode, goal.PuzzleAchievementTargetId);
            // With 20 saved, 15 from this play and 30 required, a single-play goal stays at 20,
            // while an adding one comes to 35 and is cut to 30 below.
            count = IsOfOnePlay(group->PuzzleAchievementTypeCode) ? std::max(count, now) : count + now;
            // The saved count stops at the requirement, so progress doesn't grow on with further
            // plays.
            count = std::min(count, goal.ClearRequireCount);
            isReached = isReached && count >= goal.ClearRequireCount;
        }
        // Reports a group once: a count that has reached its requirement doesn't fall in later
        // plays, so wasReached is then true.
        if (isReached && !wasReached)
            reached.push_back(static_cast<std::uint32_t>(i + 1));
    }
    return reached;
}

} // namespace k7n::sandbox
