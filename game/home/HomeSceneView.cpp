/*
 * Shows the home screen and passes taps on: the view drives stage, voices, buttons and marks, and
 * the presenter below joins it to the model. Taps leave the view through delegates such as OnOpen,
 * and what the model decides comes back through the methods bound in BindToModel. Two ways lead
 * into the normal display: CheckTutorial after the login news and RefreshAsync for a refresh, and
 * both may hand over to the model's chain of windows through OnShowHomePopUp. The current card,
 * the mode and the music flag live in the pack shared with the model.
 */
#include "game/home/HomeSceneView.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/MusicUtil.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/ui/SwipeCurtain.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "schema/messages/Cards.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(HomeSceneView, View, defaultCanvasFadeController, popUpContainer, stage, night, voices,
                   transitionMenu, userInfoBar, homeInfoBar, homeEventBannerContentLoop, swipeCurtain,
                   leftBtn, rightBtn, uiBtn, uiCurtain, homeSettingBtn, showHomeBannerBtn, newsBtn,
                   missionBtn, presentBoxBtn, beginnerMissionButton, globalMenuBtn, homeBannerNewmark,
                   newPresentMark, completeMissionMark, completeNewsMark, completeBeginnerMissionMark)
REGISTER_COMPONENT(HomeSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// The model reads the index under the same text when it fills the pack, so both constants must
// change together.
constexpr std::string_view CardIndexKey = "home_card_list_index";
// Cards in this list are shown without motion even if their rank would allow it.
constexpr std::string_view StillCardsKey = "home_card_no_anime_list";
// Here the key is only checked; the model writes and deletes the record behind it.
constexpr std::string_view FirstLoginKey = "first_login_home_popup_data";

} // namespace

// Setting up

void HomeSceneView::Initialize()
{
    voices->Init(&Pack());
    BindButtons();
    InitTransitionMenu();
    // Starts without banners; they arrive through SetHomeEventBanner when the model refreshes the
    // marks.
    homeEventBannerContentLoop->Init(
        {}, {Bind(this, [this](const Own<HomeEventBannerData>& data) { OnEventBtnClick(*data); })});
}

void HomeSceneView::BindWay(MainButton& button, HomeEntry entry)
{
    button.OnClick.Set(Bind(this, [this, entry] { OnOpen(entry); }));
}

void HomeSceneView::BindButtons()
{
    BindWay(*missionBtn, HomeEntry::MissionList);
    BindWay(*presentBoxBtn, HomeEntry::PresentBox);
    BindWay(*newsBtn, HomeEntry::News);
    BindWay(*showHomeBannerBtn, HomeEntry::HomeBanner);
    BindWay(*beginnerMissionButton, HomeEntry::BeginnerMission);
    BindWay(*homeSettingBtn, HomeEntry::HomeSetting);
    // Added to the way that BindWay has just set, so one tap both opens the settings and ends the
    // voice.
    homeSettingBtn->OnClick.Add(Bind(voices, &HomeVoices::Stop));
    BindWay(*globalMenuBtn, HomeEntry::GlobalMenu);
    globalMenuBtn->OnClick.Add(Bind(this, [this] {
        voices->Stop();
        // The banners stay off until ShowEventBanner turns them on again, which the presenter
        // offers to other screens.
        homeEventBannerContentLoop->GetNode().SetActive(false);
    }));

    // Clears the buttons and words away for a free look at the picture. SetShowUI puts up
    // uiCurtain in their stead, and a tap on it brings everything back.
    uiBtn->OnClick.Set(Bind(this, [this] {
        SetShowUI(false);
        voices->SetTextBoxVisible(false);
    }));
    uiCurtain->OnClick.Set(Bind(this, [this] {
        SetShowUI(true);
        voices->SetTextBoxVisible(true);
    }));

    leftBtn->OnClick.Set(Bind(this, &HomeSceneView::LeftBtnOnClick));
    rightBtn->OnClick.Set(Bind(this, &HomeSceneView::RightBtnOnClick));
    // Swipes use the same two handlers as the arrows, so both ways of turning follow the same
    // limits.
    swipeCurtain->Init(Bind(this, &HomeSceneView::RightBtnOnClick),
                       Bind(this, &HomeSceneView::LeftBtnOnClick));
    stage->CardButton()->OnClick.Set(Bind(this, [this] { voices->SetPlayVoice(0, true).Forget(); }));
    // The model hears of the tap before the voice starts. The place must match the index in
    // puppetCons.
    const auto bindModel = [this](MainButton* button, int place) {
        button->OnClick.Set(Bind(this, [this, place] {
            OnClickModel(place);
            voices->SetPlayVoice(place, true).Forget();
        }));
    };
    // Middle and left share place 0, because a lone character is kept in the first place by the
    // model.
    bindModel(stage->MidButton(), 0);
    bindModel(stage->LeftButton(), 0);
    bindModel(stage->RightButton(), 1);
}

