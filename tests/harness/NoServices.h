/*
 * Implements the client's service interfaces with methods that do no work and answer at once:
 * false, zero, null, an empty container or a default value. The classes declare no fields, so what
 * a setter is given can't be read back. Callbacks are dropped, except the one given to
 * MissionCompleteAPI, so code that waits for another callback before it goes on needs an override.
 * The tutorial answers differ from the rest: they describe a player who has finished, which keeps
 * tutorials from starting.
 */
#pragma once

#include "client/frame/screens/GameManager.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/Downloads.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Home.h"
#include "client/frame/services/Items.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/Spin.h"
#include "client/frame/services/Stories.h"
#include "client/frame/services/TutorialUtil.h"

/// Services for tests that run without the features behind them: nothing is there, and nothing happens. A
/// test overrides what it plays with.
namespace k7n {

// Also an engine::Object, unlike the other classes here, which derive from their interface alone.
class NoGameManager : public engine::Object, public IGameManager
{
public:
    void Initialize() override {}
    void ShowLoading(bool, ShortDownLoadType) override {}
    void ShowProgressBar(float, bool, bool) override {}
    void SetShortDownLoadTypeBySceneLoad(ShortDownLoadType) override {}
    // Without co_return this is an ordinary function, which hands back a default Task instead of
    // starting a coroutine. Methods whose Task carries a value use co_return to supply it.
    Task<> ShowLoadingCurtain() override { return {}; }
    Task<> HideLoadingCurtain() override { return {}; }
    void SetScreenBlocker(bool) override {}
    // This and the two other date checks answer false, so no change of day is reported here
    // however far a test moves its clock.
    bool DateChangeCheck() override { return false; }
    bool CheckDateIsChangedWithoutResetTime() override { return false; }
    void UpdateDate() override {}
    bool DateCampaignCheck() override { return false; }
    void SetIsShowableLongPressEffect(bool) override {}
    // Null, not an empty object: code under test that reads the data needs an override which gives
    // some.
    CharacterResourceData* GetDownLoadResourceData() override { return nullptr; }
};

class NoDownloads : public IDownLoadUtil
{
public:
    // No file is fetched and the progress callback isn't called, so a bar that is moved by it
    // stays where it is.
    Task<> StartBatchDownload(Own<FileAssetList>, UpdateProgressBar, CancellationToken) override
    {
        return {};
    }
    std::string GetTips() override { return {}; }
    // Dropped: GetCharacterResourceData still gives null afterwards.
    void SetDownLoadResourceData(Own<CharacterResourceData>) override {}
    CharacterResourceData* GetCharacterResourceData() override { return nullptr; }
    // The cast cuts the fraction off instead of rounding: 12.9 becomes "12MB" and 0.4 becomes
    // "0MB". The size must fit an int, as the cast is undefined beyond that.
    std::string GetDownloadSizeDisplayText(float size) override
    {
        return std::to_string(static_cast<int>(size)) + "MB";
    }
};

/// The player has done them all.
class NoTutorials : public ITutorialUtil
{
public:
    // The same answer before and after Save, Remove and Set below, which keep nothing: a test that
    // follows the progress step by step must override them together.
    TutorialProgress GetTutorialProgressData() override { return TutorialProgress::AllTutorial; }
    void SaveTutorialProgress(TutorialProgress) override {}
    void RemoveTutorialProgress(TutorialProgress) override {}
    void SetTutorialProgress(TutorialProgress) override {}
    bool HasSecondPuzzleTutorialClear() override { return true; }
    bool HasOpeningMovie() override { return true; }
    // The Action isn't called, so whatever the caller put off until then doesn't happen.
    void PosTutorialProgressCheckAPI(TutorialProgressCode, TutorialProgress, Action) override {}
    // Reports success although the names aren't kept: GetPlayerNames still gives default ones.
    Task<bool> SetPlayerName(std::string, std::string) override { co_return true; }
    Task<bool> SetCharacterId(CharacterId) override { co_return true; }
    PlayerNames GetPlayerNames() override { return {}; }
    // Both Resume methods return without calling their Action, as does SkipTutorial.
    Task<> ResumeSrCardSelect(Action) override { return {}; }
    Task<> ResumeFirstHalfTutorialProcess(Action) override { return {}; }
    void SkipTutorial(Action) override {}
    Task<std::vector<std::string>> GetTutorialScriptResourceFileList() override
    {
        co_return std::vector<std::string>();
    }
    void PlayPrologueD() override {}
    void PlaySpinTutorialStory() override {}
    // This and the next two agree with AllTutorial above. An override that changes the progress
    // alone leaves them false.
    bool ShouldPlayGuildTutorial() override { return false; }
    bool ShouldPlaySpinTutorial() override { return false; }
    bool IsPlayingGuidedTutorialMode() override { return false; }
    void SetIsDebugMode(bool) override {}
    void PlayGuildTutorial(GuidedTutorialScene, engine::Node*, PopUpContainer*, Action) override {}
    // Neither Action is called: a puzzle that continues from one of them stands still until a test
    // overrides this.
    void PlayPuzzleTutorialStep(engine::Node*, GuidedTutorialState, Action, Action, PopUpContainer*) override
    {
    }
    void SetExternalScriptIsCompleted() override {}
    // False keeps callers that ask first from going on to OpenTutorialSlide, which has no view to
    // give and returns null.
    bool ShouldReadTutorialSlides(TutorialSlideCode) override { return false; }
    Tutorial::TutorialSlideView* OpenTutorialSlide(TutorialSlideCode, PopUpContainer*, SlideOptions) override
    {
        return nullptr;
    }
    void OpenSlides(std::vector<TutorialSlideData>, PopUpContainer*, SlideOptions) override {}
    // False says that no slides were opened. The delegate isn't called either, so the caller has
    // to go on by itself.
    bool OpenMissionSlides(MissionId, PopUpContainer*, Delegate<void()>) override { return false; }
    Task<> PostTutorialSlideAPI(TutorialSlideCode) override { return {}; }
};

class NoMissions : public IMissionUtil
{
public:
    // Empty whatever keys are asked for, which reads as nothing left to complete.
    std::vector<MissionIdentifier> GetNotCompleteMission(const std::vector<MissionKey>&) override
    {
        return {};
    }
    // Calls back before it returns, on the caller's own stack, so whatever afterApi relies on must
    // be in place before the call. The keys are ignored: an empty list calls back too.
    void MissionCompleteAPI(std::vector<MissionKey>, Delegate<void()> afterApi) override { afterApi(); }
    MissionPurposeSceneType GetMissionPurposeScene(MissionKey) override { return {}; }
    // Neither overload calls its delegate, in keeping with CanTransitionMissionPurposeScene, which
    // answers false.
    void LoadMissionPurposeScene(MissionKey, Delegate<void(MissionKey)>) override {}
    void LoadMissionPurposeScene(MissionItem, Delegate<void(MissionItem)>) override {}
    bool CanTransitionMissionPurposeScene(const Home::MissionItemData&) override { return false; }
    std::string GetUnlockConditionText(MissionKey) override { return {}; }
    std::string GetUnlockConditionText(const Home::MissionItemData&) override { return {}; }
    bool CheckEnableEventMissionStartButton(const Home::MissionItemData&) override { return false; }
    bool IsEventEndByMission(EventId) override { return false; }
    std::vector<Own<Item::ReceiveData>> ConvertDirectRewardGroupToReceiveData(DirectRewardGroupId) override
    {
        return {};
    }
    // For a std::optional, the empty braces mean no value, not a SpecialMissionData with default
    // fields.
    std::optional<Home::SpecialMissionData>
    SpecialTabDataToSpecialMissionData(const Home::SpecialTabData&) override
    {
        return {};
    }
    bool CheckEternalSpecialMission(const Home::SpecialMissionData&) override { return false; }
    const MstZembriPassMission* GetActiveZembriPassMissionData() override { return nullptr; }
    int GetReceivableMissionCount(Home::MissionSceneType, EventId, const std::vector<MissionDisplayTab>&,
                                  const std::vector<std::uint8_t>&) override
    {
        return 0;
    }
    bool CanOpenBeginnerMissionScene() override { return false; }
    void SetBeginnerMissionSceneOpenTime() override {}
    // Day zero goes with CanOpenBeginnerMissionScene being false: no day counts as unlocked.
    std::uint32_t GetUnlockedBeginnerMissionDay() override { return 0; }
    MissionItems GetReceivableBeginnerMissionItemDataList() override { return {}; }
    MissionStatus GetDayCompleteMissionStatus(std::uint8_t) override { return {}; }
};

// Each PlayMusicAudio overload finishes with a null Player, so a caller must be ready to go on
// without one. The BeforePlay callbacks aren't called, since no playback comes after them.
class NoMusic : public IMusicUtil
{
public:
    Task<Player> PlayMusicAudio(MusicPuzzleMapId, bool, CancellationToken) override { co_return nullptr; }
    Task<Player> PlayMusicAudio(MusicPuzzleStageId, BeforePlay, CancellationToken) override
    {
        co_return nullptr;
    }
    Task<Player> PlayMusicAudio(MusicId, MusicOutType, BeforePlay, CancellationToken, bool) override
    {
        co_return nullptr;
    }
    Task<Player> PlayMusicAudio(MusicCueId, BeforePlay, CancellationToken, bool) override
    {
        co_return nullptr;
    }
    Task<Player> PlayMusicAudio(MusicCueId, std::string, std::string, CancellationToken) override
    {
        co_return nullptr;
    }
    Task<Player> PlayMusicAudio(std::string, std::string, BeforePlay, CancellationToken) override
    {
        co_return nullptr;
    }
    // A default Delegate with no function put in, which is not the same as a function that does
    // nothing.
    Delegate<void()> HomeMusicOnReturn() override { return {}; }
    Task<> LoadMusicCueSheet(std::string, bool, bool, CancellationToken) override { return {}; }
    bool ShoudPlayBgmAtReturnSingleScene(std::string_view) override { return false; }
    std::pair<std::string, std::string> GetMusicDisplayName(MusicPuzzleStageId) override { return {}; }
    std::pair<std::string, std::string> GetMusicDisplayName(MusicId) override { return {}; }
    std::pair<std::string, std::string> GetMusicDisplayNameInformal(MusicId) override { return {}; }
    MusicType GetMusicType(MusicId) override { return {}; }
    // No song counts as downloaded, so code that asks takes its path for missing files.
    bool IsDownloadComplete(MusicId) override { return false; }
    // Nothing opens, so the delegate isn't called either.
    void OpenPersonalSongUnlockPopUp(PopUpContainer*, std::vector<MusicId>, Delegate<void()>,
                                     PersonalSongUnlockPopUpLayout) override
    {
    }
    void CacheHaveMusic() override {}
    // Empty both before and after CacheHaveMusic, which gathers nothing.
    std::vector<MusicId> GetReceivedMusicIds() override { return {}; }
    void ClearCache() override {}
};

class NoEvents : public IEventUtil
{
public:
    Task<> LoadAllResource(std::vector<std::string>) override { return {}; }
    Task<> LoadHomeEventBannerResource() override { return {}; }
    std::vector<Own<Event::EventData>> GetValidEventDataList(EventStartTimeType, bool,
                                                             EventEndTimeType) override
    {
        return {};
    }
    // Unlike GetActiveEventData, this makes an object, with default fields. Each call makes a new
    // one, so changes to it don't show in the next. CheckValidEvent still answers false for the
    // same id.
    Own<Event::EventData> GetValidEventData(EventId, EventStartTimeType, EventEndTimeType, bool) override
    {
        return engine::New<Event::EventData>();
    }
    Own<Event::EventData> GetActiveEventData() override { return {}; }
    bool CheckValidEvent(EventId) override { return false; }
    Event::EventStatus GetEventStatus(EventId) override { return {}; }
    // The four image tasks finish with a null Sprite, without looking at the id.
    Task<Sprite> GetEventCharacterImage(EventId) override { co_return nullptr; }
    Task<Sprite> GetStaminaIconSprite(EventId) override { co_return nullptr; }
    Task<Sprite> GetEventItemSprite(EventId) override { co_return nullptr; }
    Task<Sprite> GetEventLogoSprite(EventId, CancellationToken) override { co_return nullptr; }
    Task<> CheckInCommingEvent(DateTime, DateTime) override { return {}; }
    int GetNextStoryUnlockPoints(const Event::EventData&) override { return 0; }
    // The braces set the bool to false and leave the event empty: there is no end to announce.
    std::pair<Own<Event::EventData>, bool> ShouldAnnounceEventEnd() override { return {}; }
    void OpenEventAnnouncePopup(EventId, PopUpContainer*) override {}
    void OpenEndAnnouncePopup(EventId, PopUpContainer*, Delegate<void()>) override {}
    // The three date texts are empty, so a test that looks for a period on the screen must
    // override the one it reads.
    std::string ConvertEventDateTimeToString(DateTime, DateTime) override { return {}; }
    std::string ConvertEventDateTimeToString_Terminal(DateTime, DateTime) override { return {}; }
    std::string ConvertEventDateToString(DateTime, DateTime) override { return {}; }
};

class NoBackgrounds : public IBackgroundUtil
{
public:
    Task<> BackgroundResourceLoad() override { return {}; }
    Task<> LiveClipResourceLoad(std::vector<CharacterCardId>) override { return {}; }
    Task<> PuppetResourceLoad(std::vector<std::string>) override { return {}; }
    // The names are empty strings for any id, so a path built from one has no file name in it.
    std::string GetHomeBackgroundFileName(BackgroundId) override { return {}; }
    std::string GetHomeBackgroundFileName(BackgroundDetailId) override { return {}; }
    std::string GetHomeLightingFileName(BackgroundId) override { return {}; }
    std::string GetHomeBackgroundIconFileName(BackgroundId) override { return {}; }
    std::string GetHomeBackgroundName(BackgroundId, bool) override { return {}; }
};

class NoStories : public IStoryUtil
{
public:
    // No story is shown, and the delegate isn't called, in this overload and the next. A test
    // whose screen goes on after a story must override the one it uses and call back.
    void PlayStory(Story::StoryIdentifier, StoryPlay, Delegate<void()>) override {}
    void PlayStory(std::string, bool, Delegate<void()>, TutorialStoryType) override {}
    void DebugPlayStory(Story::StoryIdentifier) override {}
    void DebugPlayStory(std::string) override {}
    StoryResources GetResourceList(std::span<const std::uint8_t>) override { return {}; }
    Task<> EventStoryResourceLoad(EventId) override { return {}; }
    void CacheStory() override {}
    void ClearCache() override {}
    bool CheckNewStory() override { return false; }
    NewStories GetNewStory() override { return {}; }
    std::string GetStoryTitleName(StoryTypeCode, StoryTargetBaseId, StoryTargetChapterId,
                                  StoryTargetSectionNo) override
    {
        return {};
    }
    bool IsStoryFavorite(Story::StoryIdentifier) override { return false; }
    LetterSpeed GetStoryTextSpeedType() override { return {}; }
};

class NoSpin : public ISpinUtil
{
public:
    bool CheckExistDownLoadResource() override { return false; }
    Task<> DownLoadSpinGameResource() override { return {}; }
    // A default string_view has a null data(), so its length must be read before its characters.
    // The same holds for GetBoneName.
    std::string_view GetObjectFileName(SpinObjectCode) override { return {}; }
    std::pair<std::string_view, GenerateSkeletalOptionAtSpin> GetBgFileStatus(SpinObjectCode) override
    {
        return {};
    }
    // The spans in this class are empty: looping over one is fine, but indexing it is undefined.
    std::span<const std::string_view> AccessoryTextureFileName() override { return {}; }
    std::span<const std::string_view> AccessorySkeletalFileName() override { return {}; }
    AccessoryType GetAccessoryStatus(std::string_view) override { return {}; }
    std::string_view GetBoneName(int, AccessoryType) override { return {}; }
    std::span<const std::string_view> HeadEffectFileName() override { return {}; }
    std::span<const engine::Vec2> SpinHeadEffectPositions() override { return {}; }
    Snapshot SnapshotDetailToSnapshotCreateData(const SpinSnapshotDetail&) override { return {}; }
    // Made anew on each call and tied to nothing here: CancelSnapCapture doesn't cancel it.
    CancellationToken GetCtsAtSnapCapture() override { return {}; }
    void CancelSnapCapture() override {}
    // Keeps neither key nor texture, so ContaintsKeySpinSnapTexture stays false and
    // GetSpinSnapTexture gives a default Texture even right after this.
    void AddSpinSnapTexture(Snapshot, Texture, std::string) override {}
    Texture GetSpinSnapTexture(const SnapshotCreateData&) override { return {}; }
    bool ContaintsKeySpinSnapTexture(const SnapshotCreateData&) override { return false; }
    std::vector<std::string> GetAllSnapTextureName() override { return {}; }
    void ReleaseAllTexture() override {}
    void SetSpinSnapTextureForShare(Texture) override {}
    Texture GetSpinSnapTextureForShare() override { return {}; }
    void ReleaseSpinSnapTextureForShare() override {}
};

class NoItems : public IItemUtil
{
public:
    Task<> LoadAllResource(std::vector<Own<ItemListData>>) override { return {}; }
    bool IsOnTab(ItemId, ItemDisplayTab) override { return false; }
    // Null means no time limit, which matches the two checks below for the last three days.
    const MstItemLimitedTime* CheckIsLimitedTimeItem(ItemId) override { return nullptr; }
    bool CheckIsLastThreeDaysRemainLimitedTimeItem(ItemId) override { return false; }
    bool CheckIsHaveAnyLastThreeDaysRemainLimitedTimeItem() override { return false; }
    // No routes for any item, so a list of ways to get it stays empty.
    Routes GetPuzzleStageRouteItemDataList(ItemId) override { return {}; }
    Routes GetExchangeShopRouteItemDataList(ItemId) override { return {}; }
    Routes GetPuzzleTerminalRouteItemDataList(ItemId, CharacterCardId) override { return {}; }
};

class NoBonuses : public ILoginUtil
{
public:
    void SaveLoginBonusProgress() override {}
    // False tells a screen that there is no bonus to open, and the two birthday results are empty
    // to match.
    bool IsExistLoginBonus() override { return false; }
    engine::Shared<LoginBonusUserBirthdayResult> UserBirthday() override { return {}; }
    engine::Shared<LoginBonusCharacterBirthdayResult> CharacterBirthday() override { return {}; }
};

class SilentAudio : public IFrameAudio
{
public:
    // The volume keys aren't read, so a stored volume has no effect here.
    void Initialize(int, std::span<const VolumeKeys>) override {}
    void StopAllVoices(float) override {}
    void PlaySE(CommonSE) override {}
    Task<> PlayLocalVoice(std::string, std::string) override { return {}; }
};

class NoResources : public IFrameResources
{
public:
    void LoadSceneLocalResources(const std::string&) override {}
    void UnloadSceneResources(const std::string&) override {}
    // The callback is dropped, so loading reports no progress.
    void SetUpdateProgressBar(UpdateProgressBar) override {}
    Task<> LoadPicture(std::string) override { return {}; }
    void ResetFailDownloadNames() override {}
};

class NoPlayer : public IFramePlayer
{
public:
    std::uint32_t GetRank() override { return 0; }
    bool IsSetPurchaseBirthday() override { return false; }
    // Null: code that reads a setting without checking needs an override here.
    const SettingSystemInfo* GetSettingSystemInfo() override { return nullptr; }
    engine::TimeSpan FullStaminaRecoveryTime() override { return {}; }
    PuzzleMapId LastSelectPuzzleMapId() override { return {}; }
    // Default values even after UpdateLastPlayedPuzzleStage, which remembers nothing. A test that
    // returns to the last stage must override both.
    std::pair<PuzzleStageNo, PuzzleType> GetLastSelectStageStatus(PuzzleMapId) override { return {}; }
    void UpdateLastPlayedPuzzleStage(PuzzleMapId, PuzzleStageNo, PuzzleType) override {}
    void ResetMissionListPosition() override {}
};

} // namespace k7n
