#pragma once

#include "client/frame/GameInfo.h"
#include "client/frame/SceneLoader.h"
#include "schema/Forward.h"

#include <concepts>
#include <optional>
#include <string>
#include <vector>

namespace k7n {

class IBackgroundUtil;
class IErrorPopUps;
class IEventUtil;
class IFramePlayer;
class IFrameResources;
class IGameManager;
class IMissionUtil;
class IMusicUtil;
class ISpinUtil;
class IStoryUtil;
class ITable;
class ITutorialUtil;

struct CardData;
struct StageData;
struct SupportCardData;
enum class DetailType : std::int32_t;
enum class HelpViewScene : std::int32_t;
enum class ShortDownLoadType : std::int32_t;
enum class ViewType : std::int32_t;
enum class VolumeType : std::int32_t;

// What screens are opened with: see client/frame/packs/, or the screen itself where the caller makes the
// pack.
namespace Card {
struct CardSortFilterSceneDataPack;
enum class CardSelectorLayout : std::int32_t;
enum class CardSelectorSceneHeaderTextType : std::int32_t;
enum class OpenTabType : std::int32_t;
enum class SortFilterWinType : std::int32_t;
} // namespace Card
namespace Download {
struct DownLoadStaffDetailSceneDataPack;
}
namespace Event {
struct EventData;
}
namespace Friend {
struct FriendSceneDataPack;
enum class FriendOpenType : std::int32_t;
enum class FriendPopUpType : std::int32_t;
} // namespace Friend
namespace Gacha {
struct TicketGachaAttentionInfo;
enum class GachaAnimationOpenType : std::int32_t;
enum class GachaResultOpenType : std::int32_t;
} // namespace Gacha
namespace GlobalMenu {
enum class SupportPopUpOpentype : std::int32_t;
}
namespace Home {
struct CharacterCardSettingSceneDataPack;
struct CharacterModelCharacterSettingSceneDataPack;
struct CharacterModelSettingSceneDataPack;
struct GeneralSpecialLoginBonusSceneDataPack;
struct LoginBonusSceneDataPack;
struct MissionListSceneDataPack;
struct RestartConfirmSceneDataPack;
struct SpecialTabData;
enum class MissionSceneTab : std::int32_t;
} // namespace Home
namespace Item {
struct ItemDetailsSceneDataPack;
struct ItemReceiveSceneDataPack;
struct ReceiveData;
} // namespace Item
namespace Profile {
struct ProfileEditSceneDataPack;
}
namespace Puzzle {
struct PuzzleSceneDataPack;
}
namespace PuzzleMap {
struct PuzzleMapStageData;
}
namespace Shop::Exchange {
struct ExchangeShopHomeSceneDataPack;
}
namespace Shop::Purchase {
enum class ShopState : std::int32_t;
}
namespace Spin {
struct SpinAlbumSceneDataPack;
struct SpinAlbumTerminalSceneDataPack;
struct SpinCardSelectorSceneDataPack;
struct SpinCostumeSelectSceneDataPack;
struct SpinLoopResultSceneDataPack;
struct SpinResultSceneDataPack;
struct SpinSceneDataPack;
struct SpinSelectSceneDataPack;
struct SpinSnapPreviewSceneDataPack;
} // namespace Spin
namespace StaffData {
enum class StaffDataCardOpenType : std::int32_t;
enum class StaffDataProfileOpenType : std::int32_t;
} // namespace StaffData
namespace Story {
struct MainStorySubSelectSceneDataPack;
struct StorySceneDataPack;
enum class CharacterSelectOpenType : std::int32_t;
enum class StoryUnlockSceneType : std::int32_t;
} // namespace Story
namespace SupportCard {
struct SupportCardSelectSceneDataPack;
}
namespace TeamSetting {
struct PlayDraft;
enum class TeamSelectManagementSceneOpenType : std::int32_t;
} // namespace TeamSetting

/// A screen's arguments, made by the caller: converts from a `T`, whose class only the two need to know.
/// Without one, the screen starts with fresh arguments.
template <class T>
class PackOf
{
public:
    PackOf() = default;
    template <std::same_as<T> U>
    PackOf(U pack) : data(std::move(pack))
    {
    }
    std::any data;
};

/// The way into every feature's screens. The inner ones, which nobody else opens, a feature loads itself,
/// with `ISceneLoader`. An operation that returns nothing starts the opening and goes on; it may end without
/// the screen: the feature is under maintenance, the server can't be reached, the screen is there already.
/// The player has been told then.
///
/// The rows of Openings*.cpp say how each screen comes up.
class SceneLoaderManager : public engine::Object
{
public:
    using Action = Delegate<void()>;
    /// Starts one scene load and gives its task.
    using LoadStep = std::function<Task<>()>;
    template <class T>
    using List = std::vector<T>;
    template <class T>
    using Shared = engine::Shared<T>;