void HomeSceneView::InitTransitionMenu()
{
    const auto way = [this](HomeEntry entry) { return Bind(this, [this, entry] { OnOpen(entry); }); };
    // The last argument but one of the menu's entries, spinLock, doesn't lead anywhere: it shows a
    // ribbon instead of opening a screen.
    transitionMenu->Init({.card = way(HomeEntry::CardList),
                          .gacha = way(HomeEntry::GachaHome),
                          .spin = way(HomeEntry::SpinSelect),
                          .story = way(HomeEntry::StorySelect),
                          .puzzle = way(HomeEntry::PuzzleTerminal),
                          .spinLock = Bind(this, &HomeSceneView::ShowSpinBlackRibbon)},
                         true);
}

void HomeSceneView::ShowSpinBlackRibbon()
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::SpinLock);
}

void HomeSceneView::InitHomeAfterAPI()
{
    using Type = HomeInfoBarContentType;
    homeInfoBar->Initialize({{.type = Type::Stamina, .isActionButton = true},
                             {.type = Type::Money},
                             {.type = Type::Crystal, .isActionButton = true}});
    userInfoBar->Initialize();
}

// Showing and hiding

void HomeSceneView::SetShow(bool value)
{
    defaultCanvasFadeController->GetNode().SetActive(value);
    // The curtain is taken down in either case. SetShowUI relies on that order and puts it up
    // again afterwards if the buttons are to be hidden.
    uiCurtain->GetNode().SetActive(false);
}

// The night is the opposite of the place: it is active as long as the place must not be seen.
void HomeSceneView::SetShowPlace(bool value)
{
    night->SetActive(!value);
}

// Unlike SetShow, hiding leaves the curtain up to catch the tap that ends it, and showing fades
// the canvas in.
void HomeSceneView::SetShowUI(bool value)
{
    SetShow(value);
    uiCurtain->GetNode().SetActive(!value);
    if (value)
        defaultCanvasFadeController->Show().Forget();
}

// Starts the music unless the pack's flag forbids it or the music helper says that it shouldn't
// play on this return.
void HomeSceneView::SetBgm()
{
    if (Pack().IsInitialPlayBgm && musicUtil->ShoudPlayBgmAtReturnSingleScene("HomeScene"))
        engine::WithoutResult(
            audio->PlayBGM({.cueSheetName = "local_bgm", .cueName = "home_bgm", .loop = true}))
            .Forget();
}

