#pragma once

#include "client/assets/DownLoadUtil.h"
#include "client/frame/AppParts.h"
#include "client/frame/ErrorManager.h"
#include "client/frame/GameManager.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/services/EventUtil.h"
#include "client/net/ApiManager.h"
#include "client/user/UserData.h"
#include "sandbox/Server.h"
#include "tests/harness/AppTest.h"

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
    bool isNewDay = false;
    bool hasEventOpened = false;
    bool isConnecting = false;
};

class TestGameManager : public engine::Object, public IGameManager
{
public:
    void Initialize() override {}
    void ShowLoading(bool, ShortDownLoadType) override {}
    void ShowProgressBar(float, bool, bool) override {}
    void SetShortDownLoadTypeBySceneLoad(ShortDownLoadType) override {}
    Task<> ShowLoadingCurtain() override { return {}; }
    Task<> HideLoadingCurtain() override { return {}; }
    void SetScreenBlocker(bool) override {}
    bool DateChangeCheck() override { return false; }
    bool CheckDateIsChangedWithoutResetTime() override { return false; }
    void UpdateDate() override {}
    bool DateCampaignCheck() override { return false; }
    void SetIsShowableLongPressEffect(bool) override {}
    CharacterResourceData* GetDownLoadResourceData() override { return nullptr; }
};

class TestDownLoadUtil : public IDownLoadUtil
{
public:
    Task<> StartBatchDownload(Own<FileAssetList>, ResourceManager::UpdateProgressBar,
                              CancellationToken) override
    {
        return {};
    }
    std::string GetTips() override { return {}; }
    void SetDownLoadResourceData(Own<CharacterResourceData>) override {}
    CharacterResourceData* GetCharacterResourceData() override { return nullptr; }
    std::string GetDownloadSizeDisplayText(float size) override
    {
        return std::to_string(static_cast<int>(size)) + "MB";
    }
};

/// Remembers which screens were asked for.
class TestSceneLoader : public ISceneLoader
{
public:
    void Initialize(Action, Action, Curtain, Curtain) override {}
    Task<> LoadSceneAsync(std::string scene, LoadSceneMode, Own<SceneDataPack>, bool, std::string) override
    {
        scenes.push_back(std::move(scene));
        return {};
    }
    Task<> LoadMultiSceneAsync(std::vector<std::function<Task<>()>>) override { return {}; }
    Container* FindContainer(const std::function<bool(MVPLifetimeScopeBase*)>&) override { return nullptr; }
    std::vector<std::string> scenes;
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
    TestSceneLoader& scenes = client.Get<TestSceneLoader>();
};

} // namespace k7n