    SceneLoaderManager() { Instance = this; }
    ~SceneLoaderManager() override { Instance = nullptr; }
    static SceneLoaderManager* Instance;
    void Init() {}

    /// A screen without arguments.
    void OpenScene(std::string scene, LoadSceneMode loadSceneMode);
    void OpenTitleMovieScene(std::string nextScene, bool isTutorial);
    /// Covers the screen with an animation, and runs the action behind it.
    void OpenTargetSceneWithAdditiveTransition(Action openTargetSceneAction);

    // Cards and characters
    void OpenCardListScene();
    void OpenCardListSceneAtNotReturnHome();
    void OpenCardDetailsScene(Own<CardData> cardData);
    void OpenCardDetailsCostumeScene(CharacterCardId characterCardId);
    void OpenCardEnhanceScene(CharacterCardId characterCardId, Card::OpenTabType openTabType,
                              bool uIIsFading);
    void OpenCardFullScreenScene(Own<CardData> cardData);
    void OpenWaittingRoomScene();
    void OpenCardSelectorScene(CharacterCardId characterCardId, Card::CardSelectorLayout cardSelectorLayout,
                               Card::SortFilterWinType sortFilterWinType, List<CharacterCardId> settingList,
                               CharacterId headerCharacterId, CharacterId filterCharacterId, EventId eventId,
                               bool isLeader, Card::CardSelectorSceneHeaderTextType textType);
    void OpenCardSortFilterScene(PackOf<Card::CardSortFilterSceneDataPack> dataPack)
    {
        OnTop("CardSortFilterScene", std::move(dataPack.data));
    }
    void OpenCharacterCardSettingScene(PackOf<Home::CharacterCardSettingSceneDataPack> dataPack)
    {
        OnTop("CharacterCardSettingScene", std::move(dataPack.data));
    }
    void OpenCharacterModelSettingScene(PackOf<Home::CharacterModelSettingSceneDataPack> dataPack)
    {
        OnTop("CharacterModelSettingScene", std::move(dataPack.data));
    }
    void OpenCharacterModelCharacterSettingScene(
        PackOf<Home::CharacterModelCharacterSettingSceneDataPack> dataPack)
    {
        OnTop("CharacterModelCharacterSettingScene", std::move(dataPack.data));
    }
    void OpenCostumeSelectScene(PackOf<Spin::SpinCostumeSelectSceneDataPack> dataPack)
    {
        OnTop("SpinCostumeSelectScene", std::move(dataPack.data));
    }

