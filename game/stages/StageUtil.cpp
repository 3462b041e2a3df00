/*
 * Loads and decodes the files of puzzle stages, and judges how the player's cards suit a stage.
 * File names are built from the stage's numbers, and a damaged file gets a second load. For a
 * team, the public methods look up the stage's row and hand its wishes to Recommend, which fills
 * the places, or to Check, which tells place by place whether the skills find pieces. Both rest on
 * Fits, through the leader and member checks. The rest answers screens: a predicted score, drops,
 * tutorials and piece icons.
 */
#include "game/stages/StageUtil.h"

#include "client/assets/ResourceManager.h"
#include "client/assets/Resources.h"
#include "client/frame/Feature.h"
#include "client/frame/packs/PuzzleRules.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "schema/ITable.h"
#include "schema/files/Stage.h"
#include "schema/master/CardSkills.h"
#include "schema/master/Cards.h"
#include "schema/master/Pieces.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/messages/Teams.h"
#include "schema/runtime/Document.h"

#include <algorithm>
#include <cmath>

namespace k7n {

// One StageUtil serves everyone who asks for IStageUtil; it keeps no state of its own between
// calls beyond what is injected.
static const Feature Stages([](engine::Container& container) {
    container.Register<StageUtil, IStageUtil>(engine::Lifetime::Single);
});

namespace {

// Joins the numbers with underscores but puts none after the kind: "Stage" with 12, 3 and 1 gives
// "Stage12_3_1". The cast lets ids and enums be written as plain numbers.
template <class... N>
std::string FileName(std::string_view kind, N... numbers)
{
    std::string name(kind);
    std::string_view separator;
    ((name.append(separator).append(std::to_string(static_cast<std::uint32_t>(numbers))), separator = "_"),
     ...);
    return name;
}

/// Whether a skill finds pieces to work on. One that names none needs none.
template <class Skill>
bool Fits(const Skill* skill, std::span<const PieceInfoId> pieces)
{
    // A missing row counts as fitting. With an empty list of pieces, a skill that names some does
    // not fit, which is why Check answers that case before it gets here.
    return !skill || skill->PieceInfoIds.empty() ||
           std::ranges::find_first_of(skill->PieceInfoIds, pieces) != skill->PieceInfoIds.end();
}

} // namespace

// Files

Task<> StageUtil::GetStageInfoList(PuzzleMapId mapId, PuzzleStageNo stageNo, CancellationToken token)
{
    // One stage number can have several puzzle types, each with its own file. The decoded stages
    // are dropped here, and a file that can't be read gives null in GetStageInfo without stopping
    // the others.
    std::vector<Task<StageInfo>> loads;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->FindByPuzzleMapId(mapId)) {
        if (stage.PuzzleStageNo == stageNo)
            loads.push_back(GetStageInfo(mapId, stageNo, stage.PuzzleType, token));
    }
    for (Task<StageInfo>& load : loads)
        co_await load;
}

Task<IStageUtil::StageInfo> StageUtil::GetStageInfo(std::string fileName, CancellationToken token)
{
    // Only a file that fails to decode earns the second attempt. One that is missing or has no
    // data ends the loop at once, and both ways of failing give the caller null.
    constexpr int attempts = 2;
    for (int i = 0; i < attempts; ++i) {
        const auto file = co_await ResourceManager::LoadAsync<StageResource>(fileName, token);
        if (!file || !file->stageData)
            break;
        try {
            co_return StageInfo(Decode<PuzzlePrototype::StageInfo>(*file->stageData));
        } catch (const std::exception& e) {
            engine::LogWarning("the stage file " + fileName + " is damaged: " + e.what());
            ResourceManager::Discard<StageResource>(fileName); // It comes anew.
        }
    }
    co_return nullptr;
}

Task<IStageUtil::StageInfo> StageUtil::GetStageInfo(PuzzleMapId mapId, PuzzleStageNo stageNo, PuzzleType type,
                                                    CancellationToken token)
{
    return GetStageInfo(FileName("Stage", mapId, stageNo, type), std::move(token));
}

