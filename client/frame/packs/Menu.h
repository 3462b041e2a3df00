#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/Sounds.h"

/// What the menus, options and help are opened with.
namespace k7n {

struct OptionSceneDataPack
{
    VolumeType OpenVolumeType{};
    Delegate<void()> OnSaveAction;
    Delegate<void()> OnCloseAction;
};

/// The sections of the help.
enum class ViewType : std::int32_t
{
    None = -1,
    Home = 0,
    Pazzle = 1,
    Story = 2,
    Spin = 3,
    Gacha = 4,
    Staff = 5,
    Menu = 6,
    GachaTargetPoint = 7,
    Home_Other = 8,
    Event = 9,
    JukeBox = 10
};
/// Its pages: one for each screen or window with a help button.
enum class HelpViewScene : std::int32_t
{
    None = -1,
    Mission = 0,
    PresentBox = 1,
    HomeSetting = 2,
    HomeSettingSelectCard = 3,
    Shop = 4,
    PuzzleStage = 5,
    SupportCardSelect = 6,
    TeamSelect = 7,
    TeamSelectCostumeChange = 8,
    CardSelect = 9,
    TeamSelectManagement = 10,
    CardList = 11,
    CardEnhance = 12,
    WaitingRoom = 13,
    GachaPtConfirm = 14,
    StorySelect = 15,
    MainStorySelect = 16,
    CharacterStorySelect = 17,
    EventStorySelect = 18,
    CharacterCardStorySelect = 19,
    FavoriteStorySelect = 20,
    SpinSelect = 21,
    SpinCardSelect = 22,
    SpinAlbumTerminal = 23,
    SpinAlbum = 24,
    SpinAlbumKeep = 25,
    Profile = 26,
    FavoriteCardSelect = 27,
    GmSupportCardSelect = 28,
    Friend = 29,
    ExchangeShopHome = 30,
    ItemList = 31,
    StaffData = 32,
    StaffDataProfile = 33,
    StaffDataCostume = 34,
    StaffDataVoice = 35,
    Event = 36,
    EventMission = 37,
    EventRanking = 38,
    PuzzleEventPlayList = 39,
    JukeBox = 40,
    StaminaBoostPopup = 41,
    SkipTicketPopup = 42
};

} // namespace k7n

namespace k7n::GlobalMenu {

enum class SupportPopUpOpentype : std::int32_t
{
    Inquiry = 1,
    OccurringProblem = 2,
    OpinionBox = 3,
    ServiceTerms = 4,
    RightsNotation = 5,
    PrivacyPolicy = 6,
    AccountDelete = 7
};
struct SupportPopUpSceneDataPack
{
    SupportPopUpOpentype opentype{};
};

} // namespace k7n::GlobalMenu

namespace k7n::JukeboxTop {

struct JukeboxTopSceneDataPack
{
    bool IsPlayLyricsDisplayTutorial = false; ///< After the screen's own slides come those about the words.
};

} // namespace k7n::JukeboxTop

namespace k7n::Help_Info {

struct InfoSceneDataPack
{
    ViewType type{};
    k7n::HelpViewScene helpViewScene{};
};

} // namespace k7n::Help_Info