    // Gacha
    void OpenGachaMenuScene(GachaId gachaId, ItemId gachaTicket);
    void OpenGachaMenuSceneAtNotReturnHome(GachaId gachaId);
    void OpenGachaPtConfirmScene(std::uint32_t pinkFeatherCount, List<Shared<ItemCount>> consumedItems);
    void OpenGachaCostumeScene(List<CharacterCardId> list);
    void OpenGachaHistoryScene();
    void OpenGachaConfirmScene(GachaButtonId gachaButtonId);
    void OpenGachaStepUpInfoScene(GachaId gachaId);
    void OpenGachaResultScene(Gacha::GachaResultOpenType openType,
                              List<Shared<CharacterCardGetResult>> gachaResult,
                              List<Own<Item::ReceiveData>> rewardList, GachaButtonId gachaButtonId,
                              bool isOpenAnimation);
    void OpenGachaAnimationScene(List<Shared<CharacterCardGetResult>> list,
                                 Gacha::GachaAnimationOpenType openType, GachaButtonId gachaButtonId);
    void OpenSpecialTicketGachaAttentionScene(List<Gacha::TicketGachaAttentionInfo> attentionInfos);
    void OpenGachaArrivalScene(List<MstGachaArrival> gachaArrivalList);

    // Global menu, options, account and help
    void OpenGlobalMenuScene() { OnTop("GlobalMenuScene"); }
    Task<> OpenHomeSceneFromGlobalMenu();
    void OpenItemMenuScene()
    {
        Open(Opening("ItemListScene", LoadSceneMode::Single).Unless(Guard::Below)).Forget();
    }
    void OpenJukeboxMenuScene(bool isPlayLyricsDisplayTutorial = false);
    void OpenOptionMenuScene(VolumeType volumeType, Action onSave = {}, Action onClose = {});
    void OpenSupportMenuScene() { OnTop("SupportScene"); }
    void OpenAccountSettingScene() { OnTop("AccountSettingScene"); }
    void OpenSupportPopUpScene(GlobalMenu::SupportPopUpOpentype opentype);
    void OpenHelpScene() { Single("HelpScene"); }
    void OpenInfoScene(ViewType type, HelpViewScene helpViewScene);

    // Windows of the home screen
    void OpenHomeSettingScene(HomeSettingTypeCode homeSettingType);
    void OpenPresentBoxScene();
    void OpenPresentPopUpScene(std::string title, std::string description);
    void OpenBackgroundPreviewScene(BackgroundId backgroundId, Action CloseAction = {});
    void OpenCostumePreviewScene(CostumeModelId costumeModelId, Action CloseAction = {});
    void OpenCostumePreviewScene(CostumeMiniId costumeMiniId, Action CloseAction = {});
    void OpenReceiveSupportPtScene(std::uint32_t newSupportPt, std::uint32_t supportRentalCount);
    void OpenHomeBannerScene() { OnTop("HomeBannerScene"); }
    void OpenRankUpScene(bool autoProcess);
    void OpenRestartConfirmScene(PackOf<Home::RestartConfirmSceneDataPack> dataPack)
    {
        Open(Opening("RestartConfirmScene").Unless(Guard::InFront), std::move(dataPack.data)).Forget();
    }
    void OpenStaminaRecoveryScene()
    {
        Open(Opening("StaminaRecoveryHomeScene").Unless(Guard::InFront)).Forget();
    }

    // Missions
    void OpenMissionListScene(Home::MissionSceneTab initialOpenTab,
                              const Home::SpecialTabData* specialTabData = nullptr);
    void OpenMissionListSceneAtEvent(EventId eventId);
    void OpenBeginnerMissionScene();

