/*
 * Lets the player choose the cards, models and background of the home screen and shows each choice
 * there before it is saved. The model edits a data pack and a draft that are kept while a chooser
 * is open, so coming back finds the unsaved choices. The view draws from that pack and writes the
 * order of its slots back to it, so the pack has to change before anything is drawn from it.
 * Close() starts the save, and the screen is left only when the home screen reports success or is
 * gone.
 */
#include "game/home/HomeSettingScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Missions.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "game/home/HomeScene.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Home.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(HomeSettingSceneView, View, popUpContainer, defaultCanvasFadeController, closeBtn,
                   cardToggle, modelToggle, cardTab, modelTab, videoClipArea, videoClipBtn, leftBtn, rightBtn,
                   swipeCurtain, cardIconBtns, modelIconBtns, bgContent)
REGISTER_COMPONENT(HomeSettingSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// The index stored here counts in the order of FilledFirst, not in the order of the slots with
// their gaps.
constexpr std::string_view CardIndexKey = "home_card_list_index";
// Holds the exceptions only: a card that isn't in this list counts as moving.
constexpr std::string_view StillCardsKey = "home_card_no_anime_list";

// An id with its default value stands for an empty place throughout this screen.
bool IsFilled(CharacterCardId card)
{
    return card != CharacterCardId{};
}

bool IsStill(CharacterCardId card)
{
    return std::ranges::count(Util::LoadList<CharacterCardId>(StillCardsKey), card) > 0;
}
void SetStill(CharacterCardId card, bool value)
{
    auto cards = Util::LoadList<CharacterCardId>(StillCardsKey);
    // Erasing first keeps a card in the list at most once, even when it is set to still twice in a
    // row.
    std::erase(cards, card);
    if (value)
        cards.push_back(card);
    Util::SaveList(StillCardsKey, cards);
}

} // namespace

// The partition has to be stable, or the player's order would be lost: {0, 7, 0, 9} becomes {7, 9,
// 0, 0}. It works on its own copy, so the pack keeps the gaps where the slots have them.
std::vector<CharacterCardId> FilledFirst(std::vector<CharacterCardId> cards)
{
    std::ranges::stable_partition(cards, IsFilled);
    return cards;
}

// The model

void HomeSettingSceneModel::Initialize()
{
    // The missions stay hidden until Leave() has left the screen and shows them again.
    ShowMissions(false);
    if (auto* home = HomeScreen())
        home->ShowAnimation(false);
    // What was saved since, on another screen of this kind, wins.
    HomeSettingDraft::Costumes costumes = SavedCostumes();
    // The text serves as a fingerprint of what is saved. If it equals the one in the draft,
    // nothing was saved in the meantime and the unsaved choices go on; if not, they are replaced
    // by the saved ones. It must be built before the costumes are moved into the draft.
    std::string saved = Util::Serialize(*userData->HomeSettingInfo) + Util::Serialize(costumes);
    if (Draft().saved == saved)
        return;
    Draft().costumes = std::move(costumes);
    Draft().saved = std::move(saved);
    ReadSetting();
}

// A character without a costume for the home location gets no entry, and CostumeOf then answers
// with the default id.
HomeSettingDraft::Costumes HomeSettingSceneModel::SavedCostumes() const
{
    HomeSettingDraft::Costumes costumes;
    for (const auto& info : userData->UserCharacterTable->GetAllData()) {
        if (const auto* costume = info->CostumeModelSettings.Find(CostumeModelSettingLocationCode::Home))
            costumes[info->CharacterId] = *costume;
    }
    return costumes;
}

void HomeSettingSceneModel::ReadSetting()
{
    const HomeSettingInfo& setting = *userData->HomeSettingInfo;
    HomeSettingSceneDataPack& pack = Pack();
    // Empty places are kept as default ids, so the list has an entry for each of the four. Show()
    // reads it by slot number and relies on that length.
    pack.characterCardList = {setting.CharacterCardId1, setting.CharacterCardId2, setting.CharacterCardId3,
                              setting.CharacterCardId4};
    // Left comes first, and the model slots are filled in the same order.
    pack.characterList = {setting.LeftCharacterId, setting.RightCharacterId};
    pack.backgroundId = setting.BackgroundId;
}

