#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/Sounds.h"
#include "engine/core/DateTime.h"
#include "schema/Forward.h"

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// The parts of the app that the application manager starts and steers. Each lies in a folder of its own;
/// what an operation does by itself is nothing, so that the app also runs without the part.
namespace k7n {

/// What the loading overlay shows. Each kind that is switched on stays until it is switched off.
enum class ShortDownLoadType : std::int32_t
{
    None = 0,
    Tips_Loading = 1,
    LoadingBar = 2,
    Loading = 4, ///< The connecting indicator.
    SpinTips = 32,
    SpinTopTransition = 64,
    SpinTutorial_LoadTop = 128,
    SpinDownload = 256
};

/// The loading overlay: the curtain of scene changes, the connecting indicator and the progress bar.
class IShortDownLoadView : public engine::Object
{
public:
    virtual void Init(Container& /*container*/) {}
    virtual Task<> Show(ShortDownLoadType /*type*/, bool /*isActive*/) { return {}; }
    virtual void ProgressBar(float /*progress*/, bool /*active*/, bool /*isShowBar*/) {}
    /// Forgets what is switched on.
    virtual void ResetStatus() {}
};

/// Counts who wants the screen to take no touches.
class ITouchBlock : public engine::Object
{
public:
    virtual void Initialize() {}
    virtual void AddBlocker() {}
    virtual void ReduceBlocker() {}
    virtual void Reset() {}
};

class ITapEffectManager : public engine::Object
{
public:
    virtual void Initialize() {}
    virtual void SetIsShowableLongPressEffect(bool /*value*/) {}
};

/// What the frame itself needs of the audio service.
class IFrameAudio : public engine::Object
{
public:
    /// Where the volumes of one kind of screen are stored; an empty key stands for none of its own.
    struct VolumeKeys
    {
        VolumeType type;
        std::string_view masterPPKey;
        std::string_view bgmPPKey;
        std::string_view sePPKey;
        std::string_view voicePPKey;
    };
    virtual void Initialize(int /*maxCount*/, std::span<const VolumeKeys> /*keys*/) {}
    virtual void StopAllVoices(float /*fadeTime*/) {}
    virtual void PlaySE(CommonSE /*se*/) {}
    /// Plays a voice that ships with the app; ends when it has ended, at once when there is none.
    virtual Task<> PlayLocalVoice(std::string /*sheetName*/, std::string /*cueName*/) { return {}; }
};

/// What the frame itself needs of the player's data.
class IFramePlayer : public engine::Object
{
public:
    virtual std::uint32_t GetRank() { return 0; }
    /// None before the first login.
    virtual const SettingSystemInfo* GetSettingSystemInfo() { return nullptr; }
    /// Zero when nothing is missing.
    virtual engine::TimeSpan FullStaminaRecoveryTime() { return {}; }

    // Where the player was last: 0 stands for nowhere yet.
    virtual PuzzleMapId LastSelectPuzzleMapId() { return {}; }
    virtual std::pair<PuzzleStageNo, PuzzleType> GetLastSelectStageStatus(PuzzleMapId) { return {}; }
    virtual void UpdateLastPlayedPuzzleStage(PuzzleMapId, PuzzleStageNo, PuzzleType) {}
    /// The mission list starts at its top again.
    virtual void ResetMissionListPosition() {}
};

/// The renderer of the character models.
class IPuppetManager : public engine::Object
{
public:
    virtual void Initialize(bool /*isIphoneX*/) {}
};

/// Where loads report their progress: `progress` from 0 to 1, `active` false when they are done.
using UpdateProgressBar = Delegate<void(float progress, bool active, bool isShowBar)>;

/// What the frame itself needs of the resource manager and the downloads.
class IFrameResources : public engine::Object
{
public:
    virtual void LoadSceneLocalResources(const std::string& /*sceneName*/) {}
    virtual void UnloadSceneResources(const std::string& /*sceneName*/) {}
    virtual void SetUpdateProgressBar(UpdateProgressBar /*callback*/) {}
    /// Fetches a picture into the resource cache, so that the next screen shows it at once.
    virtual Task<> LoadPicture(std::string /*fileName*/) { return {}; }
    /// Downloads that failed are tried again from now on.
    virtual void ResetFailDownloadNames() {}
};

} // namespace k7n
