#include "client/frame/SceneLoaderManager.h"
#include "client/frame/packs/Spin.h"
#include "client/net/Endpoints.h"
#include "schema/messages/Spin.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

struct SpinSceneTest : GameTest
{
    SpinSceneTest() : GameTest({.clock = engine::DateTime::FromDate(2026, 12, 23, 12)}) {}

    void StartPlay()
    {
        Start("UiGallery");
        LogIn();
        const auto call = engine::New<SpinStartAPI>();
        const auto starting = Service<IApiManager>().Send(call, {});
        WaitUntil("the start", [&] { return starting.IsDone(); });
        Spin::SpinSceneDataPack play;
        play.SpinUsualLotteryResult = call->outParam.SpinUsualLotteryResult;
        play.SpinFeverLotteryResult = call->outParam.SpinFeverLotteryResult;
        play.RemainingFeverTurn = call->outParam.RemainingFeverTurn;
        play.ContinuationFeverTurn = call->outParam.ContinuationFeverTurn;
        Service<ISceneLoaderManager>().OpenSpinScene(play);
        WaitForScene("SpinScene", 30);
    }
};

TEST_F(SpinSceneTest, AFilmIsStoppedAndItsSceneIsPhotographed)
{
    StartPlay();
    Wait(0.8);
    Screenshot("Start");
    WaitFor("Film0");
    Wait(0.6);
    Screenshot("Reel");
    Tap("PlayButton");
    Wait(0.5);
    Screenshot("Hit");
    Wait(0.7);
    Screenshot("HitFilm");
    WaitFor("SnapButton");
    Wait(1.5);
    Screenshot("Scene");
    Tap("SnapButton");
    for (int i = 0; i < 14; ++i) {
        Wait(1);
        Screenshot("Scene" + std::to_string(i));
    }
}

} // namespace