    // Login bonuses
    void OpenLoginBonusScene(PackOf<Home::LoginBonusSceneDataPack> loginBonusSceneDataPack)
    {
        OnTop("LoginBonusScene", std::move(loginBonusSceneDataPack.data));
    }
    void OpenDailyLoginBonusScene(LoginBonusDailyId loginBonusDailyId, std::uint8_t loginBonusDailySequence,
                                  float backgroundFadeTime);
    void OpenTotalLoginBonusScene(LoginBonusTotalId loginBonusTotalId, float backgroundFadeTime);
    /// This screen has no use for the fade time.
    void OpenSpecialSpecialLoginBonusScene(LoginBonusSpecialId loginBonusSpecialId,
                                           List<std::uint32_t> loginBonusDailySequences,
                                           float backgroundFadeTime);
    void OpenGeneralSpecialLoginBonusScene(PackOf<Home::GeneralSpecialLoginBonusSceneDataPack> dataPack)
    {
        OnTop("GeneralSpecialLoginBonusScene", std::move(dataPack.data));
    }
    void OpenCharacterBirthDayLoginBonusScene(CharacterId characterId, int year,
                                              List<std::uint32_t> loginBonusDailySequences,
                                              float backgroundFadeTime);
    void OpenUserBirthdayLoginBonusScene(int year, float backgroundFadeTime);

    // Items
    void OpenItemDetailsScene(PackOf<Item::ItemDetailsSceneDataPack> dataPack)
    {
        OnTop("ItemDetailsScene", std::move(dataPack.data));
    }
    void OpenItemGetRouteScene(ItemId itemId, CharacterCardId selectCharacterCardId);
    void OpenItemReceiveScene(Item::ItemReceiveSceneDataPack dataPack);
    void OpenItemReceiveSceneWithOtherButton(Item::ItemReceiveSceneDataPack dataPack);

    // News
    /// On the tab of that kind of notice.
    void OpenNewsTop(NoticeType type = {});
    void OpenNewsDetailPreView(Container& container, DetailType type, std::uint32_t targetId,
                               GachaId gachaId);
    void OpenNewsPreview(NoticeId id, std::string wun, std::string title, Action RefreshCallBack = {});

    // Profile and friends
    void OpenUserProfileScene();
    void OpenFriendProfileScene(Shared<FriendInfo> friendInfo);
    void OpenProfileEditScene(PackOf<Profile::ProfileEditSceneDataPack> dataPack)
    {
        OnTop("ProfileEditScene", std::move(dataPack.data));
    }
    void OpenProfileBirthdaySetScene() { OnTop("ProfileBirthdaySetScene"); }
    void OpenFriendListScene(PackOf<Friend::FriendSceneDataPack> dataPack = {})
    {
        Open(Opening("FriendScene", LoadSceneMode::Single).Unless(Guard::InFront), std::move(dataPack.data))
            .Forget();
    }
    void OpenFriendPopupScene(Friend::FriendPopUpType type, List<Shared<FriendInfo>> info,
                              Action closeCallback, Friend::FriendOpenType openType);

    // Events and campaigns
    void OpenEventHomeScene(EventId eventId);
    /// Puts a fresh home screen below, so that the way back leads there.
    void OpenEventHomeSceneDirect(EventId eventId);
    void OpenEventRankingScene(Own<Event::EventData> eventData);
    void OpenCampaignScene(CampaignId id);
    void OpenCampaignBirthDayScene(CharacterId id, CampaignId campaignId, bool isOverrideSelecteId);