// Brings up the buttons after the arrivals and decides whether a tutorial comes before the
// remaining windows.
void HomeSceneView::CheckTutorial()
{
    SetBgm();
    // Set after SetBgm on purpose: a false flag silences that one call, and later ones may play
    // again.
    Pack().IsInitialPlayBgm = true;
    SetShowUI(true);
    OnRefreshHome();
    const TutorialProgress progress = tutorialUtil->GetTutorialProgressData();
    engine::Node* parent = &defaultCanvasFadeController->GetNode();
    // Until the second tutorial has ended the guide comes first. The windows follow it only if the
    // beginner mission part was already cleared when it started; otherwise they are left for a
    // later visit.
    if (!HasAll(progress, TutorialProgress::SecondTutorialEnd)) {
        stage->Greet();
        const bool isNearlyDone = HasAll(progress, TutorialProgress::BeginnerMissionTutorialClear);
        tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::Home, parent, popUpContainer,
                                        Bind(this, [this, isNearlyDone] {
                                            if (isNearlyDone)
                                                OnShowHomePopUp();
                                        }));
    } else if (tutorialUtil->ShouldPlaySpinTutorial()) {
        // No callback is given, so the windows don't follow here. The stored first login stays,
        // and RefreshAsync can still find it.
        tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::Home, parent, popUpContainer);
    } else {
        OnShowHomePopUp();
    }
}

// Brings the screen up to date without going through the login chain from its start.
Task<> HomeSceneView::RefreshAsync()
{
    tutorialUtil->PlayGuildTutorial(GuidedTutorialScene::Home, &defaultCanvasFadeController->GetNode());
    SetShow(true);
    SetBgm();
    // Only puppets stand in the light of the background, so cards don't need this.
    if (Pack().homeSettingTypeCode == HomeSettingTypeCode::Model)
        co_await stage->RefreshLight(Pack().backgroundId);
    // The windows from the first login are still owed and no tutorial is in the way. The rest is
    // skipped, since the chain ends by letting the character speak.
    if (Util::CheckPP(FirstLoginKey) && !tutorialUtil->ShouldPlayGuildTutorial())
        co_return OnShowHomePopUp();
    OnRefreshHome();
    // A false flag holds back the fade and the greeting for this one refresh. The exchange puts it
    // back to true, so the next refresh is a full one.
    if (!std::exchange(showDefaultCanvasAnimation, true))
        co_return;
    SetShowUI(true);
    transitionMenu->RefreshInfo();
    co_await SpeakAsync();
}

// The sheet is reset before the wait, so the voice can start as soon as home is the last loaded
// scene. After the time limit it speaks anyway.
Task<> HomeSceneView::SpeakAsync()
{
    co_await voices->ResetCueSheet();
    // The screen from which the player comes may still be on its way out.
    co_await engine::WaitUntil([] { return HistoryManager::GetLastLoadedSceneName() == "HomeScene"; },
                               engine::Within(1), DestroyToken());
    co_await voices->SetPlayVoice(0, false);
}

void HomeSceneView::ShowEventBanner()
{
    homeEventBannerContentLoop->GetNode().SetActive(true);
    OnRefreshHome();
}

void HomeSceneView::OpenEventAnnouncePopup(EventId eventId)
{
    eventUtil->OpenEventAnnouncePopup(eventId, popUpContainer);
}
void HomeSceneView::OpenEndEventAnnouncePopup(EventId eventId, Delegate<void()> refreshCallBack)
{
    eventUtil->OpenEndAnnouncePopup(eventId, popUpContainer, std::move(refreshCallBack));
}

// Numbers only switch marks on and off here. The banner and beginner mission buttons themselves
// disappear when there is nothing behind them.
void HomeSceneView::SetNotification(const HomeMarks& marks)
{
    newPresentMark->SetActive(marks.newPresentCount != 0);
    completeMissionMark->SetActive(marks.completeMissionCount != 0);
    completeNewsMark->SetActive(marks.unReadNewsCount != 0);
    completeBeginnerMissionMark->SetActive(marks.completeBeginnerMissionCount != 0);
    showHomeBannerBtn->GetNode().SetActive(marks.bannerCount > 0);
    homeBannerNewmark->SetActive(marks.isNewBanner);
    beginnerMissionButton->GetNode().SetActive(marks.canOpenBeginnerMission);
}