Task<IStageUtil::StageInfo> StageUtil::GetStoryStageInfo(StoryTypeCode typeCode, StoryTargetBaseId baseId,
                                                         StoryTargetChapterId chapterId,
                                                         StoryTargetSectionNo sectionNo,
                                                         CancellationToken token)
{
    return GetStageInfo(FileName("StoryStage", typeCode, baseId, chapterId, sectionNo), std::move(token));
}

// The team that suits a stage

std::vector<CharacterCardId> StageUtil::RecommendCardListSort(CardAttributeCode attribute)
{
    struct Candidate
    {
        std::uint32_t value;
        std::uint32_t chance; ///< Among equals, luck decides; once for each card, so that the order is one.
        CharacterCardId id;
    };
    std::vector<Candidate> candidates;
    for (const auto& info : cardUtil->GetOnlyReleaseDateCharacterCardInfos()) {
        const CharacterCardId id = info->CharacterCardId;
        const auto [aura, visual, charisma] = cardUtil->GetAllCardParam(id);
        // The bonus is reckoned as if the card were alone in the team, so the cards can be
        // compared one by one.
        const std::uint32_t bonus =
            cardUtil->CalTotalStageAttributeBonus(attribute, {engine::New<CardData>(id)});
        candidates.push_back({aura + visual + charisma + bonus, engine::Random::Common().Next(), id});
    }
    // Higher value first, then lower chance: cards with (900, 5), (900, 2) and (950, 7) come out
    // as 950, 900 with 2, 900 with 5. Drawing the chance inside the comparison would give
    // contradictory answers and break the sort.
    std::ranges::sort(candidates, [](const Candidate& a, const Candidate& b) {
        return a.value != b.value ? a.value > b.value : a.chance < b.chance;
    });
    std::vector<CharacterCardId> ids;
    for (const Candidate& candidate : candidates)
        ids.push_back(candidate.id);
    return ids;
}

// Looks at the automatic skill at the level the card has now; without a row for that level the
// card counts as fitting.
bool StageUtil::IsMemberSkillAvailable(CharacterCardId id, Pieces pieces)
{
    return Fits(table->MstCharacterCardAutoSkillLevelTable->TryFindByCharacterCardIdAndAutoSkillLevel(
                    id, cardUtil->GetCardAutoSkillLv(id)),
                pieces);
}

// A leader must pass on four counts: the leader skill, the special skill at its present level, its
// combination variant, and what is asked of a plain member.
bool StageUtil::IsLeaderSkillAvailable(CharacterCardId id, Pieces pieces)
{
    return Fits(table->MstCharacterCardLeaderSkillTable->TryFindByCharacterCardId(id), pieces) &&
           Fits(table->MstCharacterCardSpSkillLevelTable->TryFindByCharacterCardIdAndSpSkillLevel(
                    id, cardUtil->GetCardSpSkillLv(id)),
                pieces) &&
           Fits(table->MstCharacterCardSpSkillWithCombiTable->TryFindByCharacterCardId(id), pieces) &&
           IsMemberSkillAvailable(id, pieces);
}

/// Places for which the player has no card become empty.
template <class Team>
void StageUtil::Recommend(Team& team, const Wishes& wishes)
{
    // Both lists start as the same ranking, and the steps below keep its order, so the front is
    // the strongest card throughout.
    std::vector<CharacterCardId> cards = RecommendCardListSort(wishes.attribute);
    std::vector<CharacterCardId> leaders = cards;
    if (wishes.leader != CharacterId{}) {
        std::erase_if(leaders, [&](CharacterCardId id) {
            const MstCharacterCard* card = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
            return !card || card->CharacterId != wishes.leader;
        });
    }
    // Takes the strongest leader whose skills all fit, and failing that the strongest one
    // regardless of skills.
    const auto best = std::ranges::find_if(
        leaders, [&](CharacterCardId id) { return IsLeaderSkillAvailable(id, wishes.pieces); });
    if (!leaders.empty())
        team.TeamLeader = best != leaders.end() ? *best : leaders.front();
    // The leader must go before the members are chosen, or the same card could stand in two
    // places.
    std::erase(cards, team.TeamLeader);
    // Fitting cards move ahead, and each group keeps its ranking. If A, B, C, D are ranked so and
    // only B and D fit, the order becomes B, D, A, C and the members are B, D and A.
    std::ranges::stable_partition(
        cards, [&](CharacterCardId id) { return IsMemberSkillAvailable(id, wishes.pieces); });
    // Pads with card 0 so that the three reads below stay within the list; with one card left, the
    // second and third places become empty. A longer list keeps its size.
    cards.resize(std::max<std::size_t>(cards.size(), 3));
    team.TeamMember1 = cards[0];
    team.TeamMember2 = cards[1];
    team.TeamMember3 = cards[2];
}