    // Puzzle maps, teams and the puzzle
    Task<> OpenPuzzleMapTerminalsScene();
    Task<> OpenPuzzleMapTerminalsSceneAtNotReturnHome(PuzzleMapId puzzleMapId);
    /// A stage number or type of 0 stands for the one that was chosen last.
    Task<> OpenPuzzleMapStagesScene(PuzzleMapId puzzleMapId, PuzzleStageNo puzzleStageNo,
                                    PuzzleType puzzleType, bool instanceFadeInPlay);
    Task<> OpenPuzzleMapStagesSceneWithTransitionAnimation(PuzzleMapId puzzleMapId,
                                                           PuzzleStageNo puzzleStageNo, PuzzleType puzzleType,
                                                           bool instanceFadeInPlay);
    Task<> OpenPuzzleMapStageSceneAtNotReturnHome(PuzzleMapId puzzleMapId, PuzzleStageNo puzzleStageNo,
                                                  PuzzleType puzzleType);
    Task<> OpenPuzzleMapAchievementScene(Own<PuzzleMap::PuzzleMapStageData> puzzleMapStageData,
                                         PuzzleType puzzleType, Shared<PuzzleStageInfo> actualPuzzleStageInfo,
                                         Shared<PuzzleStageInfo> resultPuzzleStageInfo,
                                         Shared<PuzzleRewardAchievementInfo> puzzleRewardAchievementInfo,
                                         Action closeCallback, bool autoClose, bool acceptCurtainTap);
    Task<> OpenSupportCardSelectScene(PackOf<SupportCard::SupportCardSelectSceneDataPack> dataPack)
    {
        return Open("SupportCardSelectScene", std::move(dataPack.data));
    }
    void OpenTeamSelectScene(Own<SupportCardData> supportCard, Own<StageData> stageData, std::uint8_t teamNo,
                             std::optional<TeamSetting::PlayDraft> draft);
    void OpenStoryTeamSelectScene(Own<SupportCardData> supportCard, Own<StageData> stageData,
                                  std::uint8_t teamNo);
    void OpenTeamSelectManagementScene(CharacterId characterId, std::uint8_t teamNo, Own<StageData> stageData,
                                       TeamSetting::TeamSelectManagementSceneOpenType openType);
    void OpenTeamSelectCostumeChangeScene(CharacterId characterId);
    void OpenPuzzleScene(PackOf<Puzzle::PuzzleSceneDataPack> dataPack)
    {
        Single("PuzzleScene", std::move(dataPack.data));
    }

    // Downloads
    void OpenDownLoadStaffDetail(PackOf<Download::DownLoadStaffDetailSceneDataPack> dataPack)
    {
        Single("DownLoadStaffDetailScene", std::move(dataPack.data));
    }

    // Exchange and crystal shop
    void OpenExchangeTerminal(bool isExchangeTransition, ExchangeCategoryCode categoryCode,
                              bool isTerminalIgnore);
    Task<> OpenExchange(ExchangeCategoryCode categoryCode, ExchangeId exchangeId);
    /// Asks for the player's date of birth first, unless it is known.
    void OpenCrystalShop(Shop::Purchase::ShopState state,
                         Action onClickedAgeVerificationSceneCancelButtonAction = {});
    void OpenCrystalShopScene(Shop::Purchase::ShopState state);

    // Spin
    void OpenSpinTopScene();
    Task<> OpenSpinTopSceneAtNotReturnHome();
    Task<> OpenSpinSelectScene();
    Task<> OpenHomeSceneWithSpinSelectScene(PackOf<Spin::SpinSelectSceneDataPack> dataPack = {});
    void OpenSpinCardSelectorScene(PackOf<Spin::SpinCardSelectorSceneDataPack> dataPack)
    {
        OnTop("SpinCardSelectorScene", std::move(dataPack.data));
    }
    void OpenSpinScene(Spin::SpinSceneDataPack dataPack);
    void OpenSpinResultScene(PackOf<Spin::SpinResultSceneDataPack> dataPack)
    {
        OnTop("SpinResultScene", std::move(dataPack.data));
    }
    void OpenSpinLoopResultScene(PackOf<Spin::SpinLoopResultSceneDataPack> dataPack)
    {
        OnTop("SpinLoopResultScene", std::move(dataPack.data));
    }
    void OpenSpinAlbumTerminalScene();
    void OpenHomeSceneWithSpinAlbumTerminalScene(PackOf<Spin::SpinAlbumTerminalSceneDataPack> dataPack = {});
    void OpenSpinAlbumKeepScene() { Open(Opening("SpinAlbumKeepScene").Unless(Guard::OnTop)).Forget(); }
    void OpenSpinAlbumScene(PackOf<Spin::SpinAlbumSceneDataPack> dataPack)
    {
        Open(Opening("SpinAlbumScene").Unless(Guard::OnTop), std::move(dataPack.data)).Forget();
    }
    void OpenSpinSnapPreviewScene(PackOf<Spin::SpinSnapPreviewSceneDataPack> dataPack)
    {
        Open(Opening("SpinSnapPreviewScene").Unless(Guard::OnTop), std::move(dataPack.data)).Forget();
    }
    /// False for a player whose rank is too low: the lobby comes up and says so.
    bool CheckSpinUnlock();
    /// True when the mode's introduction has begun instead, once in a run of the app.
    bool CheckPlayTutorial();

