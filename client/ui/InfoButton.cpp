/*
 * Decides which help a button opens and binds it to the click. A header passes its scene name to
 * InfoButtonSetUp, which lets Resolve weigh that name against the button's own values; a button
 * that stands alone binds those values in Awake or through RefreshButtonCallBack. Both ways end in
 * SetTarget, whose listener hands section and page to SceneLoaderManager.
 */
#include "client/ui/InfoButton.h"

#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"

#include <algorithm>

namespace k7n {

REGISTER_COMPONENT(InfoButton, InfoButtonBase, infoBtn, selectType, helpViewScene)

namespace {

struct Screen
{
    std::string_view name;
    ViewType section;
    HelpViewScene page;
};
using enum HelpViewScene;
// Searched from the top by name alone, and before PagesBySection. A name belongs in one of the two
// tables only, and here just once, since a second row would not be reached.
constexpr Screen Screens[] = {
    {"MissionListScene", ViewType::Home, Mission},
    {"PresentBoxScene", ViewType::Home, PresentBox},
    {"CrystalShopHome", ViewType::Menu, Shop},
    {"PuzzleMapStageScene", ViewType::Pazzle, PuzzleStage},
    {"SupportCardSelectScene", ViewType::Pazzle, SupportCardSelect},
    {"TeamSelectScene", ViewType::Pazzle, TeamSelect},
    {"TeamSelectCostumeChangeScene", ViewType::Pazzle, TeamSelectCostumeChange},
    {"TeamSelectManagementScene", ViewType::Pazzle, TeamSelectManagement},
    {"CardListScene", ViewType::Staff, CardList},
    {"CardEnhanceScene", ViewType::Staff, CardEnhance},
    {"WaittingRoomScene", ViewType::Staff, WaitingRoom},
    {"StorySelectScene", ViewType::Story, StorySelect},
    {"MainStorySelectScene", ViewType::Story, MainStorySelect},
    {"EventStorySelectScene", ViewType::Story, EventStorySelect},
    {"StoryFavoriteSelectScene", ViewType::Story, FavoriteStorySelect},
    {"StoryCharacterSelectScene", ViewType::Story,
     None}, // Two lists in one screen: it names the page itself.
    {"SpinSelectScene", ViewType::Spin, SpinSelect},
    {"SpinCardSelectorScene", ViewType::Spin, SpinCardSelect},
    {"SpinAlbumTerminalScene", ViewType::Spin, SpinAlbumTerminal},
    {"SpinAlbumScene", ViewType::Spin, SpinAlbum},
    {"SpinAlbumKeepScene", ViewType::Spin, SpinAlbumKeep},
    {"ProfileScene", ViewType::Menu, Profile},
    {"FriendScene", ViewType::Menu, Friend},
    {"ExchangeShopHomeScene", ViewType::Menu, ExchangeShopHome},
    {"ItemListScene", ViewType::Menu, ItemList},
    {"StaffDataScene", ViewType::Menu, StaffData},
    {"StaffDataGalleryScene", ViewType::Menu, StaffDataProfile},
    {"StaffDataCostumeScene", ViewType::Menu, StaffDataCostume},
    {"StaffDataVoiceScene", ViewType::Menu, StaffDataVoice},
};

/// Screens that serve several sections: each has another page there.
constexpr Screen PagesBySection[] = {
    {"CardSelectorScene", ViewType::Menu, GmSupportCardSelect},
    {"CardSelectorScene", ViewType::Pazzle, CardSelect},
    {"CharacterCardSettingScene", ViewType::Menu, FavoriteCardSelect},
    {"CharacterCardSettingScene", ViewType::Home, HomeSettingSelectCard},
};

} // namespace

// The first match wins: a fixed screen, a shared screen, a rule for the section, then the button's
// values unchanged. "MissionListScene" gives Home and Mission whatever `own` holds, while
// "StoryCharacterSelectScene" gives Story with the page of `own`.
InfoButton::Target InfoButton::Resolve(std::string_view sceneName, Target own)
{
    if (const auto* screen = std::ranges::find(Screens, sceneName, &Screen::name);
        screen != std::end(Screens))
        return {screen->section, screen->page == None ? own.page : screen->page};

    bool isShared = false;
    for (const Screen& screen : PagesBySection) {
        isShared |= screen.name == sceneName;
        if (screen.name == sceneName && screen.section == own.section)
            return {own.section, screen.page};
    }
    // "CardSelectorScene" in Pazzle has found CardSelect above. In Gacha it has no row and keeps
    // its own page, because this return comes before the Gacha rule below.
    if (isShared)
        return own;
    if (own.section == ViewType::Gacha)
        return {ViewType::Gacha, GachaPtConfirm};
    if (own.section == ViewType::Home_Other)
        return {ViewType::Home, HomeSetting};
    return own;
}

void InfoButton::Awake()
{
    // A header sets its button up itself. It may have woken first.
    if (selectType != ViewType::None && infoBtn->OnClick.IsEmpty())
        RefreshButtonCallBack();
}

void InfoButton::UpdateButtonType(ViewType viewType, k7n::HelpViewScene page)
{
    if (viewType != ViewType::None)
        selectType = viewType;
    if (page != None)
        helpViewScene = page;
}

void InfoButton::InfoButtonSetUp(std::string_view sceneName)
{
    // The result goes to the listener and isn't stored in the fields, so a later
    // RefreshButtonCallBack opens the plain values again.
    const Target target = Resolve(sceneName, {selectType, helpViewScene});
    GetNode().SetActive(target.section != ViewType::None);
    SetTarget(target);
}

void InfoButton::RefreshButtonCallBack()
{
    SetTarget({selectType, helpViewScene});
}

void InfoButton::SetTarget(Target target)
{
    // `target` is copied into the listener: changing the fields later doesn't touch the click
    // until it is set anew.
    infoBtn->OnClick.Set(
        Bind(this, [target] { SceneLoaderManager::Instance->OpenInfoScene(target.section, target.page); }));
}

} // namespace k7n
