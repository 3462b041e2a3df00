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

/// The parts of the app that the application manager starts and steers. Each lies in a folder of its own.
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
    virtual void Init(Container& container) = 0;
    virtual Task<> Show(ShortDownLoadType type, bool isActive) = 0;
    virtual void ProgressBar(float progress, bool active, bool isShowBar) = 0;
    /// Forgets what is switched on.
    virtual void ResetStatus() = 0;
};

/// Counts who wants the screen to take no touches.
class ITouchBlock : public engine::Object
{
public:
    virtual void Initialize() = 0;
    virtual void AddBlocker() = 0;
    virtual void ReduceBlocker() = 0;
    virtual void Reset() = 0;
    /// Takes no touches for as long as a double click may last.
    virtual void Rest() = 0;
};

class ITapEffectManager : public engine::Object
{
public:
    virtual void Initialize() = 0;
    virtual void SetIsShowableLongPressEffect(bool value) = 0;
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
    virtual void Initialize(int maxCount, std::span<const VolumeKeys> keys) = 0;
    virtual void StopAllVoices(float fadeTime) = 0;
    virtual void PlaySE(CommonSE se) = 0;
    /// Plays a voice that ships with the app; ends when it has ended, at once when there is none.
    virtual Task<> PlayLocalVoice(std::string sheetName, std::string cueName) = 0;
};

/// What the frame itself needs of the player's data.
class IFramePlayer : public engine::Object
{
public:
    virtual std::uint32_t GetRank() = 0;
    /// Whether the date of birth is known, by which purchases are limited.
    virtual bool IsSetPurchaseBirthday() = 0;
    /// None before the first login.
    virtual const SettingSystemInfo* GetSettingSystemInfo() = 0;
    /// Zero when nothing is missing.
    virtual engine::TimeSpan FullStaminaRecoveryTime() = 0;

    // Where the player was last: 0 stands for nowhere yet.
    virtual PuzzleMapId LastSelectPuzzleMapId() = 0;
    virtual std::pair<PuzzleStageNo, PuzzleType> GetLastSelectStageStatus(PuzzleMapId) = 0;
    virtual void UpdateLastPlayedPuzzleStage(PuzzleMapId, PuzzleStageNo, PuzzleType) = 0;
    /// The mission list starts at its top again.
    virtual void ResetMissionListPosition() = 0;
};

/// The renderer of the character models.
class IPuppetManager : public engine::Object
{
public:
    virtual void Initialize(bool isIphoneX) = 0;
};

/// Where loads report their progress: `progress` from 0 to 1, `active` false when they are done.
using UpdateProgressBar = Delegate<void(float progress, bool active, bool isShowBar)>;

/// What the frame itself needs of the resource manager and the downloads.
class IFrameResources : public engine::Object
{
public:
    virtual void LoadSceneLocalResources(const std::string& sceneName) = 0;
    virtual void UnloadSceneResources(const std::string& sceneName) = 0;
    virtual void SetUpdateProgressBar(UpdateProgressBar callback) = 0;
    /// Fetches a picture into the resource cache, so that the next screen shows it at once.
    virtual Task<> LoadPicture(std::string fileName) = 0;
    /// Downloads that failed are tried again from now on.
    virtual void ResetFailDownloadNames() = 0;
};

} // namespace k7n