    // Character encyclopedia
    void OpenStaffDataScene();
    void OpenNiceBonusScene(CharacterId characterId);
    void OpenStaffDataGalleryScene(CharacterId characterId, bool isShowUnlock,
                                   StaffData::StaffDataCardOpenType openType);
    void OpenStaffDataGalleryImageScene(CharacterCardId cardId);
    void OpenStaffDataVoiceScene(CharacterId characterId);
    void OpenStaffDataCostumeScene(CharacterId characterId);
    void OpenStaffDataProfileSceme(CharacterId characterId, StaffData::StaffDataProfileOpenType openType);
    void OpenPuppetSidewaysScene(CostumeModelId costumeModelId);

    // Stories
    /// The steps open further screens above the story menu, under the same curtain.
    Task<> OpenStorySelectScene(List<LoadStep> openAdditionStorySelectFunc = {});
    Task<> OpenMainStoryChpaterSelectScene() { return Open("MainStorySelectScene"); }
    Task<> OpenMainStorySectionSelectScene(Story::MainStorySubSelectSceneDataPack dataPack);
    Task<> OpenStoryCharacterSelectScene(Story::CharacterSelectOpenType openType,
                                         CharacterGroupCode characterGroupCode);
    Task<> OpenCharacterCardStorySelectScene(CharacterId characterId);
    void OpenCharacterCardStorySectionSelectScene(CharacterCardId characterCardId);
    Task<> OpenEventStorySelectScene();
    Task<> OpenEventStorySectionSelectScene(EventId eventId);
    Task<> OpenCharacterStoryScene(CharacterId characterId);
    void OpenBookmarkScene() { OnTop("StoryBookmarkScene"); }
    Task<> OpenStoryScene(PackOf<Story::StorySceneDataPack> dataPack);
    void OpenStoryUnlockScene(Story::StoryUnlockSceneType type);

    // Jumps to the purpose of a mission
    void OpenStorySelectSceneAtMission() { OpenStorySelectScene().Forget(); }
    void OpenStoryCharacterSelectSceneAtMission(Story::CharacterSelectOpenType openType);
    void OpenMainStoryStorySelectSceneAtMission(Story::MainStorySubSelectSceneDataPack dataPack);
    void OpenCharacterStorySceneAtMission(CharacterId characterId);
    void OpenCharacterCardStorySelectSceneAtMission(CharacterCardId characterCardId);
    void OpenEventStorySectionSelectSceneAtMission(EventId eventId);

    // To a story that was just unlocked
    void OpenMainStorySectionSelectSceneAtStoryUnLockScene(MainStoryThreadNo mainStoryThreadNo,
                                                           MainStoryChapterNo mainStoryChapterNo);
    void OpenCharacterCardStorySelectSceneAtStoryUnLockScene(CharacterCardId characterCardId,
                                                             CharacterId characterId);
    void OpenCharacterStorySelectSceneAtStoryUnLockScene(CharacterId characterId);
    void OpenEventStorySelectSceneAtStoryUnLockScene(EventId eventId);

private:
    enum class Guard
    {
        None,
        InFront, ///< Nothing happens when the screen is the newest one,
        OnTop,   ///< when it lies among those on top,
        Below    ///< when it is the single one below them.
    };
    /// How a screen comes up: `Opening("GachaHomeScene").If(Function::Gacha).After({Code::GachaInfo})`.
    /// Things are asked in this order.
    struct Opening
    {
        std::string_view scene;
        LoadSceneMode mode;
        Guard guard = Guard::None;
        std::optional<ApiFunctionCode> function;
        List<GameInfoCode> sections;