void HomeSettingSceneModel::AfterBind()
{
    // This has to come before OnShow, because the view asks the home screen for its current card
    // while it draws.
    if (sceneDataPack->hasComeBack)
        ShowAtHome();
    OnShow();
    Model::AfterBind();
}

/// The home screen was made anew, too, and knows only what is saved. It saves both kinds later.
void HomeSettingSceneModel::ShowAtHome()
{
    auto* home = HomeScreen();
    if (!home)
        return;
    home->SetCharacterCard(FilledFirst(Pack().characterCardList));
    home->SetModel(Models(), Pack().backgroundId);
}

// Pairs each character with the costume of the draft, so costumes chosen but not yet saved are
// included.
IHomeScenePresenter::Models HomeSettingSceneModel::Models()
{
    IHomeScenePresenter::Models models;
    for (const CharacterId character : Pack().characterList)
        models.emplace_back(character, CostumeOf(character));
    return models;
}

bool HomeSettingSceneModel::CanMove(CharacterCardId card) const
{
    // An empty place is never looked up, and a card missing from the user's table can't move. A
    // card of rank 2 gives false, one of rank 3 gives true.
    const auto info = IsFilled(card) ? userData->UserCharacterCardTable->FindById(card) : nullptr;
    return info && static_cast<int>(info->RevisionRank) >= 3;
}

CostumeModelId HomeSettingSceneModel::CostumeOf(CharacterId character) const
{
    const CostumeModelId* costume = Draft().costumes.Find(character);
    return costume ? *costume : CostumeModelId{};
}

void HomeSettingSceneModel::OpenHomeSettingCardScene(CharacterCardId card)
{
    // The chooser gets the list with its gaps. Which place is meant isn't passed on: the view has
    // put it into cardPlace before this call.
    sceneLoaderManager->OpenCharacterCardSettingScene(CharacterCardSettingSceneDataPack{
        .openType = OpenType::HomeSetting, .CharacterCardId = card, .cardIdList = Pack().characterCardList});
}

void HomeSettingSceneModel::OpenHomeSettingModelScene(int toggleIndex)
{
    sceneLoaderManager->OpenCharacterModelSettingScene(CharacterModelSettingSceneDataPack{
        .startToggleIndex = toggleIndex, .modelDic = Models(), .backgroundId = Pack().backgroundId});
}

void HomeSettingSceneModel::SetCharaModel(const IHomeScenePresenter::Models& models, BackgroundId background)
{
    HomeSettingSceneDataPack& pack = Pack();
    // The list is built anew in the order of the models, as the position in it decides the slot.
    pack.characterList.clear();
    for (const auto& [character, costume] : models) {
        pack.characterList.push_back(character);
        // A default costume doesn't overwrite what the draft already holds for the character.
        // Costumes of characters no longer shown stay in the draft as well.
        if (costume != CostumeModelId{})
            Draft().costumes[character] = costume;
    }
    pack.backgroundId = background;
    if (auto* home = HomeScreen())
        home->SetModel(models, background);
}

void HomeSettingSceneModel::SwapCharacters()
{
    // Only the pack and the home screen are turned round here; the view swaps its own slots after
    // this call.
    std::ranges::reverse(Pack().characterList);
    if (auto* home = HomeScreen())
        home->ReverseCharaModel();
}

