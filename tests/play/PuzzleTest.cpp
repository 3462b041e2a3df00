#include "client/frame/services/Puzzle.h"

#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Plays.h"
#include "client/user/UserData.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/rules/board/PieceManager.h"
#include "game/puzzle/rules/session/ScoreManager.h"
#include "game/puzzle/rules/session/SessionManager.h"
#include "game/puzzle/screen/BoardView.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using namespace k7n::Puzzle;

namespace {

class PuzzleTest : public GameTest
{
protected:
    /// Opens a stage of the sample content, by its file's name.
    void Open(const std::string& stage, bool isAuto)
    {
        Start();
        LogIn();
        const auto load = Service<IStageUtil>().GetStageInfo(stage, {});
        WaitUntil("the stage", [&] { return load.IsDone(); });
        PuzzleSceneDataPack pack;
        pack.stageData = engine::New<StageData>();
        pack.stageData->StageInfo = load.Result();
        pack.isAuto = isAuto;
        const auto cards = Service<IUserData>().UserCharacterCardTable->GetAllData();
        ASSERT_FALSE(cards.empty());
        pack.PuzzleStagePartyData = TeamSetting::PuzzleTeamData{.TeamLeader = cards[0]->CharacterCardId};
        Service<SceneLoaderManager>().OpenPuzzleScene(pack);
        WaitForScene("PuzzleScene", 60);
    }
    Play& ThePlay() const { return *PuzzleManager::Instance()->play; }

    engine::Vec2 OnScreen(int cell) const
    {
        const engine::Vec2 place{static_cast<float>(PuzzleUtil::Column(cell)),
                                 static_cast<float>(PuzzleUtil::Row(cell))};
        return engine::LocalToScreen(*Find("SelectionArea"), BoardView::ToLocal(place));
    }
    /// A possible move, with a quick finger.
    void Move()
    {
        const auto swap = ThePlay().board->GetSwipablePairRandom(false);
        if (!swap)
            return;
        engine::Input& input = engine::Input::Get();
        input.PointerDown(0, OnScreen(swap->first));
        app.StepFrames(1);
        input.PointerMove(0, OnScreen(swap->second));
        app.StepFrames(1);
        input.PointerUp(0, OnScreen(swap->second));
        app.StepFrames(1);
    }
};

} // namespace

TEST_F(PuzzleTest, SwapsMakeBlocksThatTheBarTakes)
{
    Open("Stage1_1_1", false);
    WaitUntil(
        "the first beat", [&] { return ThePlay().session->isPlaying; }, 20);
    for (int i = 0; i < 8; ++i) {
        Move();
        Wait(0.4);
    }
    EXPECT_FALSE(ThePlay().board->waitBlockDic.empty());
    Screenshot("Blocks");
    WaitUntil(
        "a deletion", [&] { return ThePlay().score->score > 0; }, 30);
    Wait(0.05);
    Screenshot("Deletion");
}

TEST_F(PuzzleTest, PlaysByItselfAndStandsStillWhileTheAppIsAway)
{
    Open("Stage1_1_1", true);
    WaitUntil(
        "a deletion", [&] { return ThePlay().score->score > 0; }, 60);
    const double before = ThePlay().session->Ticks();
    app.SetPaused(true);
    Wait(5);
    EXPECT_LT(ThePlay().session->Ticks() - before, 2);
    app.SetPaused(false);
    const int score = ThePlay().score->score;
    WaitUntil(
        "the next one", [&] { return ThePlay().score->score > score; }, 60);
}