void HomeSceneView::SetHomeEventBanner(std::vector<Own<HomeEventBannerData>> banners)
{
    homeEventBannerContentLoop->SetBanners(std::move(banners));
}

// Who is at home

Task<> HomeSceneView::ShowModels()
{
    // With puppets this hides the arrows that may be left from the cards.
    ShowArrows();
    co_await stage->ShowModels(Pack().puppetCons, Pack().backgroundId);
}

void HomeSceneView::SpeakOfCostume(CharacterId character)
{
    voices->SpeakOfCostume(character).Forget();
}

void HomeSceneView::StandBack(bool value)
{
    voices->Stop(); // The words would stay where there was room for them before.
    stage->StandBack(value);
}

// Arrows make sense only with cards, and only if more than one of the places is filled.
void HomeSceneView::ShowArrows()
{
    const HomeSceneDataPack& pack = Pack();
    const bool canTurn = pack.homeSettingTypeCode == HomeSettingTypeCode::CharacterCard &&
                         std::ranges::count_if(pack.characterCardIdList, [](CharacterCardId id) {
                             return id != CharacterCardId{};
                         }) > 1;
    leftBtn->GetNode().SetActive(canTurn);
    rightBtn->GetNode().SetActive(canTurn);
}

// Shows the card at the pack's index. fromX is the side from which it slides in, and zero means
// that it is simply put there.
Task<> HomeSceneView::SetCharacterCardId(float fromX)
{
    HomeSceneDataPack& pack = Pack();
    const auto& cards = pack.characterCardIdList;
    // A negative index counts as 0. If the place is empty or past the end, the first filled one is
    // taken: with cards {0, 12, 0, 15} and index 2, card 12 at index 1 is shown. Without any card
    // nothing changes.
    auto index = static_cast<std::size_t>(std::max(pack.currentCardBgIndex, 0));
    if (index >= cards.size() || cards[index] == CharacterCardId{}) {
        const auto first =
            std::ranges::find_if(cards, [](CharacterCardId id) { return id != CharacterCardId{}; });
        if (first == cards.end())
            co_return;
        index = static_cast<std::size_t>(first - cards.begin());
    }
    // Written back corrected, so that GetCurrentCharacterCardId and the next start see the card
    // that is really shown.
    pack.currentCardBgIndex = static_cast<int>(index);
    Util::SaveInt(CardIndexKey, pack.currentCardBgIndex);
    ShowArrows();
    voices->Stop();

    // Copied before the wait below, as the list in the pack may be replaced meanwhile.
    const CharacterCardId card = cards[index];
    const auto still = Util::LoadList<CharacterCardId>(StillCardsKey);
    const auto info = userData->UserCharacterCardTable->FindById(card);
    // Moves only if the player owns the card, its revision rank is at least 3 and it isn't listed
    // as still.
    const bool isMoving =
        info && static_cast<int>(info->RevisionRank) >= 3 && std::ranges::count(still, card) == 0;
    {
        // Blocks touches while the card comes in. The inner block ends the hold before the voices
        // are loaded, so that the player needn't wait for them.
        const TouchBlock::Hold hold;
        co_await stage->ShowCard(card, isMoving, fromX);
    }
    // Only a turn loads the new card's voices here; otherwise SpeakAsync resets the sheet before
    // it speaks.
    if (fromX != 0)
        co_await voices->ResetCueSheet();
}

void HomeSceneView::TurnCard(int step)
{
    HomeSceneDataPack& pack = Pack();
    const auto count = static_cast<int>(std::ranges::count_if(
        pack.characterCardIdList, [](CharacterCardId id) { return id != CharacterCardId{}; }));
    if (count <= 1 || pack.homeSettingTypeCode != HomeSettingTypeCode::CharacterCard)
        return;
    // Goes round at both ends. Adding the count keeps the sum from going negative: with the first
    // three places filled, a step of -1 from 0 gives (0 - 1 + 3) % 3 = 2, and +1 from 2 gives 0.
    pack.currentCardBgIndex = (pack.currentCardBgIndex + step + count) % count;
    // The sign follows the step, so the next card and the previous one come in from opposite
    // sides.
    SetCharacterCardId(step > 0 ? 15.0F : -15.0F).Forget();
}