/// When the server doesn't take it, the screen stays: the player can try again.
Task<> HomeSettingSceneModel::Save()
{
    // Closing again while the server's answer is awaited ends here, so one save is under way at a
    // time.
    const engine::Once turn(isSaving);
    if (!turn)
        co_return;
    auto* home = HomeScreen();
    // Without a home screen there is nothing to save through, and the screen may be left as if the
    // save had worked.
    const bool isSaved = !home || co_await home->HomeSettingAPI();
    if (!isSaved)
        co_return;
    // Read after the wait, so the missions are judged by the setting in the user data and not by
    // the draft.
    const HomeSettingInfo& setting = *userData->HomeSettingInfo;
    const CharacterCardId cards[] = {setting.CharacterCardId1, setting.CharacterCardId2,
                                     setting.CharacterCardId3, setting.CharacterCardId4};
    const bool isModel = setting.HomeSettingTypeCode == HomeSettingTypeCode::Model;
    // Each branch below uses this once, either directly or as the callback of the mission call, so
    // leaving waits for that call when there is one.
    const Delegate<void()> leave = Bind(this, [this] { Leave().Forget(); });
    // Both sides must be filled. With a single model neither condition holds, and the screen is
    // left without a mission call.
    if (isModel && setting.LeftCharacterId != CharacterId{} && setting.RightCharacterId != CharacterId{})
        missionUtil->MissionCompleteAPI({{MissionType::FirstHomeModelSetTwoCharacters}}, leave);
    else if (!isModel && std::ranges::any_of(
                             cards, [&](CharacterCardId card) { return CanMove(card) && !IsStill(card); }))
        missionUtil->MissionCompleteAPI({{MissionType::FirstHomeLiveClipSet}}, leave);
    else
        leave();
}

Task<> HomeSettingSceneModel::Leave()
{
    // Leaving can take down the screen this model belongs to, and its members are still needed
    // after the wait. Holding it here keeps it alive until the end.
    const Own<HomeSettingSceneModel> keep(this);
    if (!co_await LeaveScreen())
        co_return;
    // Shown before the refresh, so that the mission list is already visible when the front screen
    // is refreshed. If leaving fails, neither happens.
    ShowMissions(true);
    HistoryManager::RefreshFrontScreen();
}

/// A mission list that led here would stand before the home screen.
void HomeSettingSceneModel::ShowMissions(bool value)
{
    if (auto* missions = sceneLoader->FindScreen<IMissionListScenePresenter>())
        missions->ShowCanvas(value);
}

// The view

void HomeSettingSceneView::Initialize()
{
    closeBtn->OnClick.Set(Bind(this, [this] { model->Close(); }));
    // Only the toggle that goes on sets the mode; the other one going off is ignored.
    cardToggle->Onclick = Bind(this, [this](bool isOn) {
        if (isOn)
            SetMode(HomeSettingTypeCode::CharacterCard);
    });
    modelToggle->Onclick = Bind(this, [this](bool isOn) {
        if (isOn)
            SetMode(HomeSettingTypeCode::Model);
    });
    videoClipBtn->Onclick = Bind(this, &HomeSettingSceneView::SwitchLiveClip);
    leftBtn->OnClick.Set(Bind(this, [this] { Turn(false); }));
    rightBtn->OnClick.Set(Bind(this, [this] { Turn(true); }));
    swipeCurtain->Init(Bind(this, [this] { Turn(true); }), Bind(this, [this] { Turn(false); }));
    // The model slots open the same screen with their own index, the background with 2.
    bgContent->InitClick(Bind(this, [this](BackgroundData&) { model->OpenHomeSettingModelScene(2); }));
    bgContent->SetFrame(false);

    // The row is captured by reference, so it has to be a member that lives as long as its slots,
    // not a temporary list.
    const auto setUpRow = [this](auto& row, Delegate<void()> end) {
        for (std::size_t i = 0; i < row.size(); ++i) {
            row[i]->Init(static_cast<int>(i), static_cast<int>(row.size()));
            row[i]->OnSwipe = Bind(this, [&row](int index, int diff) {
                // The dragged slot is told as well, but AdjustIcon leaves it alone while it is
                // held.
                for (const auto& slot : row)
                    slot->AdjustIcon(index, diff);
            });
            row[i]->EndSwipe = end;
        }
    };
    setUpRow(cardIconBtns, Bind(this, &HomeSettingSceneView::CardsHaveMoved));
    // Keeps the vector, the pack and the places in one order. With A and B, dragging A to the
    // right gives A index 1; the pack becomes {B, A} and so does the vector, whose front is at 0
    // again. If the front slot is still at 0, the drag has changed nothing.
    setUpRow(modelIconBtns, Bind(this, [this] {
                 if (modelIconBtns.front()->characterId != model->Pack().characterList.front() ||
                     modelIconBtns.front()->Index() == 0)
                     return;
                 model->SwapCharacters();
                 std::swap(modelIconBtns[0], modelIconBtns[1]);
             }));
    for (const auto& slot : cardIconBtns)
        slot->InitClick(Bind(this, [this, slot] {
            // The index is read at the click, not when the handler is made, since drags change it.
            // SetSelectCard needs it when the choice comes back.
            model->Draft().cardPlace = static_cast<std::size_t>(slot->Index());
            model->OpenHomeSettingCardScene(slot->characterCardId);
        }));
    for (const auto& slot : modelIconBtns)
        slot->InitClick(Bind(this, [this, slot] { model->OpenHomeSettingModelScene(slot->Index()); }));
}

