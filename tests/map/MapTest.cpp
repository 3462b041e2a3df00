#include "client/frame/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserPuzzleMapTable.h"
#include "schema/messages/PuzzleRecords.h"
#include "tests/play/GameTest.h"

using namespace k7n;

namespace {

class MapTest : public GameTest
{
protected:
    void Enter()
    {
        Start("TitleScene");
        WaitForScene("TitleScene");
        LogIn();
        Service<ITutorialUtil>().SetTutorialProgress(TutorialProgress::SecondTutorialEnd);
    }
    void OpenTerminal(std::uint32_t map = 3)
    {
        Service<SceneLoaderManager>().OpenPuzzleMapTerminalsSceneAtNotReturnHome(PuzzleMapId{map}).Forget();
        WaitForScene("PuzzleMapTerminalScene", 60);
        Wait(1.5);
    }
};

} // namespace

TEST_F(MapTest, TheFilmRunsFromOneTerminalToTheNext)
{
    Enter();
    OpenTerminal();
    Screenshot("terminal");
    Tap("Department4");
    Wait(1.5);
    Screenshot("department");
}
