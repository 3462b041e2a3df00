#pragma once

#include "client/app/RootLifetimeScope.h"
#include "client/net/Api.h"
#include "sandbox/Server.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/OwnContent.h"

namespace k7n {

/// An empty home screen, on which nothing happens by itself, and another such screen, "BlankScene". A button
/// leads back from them.
class PlainHome : public OwnContent
{
public:
    PlainHome();
};

/// Digits as Japanese keyboards type them.
inline std::string Wide(std::string_view digits)
{
    std::string wide;
    for (const char digit : digits)
        wide += std::string("\xEF\xBC") + static_cast<char>(digit - '0' + 0x90);
    return wide;
}

/// The whole game, with a server of its own, played through its screen.
class GameTest : public AppTest
{
protected:
    explicit GameTest(SandboxOptions options = {}, engine::App::Settings settings = {});
    ~GameTest() override;

    /// As the program does it; any scene can be the first.
    void Start(const std::string& firstScene = "Splash") { Open(firstScene); }

    /// Fills the master tables, and makes an account that stands behind the tutorials.
    void LogIn();
    /// Waits until the screen is in front and ready.
    void WaitForScene(const std::string& name, double limit = 10, Where where = Where::current());
    /// Waits for the end of something that the game does.
    template <class T>
    T Await(const Task<T>& task, Where where = Where::current())
    {
        WaitUntil(
            "the end of a task", [&] { return task.IsDone(); }, 30, where);
        return task.Result();
    }
    /// Sends a call past all screens. It has to succeed.
    void Send(Own<ApiCall> call, Where where = Where::current());
    template <class Api>
    void Send(typename Api::Request request, Where where = Where::current())
    {
        Send(engine::New<Api>(std::move(request)), where);
    }
    /// Neither guides nor slides come any more.
    void SkipTutorials();
    /// The player has seen the gachas that have come.
    void SeeGachas();
    /// As on the second visit of a day: the home screen has nothing to tell first.
    void SeeNews();
    /// Leaves the story in front by its menu.
    void SkipStory();
    /// To another screen and back: all that is open is made anew.
    void LookElsewhere(Where where = Where::current());
    /// Reads a message of the system's, and goes on.
    void CloseMessage(Where where = Where::current());
    /// From a card's details to its training and back: all screens below are made anew.
    void TrainCard(Where where = Where::current());
    /// Leaves the presentation of drawn cards again and again, until its last part has ended.
    void SkipDraw(Where where = Where::current());

    template <class T>
    T& Service()
    {
        return root.GetContainer().Resolve<T>();
    }

    Sandbox sandbox;
    RootLifetimeScope root;
};

} // namespace k7n
