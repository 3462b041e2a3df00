#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/messages/Player.h"
#include "schema/messages/Teams.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

/// A player who has chosen a stage of the character that he knows best.
class TeamsTest : public GameTest
{
protected:
    void ChooseStage(std::uint32_t map = 3, std::uint32_t stageNo = 1)
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
        auto stage = engine::New<PuzzleStageData>();
        stage->PuzzleMapId = PuzzleMapId{map};
        stage->PuzzleStageNo = PuzzleStageNo{stageNo};
        stage->PuzzleType = PuzzleType::A;
        const auto load = Service<IStageUtil>().GetStageInfo(stage->PuzzleMapId, stage->PuzzleStageNo,
                                                             stage->PuzzleType, {});
        WaitUntil("the stage's file", [&] { return load.IsDone(); });
        stage->StageInfo = load.Result();
        Service<SceneLoaderManager>()
            .OpenSupportCardSelectScene(
                SupportCard::SupportCardSelectSceneDataPack{CharacterId{map}, std::move(stage)})
            .Forget();
        WaitForScene("SupportCardSelectScene");
        WaitFor("SupportCards/BaseBtn");
        Wait(1.5);
    }
    void BorrowCard()
    {
        Tap("SupportCards/BaseBtn");
        WaitForScene("TeamSelectScene");
        Wait(1);
    }
    std::uint32_t Stamina() { return Service<IUserData>().ParamInfoUserTable->ParamInfo->NowStamina; }
};

} // namespace

TEST_F(TeamsTest, ATeamGoesFromTheStageToThePuzzle)
{
    ChooseStage();
    Screenshot("support");
    BorrowCard();
    Screenshot("team");
    Tap("SumParamDetailsBtn");
    Wait(0.6);
    Screenshot("strength");
    Tap("CloseBtn");
    Wait(0.6);
    Tap("CombinationBtn");
    Wait(0.8);
    Screenshot("combinations");
    Tap("CloseBtn");
    Wait(0.6);
    Tap("TeamSelectManagementBtn");
    WaitForScene("TeamSelectManagementScene");
    Wait(1);
    Screenshot("management");
    Tap("BackButton");
    WaitForScene("TeamSelectScene");
    Wait(1);
    Tap("CostumeSelectBtn");
    WaitForScene("TeamSelectCostumeChangeScene");
    Wait(2);
    Screenshot("costume");
    Tap("OkBtn");
    WaitForScene("TeamSelectScene");
    Wait(1);
    Tap("RecommnendPartyBtn");
    Tap("BoostBtn");
    WaitFor("X2");
    Wait(0.5);
    Screenshot("boost");
    Tap("X2");
    Tap("OkBtn");
    Wait(0.5);
    EXPECT_EQ(TextOf("StartBtnCostText"), "20");
    const std::uint32_t before = Stamina();
    Tap("StartBtn");
    WaitForScene("PuzzleScene", 60);
    EXPECT_EQ(Stamina(), before - 20);
    EXPECT_EQ(Util::LoadInt("puzzle_boost_item_count"), 2);
}