void StageUtil::SetRecommendParty(TeamPuzzleInfo& team, const StageData& data)
{
    // Another kind of stage leaves the team as it is.
    const auto* stage = dynamic_cast<const PuzzleStageData*>(&data);
    if (!stage)
        return;
    const auto& row = table->MstPuzzleStageTable->FindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
        stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType);
    const auto& map = table->MstPuzzleMapTable->FindByPuzzleMapId(stage->PuzzleMapId);
    // The wished leader belongs to the map, while attribute and pieces belong to the single stage.
    // For a story, all three come from the stage's row.
    Recommend(team, {map.CharacterId, row.CardAttributeCode, row.PieceInfoIds});
}

static const MstPuzzleStoryStage* FindStoryStage(const ITable& table, const StoryStageData& stage)
{
    return table.MstPuzzleStoryStageTable
        ->TryFindByStoryTypeCodeAndStoryTargetBaseIdAndStoryTargetChapterIdAndStoryTargetSectionNo(
            stage.StoryTypeCode, stage.StoryTargetBaseId, stage.StoryTargetChapterId,
            stage.StoryTargetSectionNo);
}

void StageUtil::SetRecommendParty(TeamStoryInfo& team, const StageData& data)
{
    const auto* stage = dynamic_cast<const StoryStageData*>(&data);
    // A stage of another kind and a story stage without a row both end up as null, and the team
    // stays untouched.
    if (const MstPuzzleStoryStage* row = stage ? FindStoryStage(*table, *stage) : nullptr)
        Recommend(team, {row->CharacterId, row->CardAttributeCode, row->PieceInfoIds});
}

template <class Team>
IStageUtil::SkillAvailableList StageUtil::Check(const Team& team, Pieces pieces,
                                                const SupportCardData* support)
{
    // Place 0 is the leader, 1 to 3 the members, 4 the support card. All begin as true, so an
    // empty place raises no complaint.
    SkillAvailableList list{true, true, true, true, true};
    if (pieces.empty())
        return list;
    const std::array members{team.TeamMember1, team.TeamMember2, team.TeamMember3};
    if (team.TeamLeader != CharacterCardId{})
        list[0] = IsLeaderSkillAvailable(team.TeamLeader, pieces);
    for (std::size_t i = 0; i < members.size(); ++i) {
        if (members[i] != CharacterCardId{})
            list[i + 1] = IsMemberSkillAvailable(members[i], pieces);
    }
    // Of a support card only the leader skill is looked at, not its other skills as for the team's
    // own leader.
    if (support && support->CharacterCardId != CharacterCardId{})
        list[4] =
            Fits(table->MstCharacterCardLeaderSkillTable->TryFindByCharacterCardId(support->CharacterCardId),
                 pieces);
    return list;
}

IStageUtil::SkillAvailableList StageUtil::CheckTeamNotAvailableSkill(const TeamPuzzleInfo& team,
                                                                     const StageData& data,
                                                                     const SupportCardData* support)
{
    const auto* stage = dynamic_cast<const PuzzleStageData*>(&data);
    const MstPuzzleStage* row =
        stage ? table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(
                    stage->PuzzleMapId, stage->PuzzleStageNo, stage->PuzzleType)
              : nullptr;
    // Coin stages and stages without a row pass no pieces, so Check reports every place as
    // available.
    return Check(team, row && !row->IsCoinStage ? Pieces(row->PieceInfoIds) : Pieces(), support);
}