// The presenter

HomeScenePresenter::HomeScenePresenter(Container& scope) : Presenter(scope) {}

void HomeScenePresenter::SetShowDefaultCanvasAnimation()
{
    view->SetShowDefaultCanvasAnimation(false);
}
void HomeScenePresenter::ShowAnimation(bool value)
{
    view->SetShowUI(value);
}
void HomeScenePresenter::SpeakOfCostume(CharacterId character)
{
    view->SpeakOfCostume(character);
}
void HomeScenePresenter::StandBack(bool value)
{
    view->StandBack(value);
}
void HomeScenePresenter::SetLiveClip(bool value)
{
    view->SetCardLiveClipStatues(value);
}
// Takes the same way as the arrow, including its checks, so it does nothing when there is no other
// card.
void HomeScenePresenter::NextCard()
{
    view->RightBtnOnClick();
}
void HomeScenePresenter::BackCard()
{
    view->LeftBtnOnClick();
}
void HomeScenePresenter::ShowEventBanner()
{
    view->ShowEventBanner();
}
// Goes to the view rather than the model, because the tutorial check there decides whether the
// windows may follow.
void HomeScenePresenter::AfterGachaArrival()
{
    view->CheckTutorial();
}
CharacterCardId HomeScenePresenter::GetCurrentCharacterCardId()
{
    const HomeSceneDataPack& pack = model->Pack();
    // A negative index becomes a huge number in this cast and fails the range check, so it gives
    // the zero id like any other index outside the list.
    const auto index = static_cast<std::size_t>(pack.currentCardBgIndex);
    return index < pack.characterCardIdList.size() ? pack.characterCardIdList[index] : CharacterCardId{};
}

// Fills every delegate of the model. A delegate added there needs its line here, since the model
// calls them without asking whether they are bound.
void HomeScenePresenter::BindToModel()
{
    model->InitHomeAfterAPI = Bind(view, &HomeSceneView::InitHomeAfterAPI);
    model->OnShowCanvas = Bind(view, &HomeSceneView::SetShow);
    model->OnShowPlace = Bind(view, &HomeSceneView::SetShowPlace);
    model->OnPlayBgm = Bind(view, &HomeSceneView::SetBgm);
    model->OnUpdateCharacterCard = Bind(view, &HomeSceneView::UpdateCharacterCard);
    model->OnUpdateModel = Bind(view, &HomeSceneView::UpdateModel);
    model->OnSetNotification = Bind(view, &HomeSceneView::SetNotification);
    model->OnSetHomeEventBanner = Bind(view, &HomeSceneView::SetHomeEventBanner);
    model->OnSpeak = Bind(view, &HomeSceneView::Speak);
    model->OnCheckTutorial = Bind(view, &HomeSceneView::CheckTutorial);
    model->OnOpenEventAnnouncePopup = Bind(view, &HomeSceneView::OpenEventAnnouncePopup);
    model->OnOpenEndEventAnnouncePopup = Bind(view, &HomeSceneView::OpenEndEventAnnouncePopup);
}

void HomeScenePresenter::BindToView()
{
    view->OnOpen = Bind(model, &HomeSceneModel::Open);
    view->OnEventBtnClick = Bind(model, &HomeSceneModel::EventBtnClick);
    view->OnClickModel = Bind(model, &HomeSceneModel::OnClickModel);
    // The name speaks of a popup, but this enters the model's chain at the support points, which
    // then runs on to the tickets and the event's end.
    view->OnShowHomePopUp = Bind(model, &HomeSceneModel::OpenReceiveSupportPtScene);
    view->OnRefreshHome = Bind(model, &HomeSceneModel::RefreshHome);
}

} // namespace k7n::Home
