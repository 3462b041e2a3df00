/*
 * Looks at skills and gimmicks in a running puzzle. The fixture logs in, sets the leader's levels,
 * opens a stage with a team of four and waits for the first beat. From then on the tests change
 * the rules' objects directly, by filling gauges, replacing pieces or dealing damage, and watch
 * the screen for what follows. Many steps end in a screenshot taken at a chosen moment of an
 * animation.
 */
#include "client/frame/packs/Plays.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Puzzle.h"
#include "client/user/UserData.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/GimmickController.h"
#include "game/puzzle/rules/play/PassiveSkillController.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/PuzzleHud.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using namespace k7n::Puzzle;

namespace {

class PuzzleSkillsTest : public GameTest
{
protected:
    /// A team whose leader has a partner, on a stage of the sample content.
    void Open()
    {
        // Start calls Open with a scene's name from within GameTest, where this Open isn't
        // visible, so it doesn't come back here.
        Start();
        LogIn();
        // Puts the leader's levels into the user's table before the scene opens. LogIn has to come
        // first, and leaderLevel must already have its value.
        Service<IUserData>().UserCharacterCardTable->UpdateInfos(
            CharacterCardInfo{.CharacterCardId = CharacterCardId{1},
                              .SpSkillLevel = leaderLevel,
                              .AutoSkillLevel = AutoSkillLevel::One,
                              .CombinationLevel = CombinationLevel::One});
        const auto load = Service<IStageUtil>().GetStageInfo("Stage1_1_1", {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        PuzzleSceneDataPack pack;
        pack.stageData = engine::New<StageData>();
        pack.stageData->StageInfo = load.Result();
        // Everything may come up, so all pictures are there.
        PuzzlePrototype::DropCell& spawner = *pack.stageData->StageInfo->spawnerType[0];
        // Both ends are included, and so are numbers between them that have no name.
        for (int id = static_cast<int>(PieceId::Glass1); id <= static_cast<int>(PieceId::Boss1); ++id)
            spawner.gimmickDrop.push_back(PuzzlePrototype::GimmickDrop{.id = id});
        const auto card = [](unsigned id) { return static_cast<CharacterCardId>(id); };
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{
            .TeamLeader = card(1), .TeamMember1 = card(2), .TeamMember2 = card(24), .TeamMember3 = card(45)};
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
        WaitFor("TargetAnimation");
        Wait(0.9);
        Screenshot("Targets");
        WaitUntil(
            "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
    }
    // Open reads this, so a test that wants another level sets it before.
    SpSkillLevel leaderLevel = SpSkillLevel::One;
    Play& ThePlay() const { return *PuzzleManager::Instance()->play; }
    void Put(int x, int y, PieceId id)
    {
        // Cells are counted row by row: x 3 and y 2 give the index 2 * width + 3.
        PieceManager& board = *ThePlay().board;
        board.ChangePieceAsNew(*board.GetPieceFromIndex(y * PuzzleUtil::width + x), id);
    }
};

} // namespace

TEST_F(PuzzleSkillsTest, AFullGaugeWaitsForATapAndShowsTheSkill)
{
    Open();
    SpSkillController& skill = *ThePlay().spSkill;
    ThePlay().life->Damage(1);
    ThePlay().passiveSkill->ChargeAutoSkill(25);
    // Seven tenths of the maximum leave the gauge short of full for the first picture. The whole
    // maximum added later fills it whatever it holds by then.
    skill.AddSp(skill.spMax * 0.7F);
    Wait(1);
    Screenshot("Filling");
    skill.AddSp(skill.spMax);
    ThePlay().passiveSkill->ChargeAutoSkill(100);
    Wait(1);
    Screenshot("Ready");
    Tap("SpGauge");
    WaitFor("SpSkillAnimation");
    Wait(0.9);
    Screenshot("CutIn");
    WaitUntilGone("SpSkillAnimation", 6);
    EXPECT_FALSE(skill.isReady);
    // The tap has used the skill exactly once, and the gauge isn't ready any more.
    EXPECT_EQ(skill.skillActivatedCount, 1U);
}

TEST_F(PuzzleSkillsTest, EachGimmickIsSeen)
{
    Open();
    using enum PieceId;
    // Fills two rows of the given width: the first cell gets the piece, the others are marked
    // unusable. For x 0, y 6 and width 2 the piece goes to (0, 6), and (1, 6), (0, 5) and (1, 5)
    // become unusable.
    const auto putLarge = [this](int x, int y, int width, PieceId id) {
        for (int i = 0; i < 2 * width; ++i)
            Put(x + i % width, y - i / width, i == 0 ? id : unusable);
    };
    putLarge(0, 6, 2, Counter_Red);
    putLarge(4, 7, 2, Boss1);
    putLarge(9, 6, 1, FittingRoom);
    const std::array row{Bush,           Aruko, Bush,    SwitchOn, SwitchOff,
                         SwitchInactive, Bomb,  Arrow_H, Arrow_V,  Donut};
    // Rows 1 and 3 are free for single pieces, as the large ones cover rows 5 to 7.
    for (std::size_t x = 0; x < row.size(); ++x)
        Put(static_cast<int>(x), 1, row[x]);
    const std::array upper{Clothes1, Clothes2,     Clothes3,     Clap_R,       Clap_SR,
                           Clap_SSR, PieceId{201}, PieceId{304}, PieceId{405}, PieceId{103}};
    for (std::size_t x = 0; x < upper.size(); ++x)
        Put(static_cast<int>(x), 3, upper[x]);
    ThePlay().combo->AddCombo(11, true, {4, 4});
    Get<PuzzleHud>("PuzzleHud").PlayStopWatchAnimation({-600, 100}, 800);
    Wait(0.25);
    Screenshot("Gimmicks");
    ThePlay().gimmicks->ChangeBoss1State(GimmickController::Boss1Hard, 3, 3000);
    ThePlay().life->Damage(4);
    ThePlay().spSkill->StartAutoSpIncrease();
    Wait(1.2);
    Screenshot("Hard");
    // The stopwatch was started about one and a half seconds earlier and has to have left by
    // itself.
    EXPECT_FALSE(IsVisible("stopWatch"));
    // The number of the turn is copied when the condition is made, so the wait ends at the first
    // change after that.
    WaitUntil(
        "the next turn",
        [&, turn = ThePlay().session->CurrentComboSession] {
            return ThePlay().session->CurrentComboSession != turn;
        },
        20);
    Wait(0.5);
    Screenshot("NextTurn");
}

TEST_F(PuzzleSkillsTest, APartnerJoinsTheLeader)
{
    // Has to come before Open, which writes the level into the table.
    leaderLevel = SpSkillLevel::Five;
    Open();
    SpSkillController& skill = *ThePlay().spSkill;
    // Without a partner the duo's name wouldn't come, so the test stops here instead of waiting
    // for it.
    ASSERT_TRUE(ThePlay().party.CombiCard());
    skill.AddSp(skill.spMax);
    Tap("SpGauge");
    WaitFor("DuoName", 4);
    Wait(1);
    Screenshot("Duo");
    WaitUntilGone("SpSkillAnimation", 6);
}
