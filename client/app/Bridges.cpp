/*
 * Implements interfaces of the frame on top of the audio manager, the resource loaders, the user's
 * data and the network. The classes are thin adapters: they hold injected services, keep no state
 * of their own, and pass calls on, translating where the two sides differ in shape.
 * RegisterBridges binds each to its interface with a single lifetime, so all users of an interface
 * share one adapter.
 */
#include "client/app/Bridges.h"

#include "client/assets/Loaders.h"
#include "client/assets/ResourceInitializer.h"
#include "client/assets/ResourceManager.h"
#include "client/frame/GameInfo.h"
#include "client/frame/GameManager.h"
#include "client/frame/services/EventUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/ApiManager.h"
#include "client/net/Endpoints.h"
#include "client/net/WebRequest.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/draw/Texture.h"
#include "engine/sound/Sound.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Settings.h"

namespace k7n {

namespace {

class FrameAudio : public IFrameAudio
{
public:
    void Initialize(int maxCount, std::span<const VolumeKeys> keys) override
    {
        std::map<VolumeType, AudioManager::VolumeKeys> volumes;
        // The keys are copied into strings of their own, so the map doesn't depend on the caller's
        // span. If a type comes twice, the later entry replaces the earlier.
        for (const VolumeKeys& k : keys)
            volumes[k.type] = {std::string(k.masterPPKey), std::string(k.bgmPPKey), std::string(k.sePPKey),
                               std::string(k.voicePPKey)};
        // The loader is handed in as a function, which turns a list of sheet names into one
        // cancellable load of sound resources.
        audio->Initialize(
            maxCount,
            [](std::vector<std::string> names, CancellationToken token) {
                return ResourceManager::LoadAsync<SoundResource>(std::move(names), true, true, false, true,
                                                                 token);
            },
            SoundLoader::SoundPath(), volumes);
    }
    void StopAllVoices(float fadeTime) override { audio->StopAllVoices(fadeTime); }
    void PlaySE(CommonSE se) override { audio->PlaySE(se); }
    Task<> PlayLocalVoice(std::string sheetName, std::string cueName) override
    {
        // The file name comes from the sheet's name: "hello" is looked for as "hello.acb". The
        // order matters: the sheet has to be there before the voice starts, and is removed only
        // when the voice is over.
        co_await audio->AddCueSheet({sheetName, sheetName + ".acb", ""});
        const Ref<engine::AudioPlayer> voice = audio->PlayVoice(sheetName, cueName);
        // The wait also ends when the player itself is gone, which the empty reference shows;
        // without that test the status would be asked of nothing.
        co_await engine::WaitUntil(
            [voice] { return !voice || voice->Status() != engine::PlayerStatus::Playing; });
        audio->RemoveCueSheet(sheetName);
    }

private:
    Inject<AudioManager> audio;
};

class FrameResources : public IFrameResources
{
public:
    void LoadSceneLocalResources(const std::string& sceneName) override
    {
        ResourceManager::LoadSceneLocalResources(sceneName);
    }
    void UnloadSceneResources(const std::string& sceneName) override
    {
        ResourceManager::UnloadSceneResources(sceneName);
    }
    void SetUpdateProgressBar(ProgressBar callback) override
    {
        ResourceManager::SetProgressBarMethod(std::move(callback));
    }
    Task<> LoadPicture(std::string fileName) override
    {
        // The sprite is not handed on: the caller learns only that the load has ended.
        co_await ResourceManager::LoadAsync<engine::Sprite>(std::move(fileName));
    }
    void ResetFailDownloadNames() override { WebRequest::ResetFailDownloadNames(); }
};

class FramePlayer : public IFramePlayer
{
public:
    std::uint32_t GetRank() override { return paramUtil->GetRank(); }
    const SettingSystemInfo* GetSettingSystemInfo() override
    {
        // Null as long as there is no SettingInfo, so callers have to test it. The pointer is
        // borrowed from the user's data and should not be kept.
        return userData->SettingInfo ? userData->SettingInfo->SettingSystemInfo.Get() : nullptr;
    }
    engine::TimeSpan FullStaminaRecoveryTime() override { return paramUtil->FullStaminaRecoveryTime; }

    PuzzleMapId LastSelectPuzzleMapId() override { return Maps().LastSelectPuzzleMapId; }
    std::pair<PuzzleStageNo, PuzzleType> GetLastSelectStageStatus(PuzzleMapId id) override
    {
        return Maps().GetLastSelectStageStatus(id);
    }
    void UpdateLastPlayedPuzzleStage(PuzzleMapId id, PuzzleStageNo no, PuzzleType type) override
    {
        Maps().UpdateLastPlayedPuzzleStage(id, no, type);
    }
    void ResetMissionListPosition() override { userData->UserMissionTable->SetContentPosY(0); }

private:
    // Looks the table up anew on each call instead of keeping a reference to it. The table has to
    // exist by then.
    UserPuzzleMapTable& Maps() { return *userData->UserPuzzleMapTable; }
    Inject<IParamUtil> paramUtil;
    Inject<IUserData> userData;
};

class GameInfoCall : public IGameInfo
{
public:
    Task<bool> Refresh(std::vector<GameInfoCode> sections) override
    {
        GameInfoInParam request;
        request.GameInfoCodes = std::move(sections);
        // Only success or failure gets back to the caller; the reply itself is not passed on.
        const ApiResult result = co_await apiManager->Send(engine::New<GameInfoAPI>(std::move(request)), {});
        co_return static_cast<bool>(result);
    }

private:
    Inject<IApiManager> apiManager;
};

class ApiEnvironment : public IApiEnvironment
{
public:
    bool DateChangeCheck() override { return gameManager->DateChangeCheck(); }
    Task<bool> HasEventOpened(DateTime since, DateTime now) override
    {
        // The check tells its finding by an exception: OperationCanceled means that an event has
        // opened, and a normal end means that none has. Other exceptions go on to the caller.
        try {
            co_await eventUtil->CheckInCommingEvent(since, now);
            co_return false;
        } catch (const engine::OperationCanceled&) {
            co_return true;
        }
    }
    void ShowConnecting(bool value) override { gameManager->ShowLoading(value, ShortDownLoadType::Loading); }

private:
    Inject<IEventUtil> eventUtil;
    Inject<IGameManager> gameManager;
};

} // namespace

// AudioManager is registered under its own type because FrameAudio has it injected. The other
// services that the adapters ask for are not registered here and must come from elsewhere.
void RegisterBridges(Container& builder)
{
    using engine::Lifetime;
    builder.Register<AudioManager, AudioManager>(Lifetime::Single);
    builder.Register<FrameAudio, IFrameAudio>(Lifetime::Single);
    builder.Register<FrameResources, IFrameResources>(Lifetime::Single);
    builder.Register<FramePlayer, IFramePlayer>(Lifetime::Single);
    builder.Register<GameInfoCall, IGameInfo>(Lifetime::Single);
    builder.Register<ApiEnvironment, IApiEnvironment>(Lifetime::Single);
}

} // namespace k7n