        Opening(const char* scene, LoadSceneMode mode = LoadSceneMode::Additive) : scene(scene), mode(mode) {}
        Opening& Unless(Guard value)
        {
            guard = value;
            return *this;
        }
        /// If this part of the game isn't under maintenance.
        Opening& If(ApiFunctionCode value)
        {
            function = value;
            return *this;
        }
        /// After the game server has told these parts of the player's data.
        Opening& After(List<GameInfoCode> value)
        {
            sections = std::move(value);
            return *this;
        }
    };
    Task<> Open(Opening row, std::any pack = {});
    /// For openings that do more than to load their screen.
    Task<> Begin(Opening row, LoadStep load);
    void OnTop(const char* scene, std::any pack = {}) { Open(scene, std::move(pack)).Forget(); }
    void Single(const char* scene, std::any pack = {})
    {
        Open({scene, LoadSceneMode::Single}, std::move(pack)).Forget();
    }
    /// Loads several screens under one curtain.
    Task<> OpenAll(List<LoadStep> steps) { return sceneLoader->LoadMultiSceneAsync(std::move(steps)); }
    static bool IsThere(std::string_view scene, Guard guard);
    static bool IsInFront(std::string_view scene) { return IsThere(scene, Guard::InFront); }
    LoadStep Step(std::string scene, std::any pack = {}, LoadSceneMode mode = LoadSceneMode::Additive,
                  std::string parent = {});
    /// A fresh home screen for others to come on top of.
    LoadStep HomeStep(bool playsMusic);

    /// A screen that belongs to the home screen: it lies on top of that, alone.
    struct OnHome
    {
        std::string scene;
        std::any pack{};
        bool playsHomeMusic = true;
        bool closesOthersFirst = false;
        /// What happens when the screen is open already, below others.
        std::function<void(IPresenter&)> renew{};
        List<LoadStep> furtherSteps{};                      ///< Screens above it.
        std::optional<ShortDownLoadType> curtainWithHome{}; ///< When a home screen has to come first.
        std::optional<ShortDownLoadType> curtain{};         ///< Otherwise; most come without one.
    };
    Task<> OpenOnHome(OnHome opening);
    /// The presenter of an open screen, or none.
    IPresenter* FindPresenter(std::string_view scene);

    Task<> WithHomeMusic(LoadStep load);
    /// Behind the loading indicator.
    Task<> LoadPicture(std::string fileName, LoadStep load);
    Task<> LoadEventStoryPictures(EventId eventId, LoadStep load);
    LoadStep EventHomeStep(EventId eventId);
    void OpenMissionList(Home::MissionListSceneDataPack pack);
    Task<> CloseAllOnHome();
    PuzzleMapId LastPuzzleMap();
    void UpdateLastPlayedPuzzleStage(PuzzleMapId puzzleMapId, PuzzleStageNo stageNo, PuzzleType type);

    Inject<ISceneLoader> sceneLoader;
    Inject<IGameManager> gameManager;
    Inject<IErrorPopUps> errorManager;
    Inject<IGameInfo> gameInfo;
    Inject<IFramePlayer> player;
    Inject<IFrameResources> resources;
    Inject<ITable> table;
    Inject<IBackgroundUtil> backgroundUtil;
    Inject<IEventUtil> eventUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<IMusicUtil> musicUtil;
    Inject<ISpinUtil> spinUtil;
    Inject<IStoryUtil> storyUtil;
    Inject<ITutorialUtil> tutorialUtil;
    bool wasPlayTutorialStory = false; ///< In this run of the app.
};

/// The name under which screens inject it. What tests replace are the services that it stands on.
using ISceneLoaderManager = SceneLoaderManager;

} // namespace k7n
