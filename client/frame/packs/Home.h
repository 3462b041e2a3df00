#pragma once

#include "client/frame/EventData.h"
#include "client/frame/Mvp.h"
#include "engine/core/DateTime.h"
#include "engine/math/Math.h"
#include "schema/enums/Cards.h"
#include "schema/enums/Characters.h"
#include "schema/enums/Events.h"
#include "schema/enums/Home.h"
#include "schema/enums/Items.h"

#include <array>
#include <string>
#include <utility>
#include <vector>

namespace k7n {

/// How a character's icon looks.
enum class CharaIconType : std::int32_t;
class PuppetController;

} // namespace k7n

/// What the home screen and the windows around it are opened with.
namespace k7n::Home {

using Action = Delegate<void()>;

/// One of the two places for models on the home screen.
struct PuppetCon
{
    CharacterId characterId{}; ///< 0 for nobody.
    CostumeModelId costumeModelId{};
    Ref<PuppetController> puppetCon;
    engine::Vec2 pos;
    std::string filename;
    CharacterCardId characterCardId{}; ///< Whose voices are heard.
};
/// What the home screen shows. It keeps this up to date itself, beginning with the player's settings.
struct HomeSceneDataPack
{
    k7n::HomeSettingTypeCode homeSettingTypeCode{};
    std::vector<CharacterCardId> characterCardIdList; ///< Four places, of which some may be empty.
    int currentCardBgIndex = 0;
    std::array<PuppetCon, 2> puppetCons; ///< The left one first.
    BackgroundId backgroundId{};
    bool IsInitialPlayBgm = true; ///< False when another screen comes on top at once.
};
/// The home screen's presenter, for the screens that lie on it.
class IHomeScenePresenter
{
public:
    /// Models with their costumes, the left one first; without any, those that are set.
    using Models = std::vector<std::pair<CharacterId, CostumeModelId>>;

    virtual ~IHomeScenePresenter() = default;
    /// It comes back without its animation.
    virtual void SetShowDefaultCanvasAnimation() = 0;
    virtual void ShowAnimation(bool value) = 0;
    virtual void SetInitialPlayHomeBgm(bool isPlay) = 0;

    // What it shows. An empty list stands for what is set.
    virtual void SetCharacterCard(std::vector<CharacterCardId> characterCardIdList) = 0;
    virtual void SetModel(Models modelDic, BackgroundId backgroundId) = 0;
    virtual void SetLiveClip(bool value) = 0;
    virtual void NextCard() = 0;
    virtual void BackCard() = 0;
    virtual CharacterCardId GetCurrentCharacterCardId() = 0;
    virtual void ReverseCharaModel() = 0;
    /// Saves what it shows. False when the server didn't take it; the player has been told.
    virtual Task<bool> HomeSettingAPI() = 0;
    virtual void ShowEventBanner() = 0;

    // The windows after a login come one after another: each tells when it is closed.
    virtual void AfterLoginBonus() = 0;
    virtual void AfterGachaArrival() = 0;
    virtual void OpenSpecialGachaTicketAttentionScene() = 0;
    virtual void AfterGachaAttention() = 0;
};

/// An event in the row of banners on the home screen and in the menu.
struct HomeEventBannerData : engine::Object
{
    EventId eventId{};
    k7n::EventFormat EventFormat{};
    std::string LogoFileName;
    std::string PictureFileName; ///< The event's banner with its people, or the logo where there is none.
    std::uint32_t SortOrder = 0;
    Event::EventStatus eventStatus{}; ///< As its banner showed it last.
    engine::DateTime openTime;
    engine::DateTime openEndTime;
};

/// The screen keeps here what is being set.
struct HomeSettingSceneDataPack
{
    HomeSettingTypeCode homeSettingTypeCode{};
    std::vector<CharacterCardId> characterCardList;
    CharacterCardId currentCardId{}; ///< The card that the home screen shows.
    std::vector<CharacterId> characterList;
    BackgroundId backgroundId{};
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

} // namespace k7n::Home

namespace k7n::Rank {

struct RankUpSceneDataPack
{
    bool AutoProcess = false;
};

} // namespace k7n::Rank

namespace k7n::Tutorial {

/// What the profile on top calls when the player has chosen its character.
class ITutorialHomeScenePresenter
{
public:
    virtual ~ITutorialHomeScenePresenter() = default;
    virtual void OnSelectCharacter(CharacterId characterId) = 0;
};

} // namespace k7n::Tutorial