void HomeSettingSceneView::AfterBind()
{
    ShowParts();
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::HomeSetting, popUpContainer);
}

// Runs as the model's OnShow. The slots take the cards by their number in the vector, which
// matches the places as long as they stand where Init put them.
void HomeSettingSceneView::Show()
{
    const HomeSettingSceneDataPack& pack = model->Pack();
    const bool isModel = pack.homeSettingTypeCode == HomeSettingTypeCode::Model;
    cardToggle->SetIsOn(!isModel);
    modelToggle->SetIsOn(isModel);
    for (std::size_t i = 0; i < cardIconBtns.size(); ++i)
        cardIconBtns[i]->SetCard(pack.characterCardList[i]);
    SetHomeModelData();
    SetMode(pack.homeSettingTypeCode);
}

void HomeSettingSceneView::SetHomeModelData()
{
    const HomeSettingSceneDataPack& pack = model->Pack();
    for (std::size_t i = 0; i < modelIconBtns.size() && i < pack.characterList.size(); ++i)
        modelIconBtns[i]->SetCharacter(pack.characterList[i]);
    bgContent->ShowData(pack.backgroundId);
}

void HomeSettingSceneView::SetMode(HomeSettingTypeCode mode)
{
    // Stored first, because ShowPanel and CheckLiveClip read the mode from the pack.
    model->Pack().homeSettingTypeCode = mode;
    if (auto* home = model->HomeScreen()) {
        if (mode == HomeSettingTypeCode::Model)
            home->SetModel({}, {});
        else if (std::ranges::any_of(model->Pack().characterCardList, IsFilled))
            home->SetCharacterCard({});
    }
    ShowPanel();
}

void HomeSettingSceneView::ShowPanel()
{
    const HomeSettingSceneDataPack& pack = model->Pack();
    const bool isModel = pack.homeSettingTypeCode == HomeSettingTypeCode::Model;
    cardTab->SetActive(!isModel);
    modelTab->SetActive(isModel);
    // Gaps don't count: {7, 0, 0, 0} has nothing to turn to, {7, 0, 9, 0} has.
    const bool canTurn = !isModel && std::ranges::count_if(pack.characterCardList, IsFilled) > 1;
    leftBtn->GetNode().SetActive(canTurn);
    rightBtn->GetNode().SetActive(canTurn);
    CheckLiveClip();
}

// Cards

void HomeSettingSceneView::CheckLiveClip()
{
    HomeSettingSceneDataPack& pack = model->Pack();
    // The home screen knows which card is in front. When it is gone, the last known card stays.
    if (auto* home = model->HomeScreen())
        pack.currentCardId = home->GetCurrentCharacterCardId();
    videoClipArea->SetActive(pack.homeSettingTypeCode == HomeSettingTypeCode::CharacterCard &&
                             model->CanMove(pack.currentCardId));
    // The list names the still cards while the toggle means moving, hence the negation here and in
    // SwitchLiveClip.
    videoClipBtn->SetIsOn(!IsStill(pack.currentCardId));
}

void HomeSettingSceneView::SwitchLiveClip(bool isOn)
{
    SetStill(model->Pack().currentCardId, !isOn);
    if (auto* home = model->HomeScreen())
        home->SetLiveClip(isOn);
}

void HomeSettingSceneView::Turn(bool isForward)
{
    if (auto* home = model->HomeScreen())
        isForward ? home->NextCard() : home->BackCard();
    // Comes after the turn, as the toggle has to describe the card that is in front now.
    CheckLiveClip();
}

