#pragma once

#include "client/frame/ErrorManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/net/ApiManager.h"
#include "client/user/UserData.h"
#include "sandbox/Server.h"
#include "tests/harness/AppTest.h"
#include "tests/harness/SceneRecorder.h"

namespace k7n {

/// Stands for the application manager.
class TestEnvironment : public IApiEnvironment
{
public:
    bool DateChangeCheck() override { return isNewDay; }
    Task<bool> HasEventOpened(DateTime, DateTime) override { co_return hasEventOpened; }
    void ShowConnecting(bool value) override
    {
        EXPECT_NE(isConnecting, value) << "the indicator is switched twice";
        isConnecting = value;
    }
    void ShowNewState() override { ++newStates; }
    int newStates = 0;
    bool isNewDay = false;
    bool hasEventOpened = false;
    bool isConnecting = false;
};

/// The client's real services, talking to a sandbox. What lies around them is played.
class Client
{
public:
    explicit Client(const Sandbox& sandbox);
    ~Client();
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    /// As the title screen does before each login.
    void LoadMasterData();

    template <class T>
    T& Get()
    {
        return root->Resolve<T>();
    }

private:
    Own<Container> root = engine::New<Container>();
};

const DateTime Noon = DateTime::FromDate(2026, 4, 1, 12);

class NetTest : public AppTest
{
protected:
    ~NetTest() override { engine::SetHttpTimeFactor(1); }

    template <class T>
    T Await(Task<T> task)
    {
        WaitUntil("the end of a task", [&] { return task.IsDone(); });
        return task.Result();
    }
    ApiResult Send(Own<ApiCall> api, IApiManager::Options options = {})
    {
        return Await(client.Get<IApiManager>().Send(std::move(api), options));
    }
    /// Taps a button of a system window, which takes none before it has come up.
    void Answer(const std::string& button)
    {
        Wait(0.4);
        Tap(WithText(button));
    }

    Sandbox sandbox{{.clock = Noon}};
    Client client{sandbox};
    TestEnvironment& environment = client.Get<TestEnvironment>();
    SceneRecorder& scenes = client.Get<SceneRecorder>();
};

} // namespace k7n
