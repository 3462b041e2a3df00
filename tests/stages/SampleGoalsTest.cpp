/*
 * Plays the sample stages without a screen and checks that what the master data promises for them
 * can be won. PlaySome turns four plays into the reports that the server would get; the best
 * combo, the extra goals and the pieces found are then judged by these reports alone. The goals
 * are counted by the sandbox's own code, over many teams and repeated plays. A second test plays
 * with untrained cards to see that the harder stages ask for more.
 */
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "sandbox/game/Plays.h"
#include "schema/master/Cards.h"
#include "schema/master/PuzzleStages.h"
#include "tests/stages/SamplePlay.h"

#include <gtest/gtest.h>

#include <set>

namespace k7n::Puzzle {
namespace {

using Team = std::vector<engine::Shared<CharacterCardInfo>>;

/// Moves without a pause, as practised hands do.
struct Expert final : AutoSelectController
{
    using AutoSelectController::AutoSelectController;
    Pause GetPause() const override { return {400, 600}; }
};

/// What the game tells the server of a play.
PuzzleClearInParam Report(const SamplePlay& game)
{
    // Call it after the play has finished, as all these numbers grow until then.
    const Play& play = *game.play;
    const PuzzleDeletedPieceCounter& pieces = play.board->PuzzleDeletedPieceCounter;
    return {.PuzzleScore = static_cast<std::uint32_t>(play.score->score),
            .MaxCombo = static_cast<std::uint32_t>(play.combo->MaxComboCount),
            .PuzzleScoreRank = play.score->GetPuzzleScoreRank(),
            .PuzzlePlayPieceInfos = pieces.GetPuzzlePlayPieceInfoList(),
            .PuzzlePlayWaitingPieceInfos = pieces.GetPuzzlePlayWaitingPieceInfoList(),
            .SpSkillActivatedCount = play.spSkill->skillActivatedCount};
}

/// One play towards the targets, the others by an expert; all with cards that anybody can raise so far.
std::vector<PuzzleClearInParam> PlaySome(const std::string& stage)
{
    std::vector<PuzzleClearInParam> reports;
    // The order matters: the play towards the targets has to be the first, because its rank is the
    // one that CanAllBeWon looks at.
    for (const std::uint64_t seed : {1, 2, 3, 4}) {
        SamplePlay game(stage, seed, StrengthAt(RaisedCards));
        seed == 1 ? game.Finish(true) : game.Finish(engine::New<Expert>(game.play.Get()));
        reports.push_back(Report(game));
    }
    return reports;
}

/// Two cards tell what four would. A map's character leads there.
std::vector<Team> TeamsFor(const MstPuzzleMap& map)
{
    std::vector<Team> teams;
    const auto cards = SampleMaster().MstCharacterCardTable().All();
    for (const MstCharacterCard& leader : cards) {
        // A map without a character of its own lets any card lead. Three cards of three characters
        // then give six teams, since leader and member may change roles; if the map wants one of
        // these characters, two are left.
        if (map.CharacterId != CharacterId{} && leader.CharacterId != map.CharacterId)
            continue;
        for (const MstCharacterCard& member : cards) {
            if (member.CharacterId != leader.CharacterId)
                teams.push_back({CharacterCardInfo{.CharacterCardId = leader.CharacterCardId},
                                 CharacterCardInfo{.CharacterCardId = member.CharacterCardId}});
        }
    }
    return teams;
}

/// Twenty plays like these have to be enough for each of the stage's four goals, if the team is the right
/// one.
void ExpectGoalsInReach(const MstPuzzleStage& stage, const std::vector<PuzzleClearInParam>& plays)
{
    constexpr std::size_t Plays = 20;
    const SandboxRequest request;
    sandbox::Players players({});
    // Made by hand, so that CountExtraGoals can run without a request having been sent.
    const sandbox::Call call{.request = request, .players = players, .master = SampleMaster()};
    // Goals not yet reached, numbered from 1. The set isn't refilled between teams: each goal has
    // to be within reach of some team, not all four of the same one.
    std::set<std::uint32_t> left{1, 2, 3, 4};
    PuzzleStageInfo record;
    for (const Team& team : TeamsFor(call.master.MstPuzzleMapTable().FindByPuzzleMapId(stage.PuzzleMapId))) {
        // Progress belongs to one team; carried over, it would grant the next team more than its
        // twenty plays.
        record = {};
        // The reports are used in turn: with four of them, each counts five times among the
        // twenty.
        for (std::size_t i = 0; i < Plays && !left.empty(); ++i) {
            const sandbox::PlayResult result{.told = plays[i % plays.size()], .team = team};
            // Adds the play to `record` and gives the numbers of the goals that are thereby
            // reached.
            for (const std::uint32_t goal : sandbox::CountExtraGoals(call, stage, result, record))
                left.erase(goal);
        }
        if (left.empty())
            return;
    }
    const std::array goals{stage.PuzzleExtraNo1, stage.PuzzleExtraNo2, stage.PuzzleExtraNo3,
                           stage.PuzzleExtraNo4};
    // The progress shown is that of the last team tried, since `record` starts afresh with each
    // team.
    const std::array counts{&record.PuzzleExtraNo1Progresses, &record.PuzzleExtraNo2Progresses,
                            &record.PuzzleExtraNo3Progresses, &record.PuzzleExtraNo4Progresses};
    for (const std::uint32_t goal : left) {
        // Goals count from 1 and the arrays from 0, so goal 3 is found at index 2.
        const PuzzleAchievementGroupId id = goals[goal - 1];
        // A stage may name a goal that has no row; the message then says so instead of showing a
        // description.
        const auto* row = call.master.MstPuzzleAchievementGroupTable().TryFindByPuzzleAchievementGroupId(id);
        ADD_FAILURE() << "goal " << static_cast<int>(id) << " is out of reach: "
                      << (row ? std::string(row->Description) + " stands at " : "there is none ")
                      << testing::PrintToString(*counts[goal - 1]);
    }
}

/// Skills that need a kind of piece are announced by what the stage lists. Coins and claps come about
/// anywhere.
void ExpectPiecesListed(const MstPuzzleStage& stage, const std::vector<PuzzleClearInParam>& plays)
{
    // A set, so that a piece found in several plays is complained about once.
    std::set<PieceInfoId> found;
    for (const PuzzleClearInParam& play : plays) {
        for (const auto& piece : play.PuzzlePlayPieceInfos)
            found.insert(piece->PieceInfoId);
    }
    for (const PieceInfoId id : found) {
        const auto piece = static_cast<PieceId>(id);
        // Relies on the claps standing next to each other in PieceId, from R to SSR.
        const bool isClap = piece >= PieceId::Clap_R && piece <= PieceId::Clap_SSR;
        EXPECT_TRUE(isClap || PuzzleUtil::IsCoinPiece(piece) || std::ranges::count(stage.PieceInfoIds, id))
            << "piece " << static_cast<int>(id) << " isn't listed";
    }
}

/// The general text that the stage is made of.
std::string TextOf(const MstPuzzleStage& stage)
{
    // Ties a row of the master data to the name of its text: stage 6 of type A is "side_a_6". For
    // an event's stage the type doesn't matter, and the same number gives "event_6".
    const std::string number = std::to_string(static_cast<int>(stage.PuzzleStageNo));
    if (stage.EventId != EventId{})
        return "event_" + number;
    return (stage.PuzzleType == PuzzleType::A ? "side_a_" : "side_b_") + number;
}

// The parameter is a stage's name, as SampleStages gives it.
class StageRewards : public testing::TestWithParam<std::string>
{
};

TEST_P(StageRewards, CanAllBeWon)
{
    const std::vector<PuzzleClearInParam> plays = PlaySome(GetParam());
    // The best of all four plays, whoever played them; the rank below is asked of the first alone.
    const auto combo = std::ranges::max(plays, {}, &PuzzleClearInParam::MaxCombo).MaxCombo;
    EXPECT_EQ(plays[0].PuzzleScoreRank, PuzzleScoreRank::SS) << "raised cards should reach the best rank";
    // Doesn't stop at the first match, as several maps may use the same text with goals of their
    // own. The trace tells which map a failure belongs to.
    for (const MstPuzzleStage& stage : SampleMaster().MstPuzzleStageTable().All()) {
        if (TextOf(stage) != GetParam())
            continue;
        SCOPED_TRACE("map " + std::to_string(static_cast<int>(stage.PuzzleMapId)));
        EXPECT_GE(combo, stage.ComboBorderValue3) << "nobody gets that many combos";
        ExpectGoalsInReach(stage, plays);
        ExpectPiecesListed(stage, plays);
    }
}

/// Side A is for everybody: it opens the next stage.
TEST_P(StageRewards, AskForTrainingWhereItIsHard)
{
    SamplePlay game(GetParam(), 1, StrengthAt(NewCards));
    game.Finish(true);
    const PuzzleScoreRank rank = game.play->score->GetPuzzleScoreRank();
    // B itself is fine on either side: side A must reach it with new cards, the other stages must
    // not go beyond it. The comparison needs the ranks to be in rising order.
    if (GetParam().starts_with("side_a_"))
        EXPECT_GE(rank, PuzzleScoreRank::B) << EnumName(rank);
    else
        EXPECT_LE(rank, PuzzleScoreRank::B) << EnumName(rank);
}

// Leaves out stages that belong to no map, such as "prologue_stage", for which TextOf never gives
// a name.
std::vector<std::string> StagesOfMaps()
{
    std::vector<std::string> names = SampleStages();
    std::erase_if(names, [](const std::string& name) {
        return !name.starts_with("side_") && !name.starts_with("event_");
    });
    return names;
}
// The stage's name becomes part of the test's name, where GoogleTest takes only letters, digits
// and underscores. The names of the stage texts have to keep to that.
INSTANTIATE_TEST_SUITE_P(All, StageRewards, testing::ValuesIn(StagesOfMaps()),
                         [](const auto& stage) { return stage.param; });

} // namespace
} // namespace k7n::Puzzle