std::vector<CharacterCardPreSettingContent*> HomeSettingSceneView::CardsInOrder() const
{
    std::vector<CharacterCardPreSettingContent*> slots;
    for (const auto& slot : cardIconBtns)
        slots.push_back(slot);
    // A drag changes the index of a card slot but not its position in the vector, unlike in the
    // model row. Code that means places must therefore go through this list.
    std::ranges::sort(slots, {}, [](const auto* slot) { return slot->Index(); });
    return slots;
}

void HomeSettingSceneView::CardsHaveMoved()
{
    // The card in front stays the same, but its index may have changed with the order and is
    // worked out anew.
    RefreshCardList(model->Pack().currentCardId);
}

void HomeSettingSceneView::SetSelectCard(CharacterCardId card)
{
    const auto slots = CardsInOrder();
    const auto filled =
        std::ranges::count_if(slots, [](const auto* slot) { return IsFilled(slot->characterCardId); });
    if (!IsFilled(card) && filled <= 1)
        return; // Somebody has to be at home.
    auto* chosen = slots[model->Draft().cardPlace];
    // Remembered before any slot changes, as the old card may have to move to another place.
    const CharacterCardId before = chosen->characterCardId;
    // A card that is taken away loses its still mark, so it counts as moving when it is chosen
    // again.
    if (!IsFilled(card))
        SetStill(before, false);
    // A card already in another place trades places instead of appearing twice: with {7, 9, 0, 0}
    // and place 0, choosing 9 gives {9, 7, 0, 0}. Choosing the card that is already there changes
    // nothing.
    for (auto* slot : slots) {
        if (IsFilled(card) && slot != chosen && slot->characterCardId == card)
            slot->SetCard(before);
    }
    chosen->SetCard(card);
    // Finds a slot in both cases: either a card was just put in, or at least two were filled and
    // one was emptied.
    const auto first =
        std::ranges::find_if(slots, [](const auto* slot) { return IsFilled(slot->characterCardId); });
    RefreshCardList(IsFilled(card) ? card : (*first)->characterCardId);
}

// Takes the order from the slots and makes the pack, the stored index and the home screen follow
// it. With {0, 7, 0, 9} and 9 shown, the home screen gets {7, 9, 0, 0} and the index is 1.
void HomeSettingSceneView::RefreshCardList(CharacterCardId shown)
{
    HomeSettingSceneDataPack& pack = model->Pack();
    pack.characterCardList.clear();
    for (const auto* slot : CardsInOrder())
        pack.characterCardList.push_back(slot->characterCardId);
    const std::vector<CharacterCardId> cards = FilledFirst(pack.characterCardList);
    const auto place = std::ranges::find(cards, shown);
    // Stored before the cards are handed over, so that during that call the index already fits the
    // new list. A card that isn't found gives 0.
    Util::SaveInt(CardIndexKey, place == cards.end() ? 0 : static_cast<int>(place - cards.begin()));
    if (auto* home = model->HomeScreen())
        home->SetCharacterCard(cards);
    ShowPanel();
}

void HomeSettingScenePresenter::SetModel(const IHomeScenePresenter::Models& models, BackgroundId background)
{
    // The model goes first, since the view draws from the pack that it fills.
    model->SetCharaModel(models, background);
    view->SetHomeModelData();
}

void HomeSettingScenePresenter::SpeakOfCostume(CharacterId character)
{
    // The lookup gives only the interface, and this call belongs to the concrete presenter.
    // Without a home screen the cast gives null and nothing happens.
    if (auto* home = dynamic_cast<HomeScenePresenter*>(model->HomeScreen()))
        home->SpeakOfCostume(character);
}

void HomeSettingScenePresenter::StandBack(bool value)
{
    // Only hiding is done here. The parts come back through the view's Refresh, not through a call
    // with false.
    if (value)
        view->HideParts();
    if (auto* home = dynamic_cast<HomeScenePresenter*>(model->HomeScreen()))
        home->StandBack(value);
}

} // namespace k7n::Home