IStageUtil::SkillAvailableList StageUtil::CheckStoryTeamNotAvailableSkill(const TeamStoryInfo& team,
                                                                          const StageData& data,
                                                                          const SupportCardData* support)
{
    const auto* stage = dynamic_cast<const StoryStageData*>(&data);
    const MstPuzzleStoryStage* row = stage ? FindStoryStage(*table, *stage) : nullptr;
    return Check(team, row ? Pieces(row->PieceInfoIds) : Pieces(), support);
}

// Adds up one combo of three-block matches, takes it as the same for each session, and weighs it
// against the team's parameters by the powers d and d2 and the factor s from the rules.
float StageUtil::CalPredicScore(std::uint32_t totalParam, int session, int combo)
{
    const Puzzle::RuleOptions rules;
    float sum = 0;
    for (int i = 0; i < combo; ++i) {
        // Beyond the end of the table the last bonus goes on: with four bonuses, a combo of six
        // would use places 0, 1, 2, 3, 3, 3.
        const auto bonus = std::min(static_cast<std::size_t>(i), Puzzle::ComboBonuses.size() - 1);
        sum += static_cast<float>(3 * Puzzle::BlockScores[0]) * Puzzle::ComboBonuses[bonus];
    }
    return std::pow(static_cast<float>(totalParam), rules.d) *
           std::pow(sum * static_cast<float>(session), rules.d2) * rules.s;
}

// What screens tell of a stage

std::pair<DirectRewardGroupId, std::vector<ItemId>>
StageUtil::GetPickUpDropItemList(PuzzleMapId mapId, PuzzleStageNo stageNo, PuzzleType type)
{
    const MstPuzzleStage* stage =
        table->MstPuzzleStageTable->TryFindByPuzzleMapIdAndPuzzleStageNoAndPuzzleType(mapId, stageNo, type);
    // An unknown stage is only logged, and the caller gets an empty group and no items.
    if (!stage) {
        engine::LogWarning("there is no stage " + FileName("", mapId, stageNo, type));
        return {};
    }
    return {stage->FirstFixedDropReward, {stage->PickUpItemIds.begin(), stage->PickUpItemIds.end()}};
}

std::vector<TutorialListData> StageUtil::GetStageGimmickTutorialList(const PuzzlePrototype::StageInfo& stage,
                                                                     std::span<const std::uint32_t> extraIds,
                                                                     bool setShowOnStart)
{
    // With setShowOnStart, only the stage's tutorials marked for the start count, and the extra
    // ones are left out; without it, all of them do. If the stage has 1 (marked) and 2 (unmarked)
    // and 3 is extra, the ids are 1, or else 1, 2, 3.
    std::vector<std::uint32_t> ids;
    for (const auto& tutorial : stage.tutorial.tutorialDataList) {
        if (tutorial->showOnStart || !setShowOnStart)
            ids.push_back(tutorial->tutorialId);
    }
    if (!setShowOnStart)
        ids.insert(ids.end(), extraIds.begin(), extraIds.end());
    std::vector<TutorialListData> list;
    // An id may bring several rows, and one that is listed twice brings its rows twice.
    for (const std::uint32_t id : ids) {
        for (const MstGimmickTutorial& row : table->MstGimmickTutorialTable->FindByTutorialId(id))
            list.push_back({row.GimmickName, row.GimmickDescription, row.GimmickDescriptionFileName,
                            row.GimmickIconFileName});
    }
    return list;
}

Own<engine::Sprite> StageUtil::GetMoyaMoyaPieceIconSprite(int pieceId,
                                                          std::span<const Own<engine::Sprite>> sprites)
{
    constexpr int first = 401; // These pieces are the normal ones, 400 further on.
    constexpr int last = 420;
    // Piece 401 takes sprite 0 and 420 takes sprite 19. A piece just below 401 wraps to a huge
    // index, but the range is tested before the sprite is read; a list that is too short gives
    // null as well.
    const auto index = static_cast<std::size_t>(pieceId - first);
    return pieceId >= first && pieceId <= last && index < sprites.size() ? sprites[index] : nullptr;
}

} // namespace k7n
