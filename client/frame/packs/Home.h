#pragma once

#include "client/frame/AppParts.h"
#include "engine/core/DateTime.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"
#include "schema/enums/Missions.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace k7n {

/// How a character's icon looks.
enum class CharaIconType : std::int32_t;

} // namespace k7n

/// What the home screen and the windows around it are opened with.
namespace k7n::Home {

using Action = std::function<void()>;

struct HomeSceneDataPack
{
    bool IsInitialPlayBgm = true; ///< False when another screen comes on top at once.
};
struct HomeSettingSceneDataPack
{
    HomeSettingTypeCode homeSettingTypeCode{};
};

/// What a card is chosen for.
enum class OpenType : std::int32_t
{
    HomeSetting = 1,
    ProfileBackground = 2,
    ProfileRecommend = 3
};
struct CharacterCardSettingSceneDataPack
{
    OpenType openType{};
    k7n::CharacterCardId CharacterCardId{};       ///< In the place that is filled; 0 when it is empty.
    std::vector<k7n::CharacterCardId> cardIdList; ///< Those that have a place.
};
/// The presenter that opened the screen: told the chosen card, or 0 for none.
class ICharacterCardSettingUpdater
{
public:
    virtual ~ICharacterCardSettingUpdater() = default;
    virtual void OnSelectCardCharacterCardSettingScene(CharacterCardId characterCardId) = 0;
};

enum class CharacterModelCharacterSettingSceneType : std::int32_t
{
    HomeSetting = 0,
    Profile = 1
};
struct CharacterModelCharacterSettingSceneDataPack
{
    CharacterModelCharacterSettingSceneType openType{};
    CharacterId characterId{}; ///< In the place that is filled; 0 when it is empty.
    int index = 0;             ///< Which place that is.
    std::vector<CharacterId> characterList;
    CharaIconType charaIconType{};
};
/// The presenter that opened the screen: told the chosen character, and the place.
class ICharacterSettingUpdater
{
public:
    virtual ~ICharacterSettingUpdater() = default;
    virtual void OnSetCharacterSettingScene(CharacterId characterId, int index) = 0;
};
struct CharacterModelSettingSceneDataPack
{
    int startToggleIndex = 0; ///< The first character, the second, or the background.
    /// Of both places, in their order; the character of an empty place is 0.
    std::vector<std::pair<CharacterId, CostumeModelId>> modelDic;
    BackgroundId backgroundId{};
};

struct PresentPopUpSceneDataPack
{
    std::string title;
    std::string infoButtonDescription;
};
struct BackgroundPreviewSceneDataPack
{
    k7n::BackgroundId BackgroundId{};
    Action OnCloseAction;
};
enum class CostumeType : std::int32_t
{
    Model = 0,
    Mini = 1
};
struct CostumePreviewSceneDataPack
{
    k7n::Home::CostumeType CostumeType{};
    k7n::CostumeModelId CostumeModelId{};
    k7n::CostumeMiniId CostumeMiniId{};
    Action OnCloseAction;
};
struct SupportPtDatapack
{
    std::uint32_t supportRentalCount = 0;
    std::uint32_t newSupportPt = 0;
};

/// The play that was interrupted.
enum class InGameType : std::int32_t
{
    Puzzle = 0,
    PuzzleWithStory = 1,
    Spin = 2
};
struct RestartConfirmSceneDataPack
{
    k7n::Home::InGameType InGameType{};
};

// Missions

enum class MissionSceneTab : std::int32_t
{
    None = -1,
    Daily = 0,
    Main = 1,
    Achievement = 2,
    Special = 3,
    Zembri = 4,
    Extra = 5
};
enum class MissionSceneType : std::int32_t
{
    Default = 0,
    Event = 1
};
/// Names one campaign or event among the special missions.
struct SpecialTabData
{
    SpecialTabTargetId Id{};
    SpecialTabTypeCode specialTabTypeCode{};
};
struct SpecialMissionData
{
    SpecialTabTargetId Id{};
    SpecialTabTypeCode specialTabTypeCode{};
    engine::DateTime endTime;
    HomeBannerId homeBannerId{};
    std::uint32_t TotalMissionCount = 0;
    std::uint32_t ReceivedRewardMissionCount = 0;
    std::uint32_t CanGetRewqardCount = 0;
};
struct MissionListSceneDataPack
{
    bool IsFirstOpen = true;
    MissionSceneTab LastOpenedTab = MissionSceneTab::None;
    std::optional<SpecialMissionData> LastOpenedSpecialMissionData;
    k7n::EventId EventId{};
    k7n::Home::MissionSceneType MissionSceneType{};
};

// Login bonuses. A fade time is in seconds.

struct DailyLoginBonusSceneDataPack
{
    k7n::LoginBonusDailyId LoginBonusDailyId{};
    std::uint8_t LoginBonusDailySequence = 0;
    float BackgroundFadeTime = 0;
};
struct TotalLoginBonusSceneDataPack
{
    k7n::LoginBonusTotalId LoginBonusTotalId{};
    float BackgroundFadeTime = 0;
};
struct SpecialSpecialLoginBonusSceneDataPack
{
    k7n::LoginBonusSpecialId LoginBonusSpecialId{};
    std::vector<std::uint32_t> LoginBonusDailySequences;
};
struct CharacterBirthdayLoginBonusSceneDataPack
{
    std::vector<std::uint32_t> LoginDays;
    k7n::CharacterId CharacterId{};
    int Year = 0;
    float BackgroundFadeTime = 0;
};
struct UserBirthdayLoginBonusSceneDataPack
{
    int Year = 0;
    float BackgroundFadeTime = 0;
};

} // namespace k7n::Home

namespace k7n::Rank {

struct RankUpSceneDataPack
{
    bool AutoProcess = false;
};

} // namespace k7n::Rank

namespace k7n::Item {

struct ItemGetRouteSceneDataPack
{
    k7n::ItemId ItemId{};
    bool IsHiding = false;
    CharacterCardId SelectCharacterCardId{};
};

} // namespace k7n::Item

// The global menu

namespace k7n {

struct OptionSceneDataPack
{
    VolumeType OpenVolumeType{};
    std::function<void()> OnSaveAction;
    std::function<void()> OnCloseAction;
};

/// The sections of the help, and its pages.
enum class ViewType : std::int32_t;
enum class HelpViewScene : std::int32_t;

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

namespace k7n::Help_Info {

struct InfoSceneDataPack
{
    ViewType type{};
    HelpViewScene helpViewScene{};
};

} // namespace k7n::Help_Info
