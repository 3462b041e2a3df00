#include "client/frame/HistoryManager.h"
#include "client/frame/SceneLoaderManager.h"
#include "client/media/AudioManager.h"
#include "client/user/UserData.h"
#include "tests/play/GameTest.h"

using namespace k7n;
using engine::DateTime;

namespace {

class HomeSceneTest : public GameTest
{
protected:
    explicit HomeSceneTest(SandboxOptions options = {}) : GameTest(std::move(options)) { Start("UiGallery"); }
    void GoHome()
    {
        Service<SceneLoaderManager>().OpenScene("HomeScene", LoadSceneMode::Single);
        WaitFor("HomeScene", 20);
    }
};

} // namespace

TEST_F(HomeSceneTest, SomebodyIsAtHome)
{
    phone->localTime = DateTime::FromDate(2026, 4, 1, 21, 48);
    LogIn();
    GoHome();
    Wait(4);
    Screenshot("Night");
}
