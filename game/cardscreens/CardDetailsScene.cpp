/*
 * Runs the screen of a single card: its numbers, favourite mark, voices, costume and moving
 * picture. The model takes the card from the scene's data pack and hands it to the view, which
 * fills its panels and starts the illustration; the screen fades in once that has loaded. What the
 * player does to the heart and the moving picture stays in the view at first. It is saved on the
 * way out, before the next screen is opened.
 */
#include "game/cardscreens/CardDetailsScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/HistoryManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/CardResources.h"
#include "client/media/AudioManager.h"
#include "client/net/Api.h"
#include "client/net/Endpoints.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/illust/CardIllustAnimation.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Voices.h"
#include "schema/messages/Cards.h"

namespace k7n::CardScreens {

REGISTER_COMPONENT(CardDetailsFavoriteToggle, engine::Component, toggle, heart, favoriteEffect)
REGISTER_COMPONENT(CardDetailsSceneView, View, canvasFade, popUpContainer, cardIllustAnimation, headline,
                   status, panel, supportLabelObj, favToggle, backBtn, lvUpBtn, enhanceableNewBadge,
                   fullScreenBtn, voiceBtn, voicePlayingIcon, playBtn, liveClipPlayingIcon, playLockBtn,
                   OpenCostumeSceneBtn, costumeLockBtn)
REGISTER_COMPONENT(CardDetailsSceneLifeTimeScope, MVPLifetimeScope)

// The heart.

void CardDetailsFavoriteToggle::Start()
{
    // Passes the tap on last, after the heart has shown its own effect. The bounce belongs to
    // filling it; emptying it just hides the effect.
    toggle->Onclick = {this, [this](bool isOn) {
                           favoriteEffect->SetActive(isOn);
                           if (isOn)
                               OnAnimation();
                           Onclick(isOn);
                       }};
}

void CardDetailsFavoriteToggle::SetIsOn(bool value)
{
    toggle->SetIsOn(value);
    // Hidden even for a filled heart, because the effect belongs to a tap and not to the state
    // that a card comes with.
    favoriteEffect->SetActive(false);
}

void CardDetailsFavoriteToggle::OnAnimation()
{
    // A quick second tap would otherwise leave two animations pulling at the same scale. The heart
    // then starts at 0.3 and, with OutBack, swings a little past 1 before it settles.
    engine::Tweens::Kill(&heart->GetNode());
    heart->GetNode().SetScale(0.3F);
    engine::Tweens::Scale(&heart->GetNode(), 1, 0.35F).SetEase(engine::Ease::OutBack);
}

// The model.

Task<> CardDetailsSceneModel::LoadSceneResource()
{
    // Nobody waits for a film that won't run; the player's tap fetches it.
    const CardNumbers card = NumbersOf(*Pack().CardData, *userData);
    // The film is loaded ahead when the player owns the card, its rank is at least Three and the
    // picture was left moving. In every other case the returned task is empty.
    const bool isMoving =
        card.isOwn && card.revisionRank >= RevisionRank::Three && cardUtil->GetLiveClipIsPlayed(card.id);
    return isMoving ? cardResources->LoadLiveClip(card.id) : Task<>();
}

void CardDetailsSceneModel::AfterBind()
{
    // Must come before Appear, which waits for the illustration that this call starts to load.
    SetCardData(Pack().CardData);
    Begin(Appear());
}

Task<> CardDetailsSceneModel::Appear()
{
    co_await WaitCardIllustAnimationPlay();
    // Held back until the screen has faded in.
    Model::AfterBind();
}

bool CardDetailsSceneModel::TakePlayOpenSE()
{
    // The flag is cleared in the pack itself, so a later visit with the same pack gets false and
    // stays silent.
    return std::exchange(Pack().IsPlayOpenSE, false);
}

void CardDetailsSceneModel::OpenCardFullScreenScene()
{
    sceneLoaderManager->OpenCardFullScreenScene(Pack().CardData);
}

void CardDetailsSceneModel::OpenCardEnhanceScene()
{
    sceneLoaderManager->OpenCardEnhanceScene(Pack().CardData->CharacterCardId, OpenTabType::Status, true);
}

void CardDetailsSceneModel::OpenCardDetailsCostumeScene()
{
    sceneLoaderManager->OpenCardDetailsCostumeScene(Pack().CardData->CharacterCardId);
}

void CardDetailsSceneModel::SwitchFavorite()
{
    // The call carries the card's id and no wanted state. It must therefore go out once for each
    // real change, which SaveFavorite in the view sees to.
    const auto call = engine::New<CardFavoriteAPI>(
        CardFavoriteInParam{.CharacterCardIds = {Pack().CardData->CharacterCardId}});
    // The call only switches: nobody may see the old heart, and switch it back, before the answer is here.
    apiManager->Post(Own<ApiCall>(call), Bind(ScreenBelow(), &IPresenter::Refresh)).Forget();
}

Task<> CardDetailsSceneModel::ReturnScene()
{
    co_await LeaveScreen(HistoryManager::RefreshFrontScreen);
}

// The view.

void CardDetailsSceneView::Initialize()
{
    // Everything stays hidden until WaitCardIllustAnimationPlay fades it in.
    canvasFade->AllHide();
    cardIllustAnimation->Init(true, true);
    // Saves both choices first, since the action may take the view away. The delegate is passed as
    // a pointer to member and read at the tap, so it may still be unset while this runs.
    const auto leave = [this](MainButton* button, Delegate<void()> CardDetailsSceneView::*action) {
        button->OnClick.Set(Bind(this, [this, action] {
            SaveFavorite();
            SaveLiveClip();
            (this->*action)();
        }));
    };
    leave(backBtn, &CardDetailsSceneView::ReturnSceneAction);
    leave(lvUpBtn, &CardDetailsSceneView::OpenCardEnhanceWinAction);
    fullScreenBtn->OnClick.Set(Bind(this, [this] {
        SaveLiveClip(); // The picture goes on moving there, or doesn't.
        OpenCardFullScreenAction();
    }));
    OpenCostumeSceneBtn->OnClick.Set(Bind(this, [this] { OpenCostumeWinAction(); }));
    playBtn->OnClick.Set(Bind(this, &CardDetailsSceneView::PlayBtn_OnClick));
    voiceBtn->OnClick.Set(Bind(this, [this] { VoiceBtn_OnClick().Forget(); }));
    // The number is the rank named in the ribbon: 1 for the costume, 3 for the moving picture.
    costumeLockBtn->OnClick.Set(Bind(this, [this] { ShowLockRibbon(1); }));
    playLockBtn->OnClick.Set(Bind(this, [this] { ShowLockRibbon(3); }));
}

// The order matters: numbers is filled first because the favourite mark, the tools and the voices
// read it, and ShowTools must set isPlaying before the illustration is told whether to move.
void CardDetailsSceneView::OpenCard(Own<CardData> data)
{
    cardData = std::move(data);
    const CharacterCardId id = cardData->CharacterCardId;
    numbers = NumbersOf(*cardData, *userData);
    headline->Show(id);
    status->Show(numbers, cardUtil->GetCardRevisionMaxRank(id, numbers.limitBreakCount));
    ShowFavorite();
    ShowTools(*cardData);
    cardIllustAnimation->SetCharacterCard(*cardData, CardIllustType::CardDetails, isPlaying);

    voiceCueSheetName = Util::GetCardVoiceCueSheetName(id);
    // Emptied so that a second card doesn't keep the voices of the first. The list points at rows
    // of the master table and owns none of them.
    mstHomeVoiceList.clear();
    for (const MstHomeVoice& voice : table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(
             HomeVoiceTypeCode::Card, static_cast<HomeVoiceTargetId>(id)))
        mstHomeVoiceList.push_back(&voice);
    voiceBtn->GetNode().SetActive(numbers.isOwn && !mstHomeVoiceList.empty());
    if (!mstHomeVoiceList.empty())
        audio->AddCueSheet({voiceCueSheetName, voiceCueSheetName + ".acb", {}}).Forget();
}

// A card that isn't the player's own, or has no entry in the user's table, hides the heart and
// counts as no favourite.
void CardDetailsSceneView::ShowFavorite()
{
    const auto own = numbers.isOwn ? userData->UserCharacterCardTable->FindById(numbers.id) : nullptr;
    favToggle->GetNode().SetActive(own != nullptr);
    // Both start equal, so leaving without a tap on the heart sends nothing.
    actualFavorite = isFavorite = own && own->IsFavorite;
    favToggle->SetIsOn(isFavorite);
    // A tap is just remembered here; SaveFavorite compares and sends it.
    favToggle->Onclick = {this, [this](bool isOn) { isFavorite = isOn; }};
}

// The concrete type of the data decides along with ownership. Event cards get no tools at all, and
// enhance cards lose the button for levelling up.
void CardDetailsSceneView::ShowTools(const CardData& data)
{
    const bool isSupport = dynamic_cast<const SupportCardData*>(&data) != nullptr;
    const bool isOffered = dynamic_cast<const EventCardData*>(&data) != nullptr;
    const bool hasTools = numbers.isOwn && !isOffered;
    const bool canEnhance = hasTools && !dynamic_cast<const EnhanceCardData*>(&data);
    supportLabelObj->SetActive(isSupport);
    lvUpBtn->GetNode().SetActive(canEnhance);
    enhanceableNewBadge->SetActive(canEnhance && cardUtil->IsCardEnhanceable(numbers.id));
    constexpr float heightWithButton = 736;
    constexpr float wholeHeight = 836;
    // The panel gives up 100 of its 836 to make room for the button.
    panel->SetHeight(canEnhance ? heightWithButton : wholeHeight);

    const bool isPlayable = numbers.revisionRank >= RevisionRank::Three;
    // Asks for the highest rank at limit break Four, that is, what the card could still reach. A
    // card now at Two that can reach Three shows the lock; one that can never reach Three shows
    // neither play button nor lock.
    const bool canEverPlay =
        cardUtil->GetCardRevisionMaxRank(numbers.id, LimitBreakCount::Four) >= RevisionRank::Three;
    canChooseLiveClip = hasTools && isPlayable;
    // A support card of sufficient rank moves without asking, while for the player's own card the
    // stored choice decides.
    isPlaying = isPlayable && (isSupport || (canChooseLiveClip && cardUtil->GetLiveClipIsPlayed(numbers.id)));
    playBtn->GetNode().SetActive(canChooseLiveClip);
    playLockBtn->GetNode().SetActive(hasTools && canEverPlay && !isPlayable);
    liveClipPlayingIcon->SetActive(isPlaying);

    const bool hasCostume = costumeUtil->UserHasCostumeModel(numbers.id);
    OpenCostumeSceneBtn->GetNode().SetActive(hasTools && hasCostume);
    costumeLockBtn->GetNode().SetActive(hasTools && !hasCostume);
}

// The sound waits for the illustration too, so that it is heard as the picture appears and not
// over an empty screen.
Task<> CardDetailsSceneView::WaitCardIllustAnimationPlay()
{
    co_await cardIllustAnimation->WaitLoadIllust();
    if (TakePlayOpenSE())
        PlaySE(CommonSE::Open);
    co_await canvasFade->Show(DefaultCanvasFadeController::Direction::All,
                              DefaultCanvasFadeController::Movable::None);
}

void CardDetailsSceneView::PlayBtn_OnClick()
{
    // Changes what is seen; the choice is stored later by SaveLiveClip.
    isPlaying = !isPlaying;
    cardIllustAnimation->SetPlayAnimation(isPlaying, true);
    liveClipPlayingIcon->SetActive(isPlaying);
}

void CardDetailsSceneView::ShowLockRibbon(int rank)
{
    popUpContainer->CreatePopup<BlackRibbon>()->Init(
        Util::ReplaceAll(textUtil->GetText(60300012), "{0}", std::to_string(rank)));
}

// An SSR card keeps its last voice back until rank Three.
bool CardDetailsSceneView::HoldsLastVoiceBack() const
{
    const auto& card = table->MstCharacterCardTable->FindByCharacterCardId(numbers.id);
    return card.CardRarityCode == CardRarityCode::SSR && numbers.revisionRank < RevisionRank::Three;
}

Task<> CardDetailsSceneView::VoiceBtn_OnClick()
{
    // Needs a list that isn't empty, as the subtraction is unsigned; OpenCard hides the button
    // otherwise. Four voices with the last held back leave three, played as 0, 1, 2 and 0 again. A
    // single one held back leaves none, and the tap does nothing.
    const std::size_t count = mstHomeVoiceList.size() - (HoldsLastVoiceBack() ? 1 : 0);
    if (count == 0)
        co_return;
    // Numbers the taps. If a second tap comes while the first voice plays, the first wait ends
    // with turn 1 against voiceTurn 2 and leaves the icon on for the second voice.
    const int turn = ++voiceTurn;
    if (playingVoice)
        audio->StopSound(playingVoice);
    // Taken modulo count again because the index outlives a change of card, and the new card may
    // have fewer voices.
    const MstHomeVoice& voice = *mstHomeVoiceList[nextPlayVoiceIndex % count];
    nextPlayVoiceIndex = (nextPlayVoiceIndex + 1) % count;
    playingVoice = audio->PlayVoice(voiceCueSheetName, voice.VoiceCueName);
    ShowVoice(true);
    co_await AudioManager::WaitUntilEnd(playingVoice, DestroyToken());
    if (turn == voiceTurn)
        ShowVoice(false);
}

void CardDetailsSceneView::ShowVoice(bool isSpeaking)
{
    voicePlayingIcon->SetActive(isSpeaking);
}

void CardDetailsSceneView::SaveFavorite()
{
    // Sends when the heart differs from the last known state, so tapping it twice sends nothing.
    // Storing the new state in the same step keeps a second leave from switching it back.
    if (std::exchange(actualFavorite, isFavorite) != isFavorite)
        SwitchFavoriteAction();
}

void CardDetailsSceneView::SaveLiveClip()
{
    // Without this, a support card that moves by itself would be entered in the player's list as a
    // choice.
    if (!canChooseLiveClip)
        return;
    if (isPlaying)
        cardUtil->AddPlayedLiveClipList(numbers.id);
    else
        cardUtil->RemovePlayedLiveClipList(numbers.id);
}

void CardDetailsSceneView::OnDestroy()
{
    // The name is empty as long as OpenCard hasn't run, and then there is no voice to end.
    // Otherwise the voice stops before its cue sheet is removed.
    if (voiceCueSheetName.empty())
        return;
    if (playingVoice)
        audio->StopSound(playingVoice);
    audio->RemoveCueSheet(voiceCueSheetName);
}

// Together.

void CardDetailsScenePresenter::BindToModel()
{
    // OpenCard and the wait belong together: the model calls the first and then awaits the second.
    model->SetCardData = Bind(view, &CardDetailsSceneView::OpenCard);
    model->WaitCardIllustAnimationPlay = Bind(view, &CardDetailsSceneView::WaitCardIllustAnimationPlay);
}

void CardDetailsScenePresenter::BindToView()
{
    view->OpenCardFullScreenAction = Bind(model, &CardDetailsSceneModel::OpenCardFullScreenScene);
    view->OpenCardEnhanceWinAction = Bind(model, &CardDetailsSceneModel::OpenCardEnhanceScene);
    view->OpenCostumeWinAction = Bind(model, &CardDetailsSceneModel::OpenCardDetailsCostumeScene);
    view->SwitchFavoriteAction = Bind(model, &CardDetailsSceneModel::SwitchFavorite);
    view->TakePlayOpenSE = Bind(model, &CardDetailsSceneModel::TakePlayOpenSE);
    // A button's delegate returns nothing, so the task is started and left to itself.
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::CardScreens
