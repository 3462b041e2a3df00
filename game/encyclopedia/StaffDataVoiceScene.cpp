/*
 * Lets the player hear a character's lines in two tabs, one for the character and one for a chosen
 * card. The model builds both lists from the master table, marks which lines are unlocked, and
 * loads the voice bank before a list is shown. The view plays one line at a time with text and
 * gestures, or tells in a pop-up how to unlock it. The scene's data pack remembers the tab, and
 * stored card ids remember the last choice, so coming back finds the same state.
 */
#include "game/encyclopedia/StaffDataVoiceScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/packs/Gacha.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sound.h"
#include "client/ui/VoiceTextBox.h"
#include "client/ui/icons/CardContent.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/text/Label.h"
#include "game/encyclopedia/CastPictures.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Voices.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Player.h"

#include <algorithm>
#include <array>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataVoiceReleaseConditionPopup, QuestionPopUp, conditionText)
REGISTER_COMPONENT(StaffDataVoiceSceneView, View, popUpContainer, canvasFadeController, ground, puppet,
                   characterVoiceList, cardVoiceList, cardPanel, setCardButtons, hint, cardContent,
                   voiceTextBox, labelReturnButton, characterToggle, cardToggle)
REGISTER_COMPONENT(StaffDataVoiceSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view LastCardsKey = "staff_data_last_select_card_id_list";

/// The lines' bank, so that they have their titles. A list without lines has none.
Task<> LoadSheet(AudioManager& audio, const std::vector<Voice>& voices, bool hasStream)
{
    // Nothing to load: the task returned is already done. It also guards front() below, which
    // needs a line to name the bank.
    if (voices.empty())
        return {};
    // The first line names the bank for the whole list. The stream file is asked for with
    // hasStream alone, which is set for cards and not for characters.
    const std::string sheet = voices.front()->VoiceSheetName();
    return audio.AddCueSheet({sheet, sheet + ".acb", hasStream ? sheet + ".awb" : ""});
}

} // namespace

// The pop-up

void StaffDataVoiceReleaseConditionPopup::OpenCharacterVoiceReleaseConditionPopUp(
    const std::string& charaName, std::uint32_t keyTargetValue)
{
    // A character's line is unlocked by its count, and there is no screen to lead to. So the OK
    // button is hidden and the action is empty.
    okBtn->GetNode().SetActive(false);
    textUtil->SetLabelText(conditionText, 11200002,
                           std::array{StringReplaceParam{"{0}", charaName},
                                      StringReplaceParam{"{1}", std::to_string(keyTargetValue)}});
    Open({});
}

void StaffDataVoiceReleaseConditionPopup::OpenCardVoiceReleaseConditionPopUp(std::uint32_t keyTargetValue,
                                                                             Action openCardEnhanceScene)
{
    // The text has one placeholder, for the rank needed. The OK button stays, as it leads to the
    // card's enhancement.
    textUtil->SetLabelText(conditionText, 11200001,
                           std::array{StringReplaceParam{"{0}", std::to_string(keyTargetValue)}});
    Open(std::move(openCardEnhanceScene));
}

// The model

Task<> StaffDataVoiceSceneModel::Open()
{
    // Checked after the wait: the screen may have been closed while the bank was loading.
    const Ref<StaffDataVoiceSceneModel> self(this);
    const CharacterId id = Pack().CharacterId;
    OnSetCharacter(id);
    // Built before the bank is loaded, since the lines tell which bank it is, and shown after it,
    // since their titles come from there.
    const std::vector<Voice> voices = CharacterVoices();
    co_await LoadSheet(*audio, voices, false);
    if (!self)
        co_return;
    OnSetCharacterVoiceList(voices);

    std::vector<CharacterCardId> cards;
    // Collects the cards of this character among those that are out. Cards without a row in the
    // master table are skipped.
    for (const auto& card : cardUtil->GetOnlyReleaseDateCharacterCardInfos()) {
        const MstCharacterCard* row =
            table->MstCharacterCardTable->TryFindByCharacterCardId(card->CharacterCardId);
        if (row && row->CharacterId == id)
            cards.push_back(card->CharacterCardId);
    }
    // Without cards the second tab can't be chosen; isCharacterTab below then forces the first
    // one.
    OnSetActiveCharacterCardVoiceToggle(!cards.empty());
    for (const CharacterCardId card : Util::LoadList<CharacterCardId>(LastCardsKey))
        lastSelectCardIdList.push_back(card);
    // The stored list holds cards of several characters. The first stored one that belongs to this
    // character is taken: with 301 and 102 stored and 101 and 102 as its cards, it is 102. If none
    // fits, the empty id stands for no choice.
    const auto last = std::ranges::find_first_of(lastSelectCardIdList, cards);
    lastSelectedCardId = last == lastSelectCardIdList.end() ? CharacterCardId{} : *last;

    // Coming back from the card's animation reopens the card tab; the flag in the pack says so.
    const bool isCharacterTab = Pack().IsNotReturnFromGachaAnimationScene || cards.empty();
    // The puppet must be dressed once in either case. With the card tab and a remembered card,
    // OnInitTab leads to RefreshVoiceList, which does it.
    if (isCharacterTab || lastSelectedCardId == CharacterCardId{})
        SetCostumeModelByCardId(lastSelectedCardId); // Else the card's tab does so.
    OnInitTab(isCharacterTab);
    Model::AfterBind();
}

// Fills in what both kinds of lines share. The caller adds the owner, CharacterId or CardId, and
// whether the line is unlocked.
Voice StaffDataVoiceSceneModel::MakeVoice(const MstHomeVoice& row) const
{
    auto voice = engine::New<StaffDataVoiceInfo>();
    voice->VoiceCueName = row.VoiceCueName;
    voice->KeyTargetValue = row.KeyTargetValue;
    // The gestures are found by the same three keys as the line itself.
    voice->gestures =
        Gestures::Of(table->MstHomeMotionTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetIdAndHomeVoiceNo(
            row.HomeVoiceTypeCode, row.HomeVoiceTargetId, row.HomeVoiceNo));
    return voice;
}

std::vector<Voice> StaffDataVoiceSceneModel::CharacterVoices()
{
    const CharacterId id = Pack().CharacterId;
    const auto character = userData->UserCharacterTable->FindById(id);
    std::vector<Voice> voices;
    for (const MstHomeVoice& row : table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(
             HomeVoiceTypeCode::Character, static_cast<HomeVoiceTargetId>(id))) {
        // Other categories of the character's lines aren't offered here.
        if (row.HomeVoiceCategory != HomeVoiceCategory::Greeting &&
            row.HomeVoiceCategory != HomeVoiceCategory::NormalSolo)
            continue;
        voices.push_back(MakeVoice(row));
        voices.back()->CharacterId = id;
        // The count has to reach the key: with a key of 10, a count of 10 unlocks the line and 9
        // doesn't. Without a record of the character the line stays locked.
        voices.back()->isUnlock = character && character->NiceCount >= row.KeyTargetValue;
    }
    return voices;
}

// The same for a card, except that no category is left out and the card's rank is what unlocks a
// line. Lines of a card that the player doesn't have are listed, but locked.
std::vector<Voice> StaffDataVoiceSceneModel::CardVoices(CharacterCardId id) const
{
    const auto card = userData->UserCharacterCardTable->FindById(id);
    std::vector<Voice> voices;
    for (const MstHomeVoice& row : table->MstHomeVoiceTable->FindByHomeVoiceTypeCodeAndHomeVoiceTargetId(
             HomeVoiceTypeCode::Card, static_cast<HomeVoiceTargetId>(id))) {
        voices.push_back(MakeVoice(row));
        voices.back()->CardId = id;
        voices.back()->isUnlock =
            card && static_cast<std::uint32_t>(card->RevisionRank) >= row.KeyTargetValue;
    }
    return voices;
}

// Dresses the puppet. The card's own costume is used if there is one and the player has it;
// otherwise, and for the empty id, it is the character's first costume. If that is missing too,
// the puppet isn't changed.
void StaffDataVoiceSceneModel::SetCostumeModelByCardId(CharacterCardId id)
{
    const MstCostumeModel* costume = nullptr;
    if (id != CharacterCardId{}) {
        const auto own = table->MstCostumeModelTable->FindByCharacterCardId(id);
        if (own.begin() != own.end() &&
            userData->UserCostumeModelTable->FindById((*own.begin()).CostumeModelId))
            costume = &*own.begin();
    }
    if (!costume)
        costume = costumeUtil->GetMstFirstCostumeModel(Pack().CharacterId);
    if (costume)
        OnSetPuppet(std::string(costume->CostumeModelFileName), Pack().CharacterId);
}

void StaffDataVoiceSceneModel::ShowCharacterCardVoice()
{
    // The remembered card is loaded at the first visit to the tab only. The flag is cleared even
    // if there is no such card, so later visits keep what is shown.
    if (std::exchange(isInitSelectCardTab, false) && lastSelectedCardId != CharacterCardId{})
        RefreshVoiceList(lastSelectedCardId).Forget();
}

// Takes over a card: shows it at once, remembers it, and fills the list when its bank has loaded.
Task<> StaffDataVoiceSceneModel::RefreshVoiceList(CharacterCardId id)
{
    OnSetCharacterCard(id);
    // The new card takes the former one's place in the stored list, so others' cards stay. With
    // 101 and 205 stored and 205 chosen before, choosing 207 leaves 101 and 207. Refreshing the
    // same card keeps both the list and the costume.
    if (prevSelectCardId != id) {
        std::erase(lastSelectCardIdList, prevSelectCardId);
        SetCostumeModelByCardId(id);
    }
    // The remembered card is already in the list when it is loaded again, and must not be entered
    // twice.
    if (std::ranges::find(lastSelectCardIdList, id) == lastSelectCardIdList.end())
        lastSelectCardIdList.push_back(id);
    // Set before the wait, because the check after it compares with this value.
    prevSelectCardId = id;
    Util::SaveList(LastCardsKey, engine::List<CharacterCardId>(lastSelectCardIdList));

    const Ref<StaffDataVoiceSceneModel> self(this);
    std::vector<Voice> voices = CardVoices(id);
    co_await LoadSheet(*audio, voices, true);
    // If two cards are chosen quickly, the first one's bank may arrive later. Its list would then
    // stand under the second card's picture.
    if (!self || prevSelectCardId != id)
        co_return; // Another one has been chosen by now.
    // An extra last row that is no line. With isVoice false a click on it opens the card's
    // animation, and it is open whatever the card's rank.
    auto draw = engine::New<StaffDataVoiceInfo>();
    draw->isVoice = false;
    draw->isUnlock = true;
    draw->CardId = id;
    voices.push_back(std::move(draw));
    OnSetCharacterCardVoiceList(std::move(voices));
}

void StaffDataVoiceSceneModel::OpenCardSelectScene()
{
    // In this type the gallery serves to choose a card. The flag that StaffDataScene takes from
    // the stored settings is fixed to false here.
    sceneLoaderManager->OpenStaffDataGalleryScene(Pack().CharacterId, false, StaffDataCardOpenType::Voice);
}

void StaffDataVoiceSceneModel::OpenGachaAnimationScene(CharacterCardId id)
{
    // Left in the pack for the way back: the view's AfterBind then fades the screen in.
    Pack().UIIsFading = true;
    sceneLoaderManager->OpenGachaAnimationScene(
        {engine::Shared<CharacterCardGetResult>(
            CharacterCardGetResult{.CharacterCardId = id, .IsNew = false})},
        Gacha::GachaAnimationOpenType::StaffData, GachaButtonId{});
}

void StaffDataVoiceSceneModel::OpenCardEnhanceScene(CharacterCardId id)
{
    // As with the animation, the return is to be faded in.
    Pack().UIIsFading = true;
    sceneLoaderManager->OpenCardEnhanceScene(id, Card::OpenTabType::Status, true);
}

void StaffDataVoiceSceneModel::Close()
{
    // Stopped first, so that no line goes on over the next screen.
    audio->StopAllVoices();
    LeaveScreen().Forget();
}

// The view

void StaffDataVoiceSceneView::Initialize()
{
    // There is no card yet. The card and the last of the buttons appear in SetCharacterCard, which
    // hides the hint in turn.
    cardContent->GetNode().SetActive(false);
    setCardButtons.back()->GetNode().SetActive(false);
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    // The buttons do the same thing; which of them is seen depends on whether a card has been
    // chosen. The last one must exist, as back() is used on the list.
    for (MainButton* button : setCardButtons)
        button->OnClick.Set(Bind(this, [this] { OnSetCardBtnClick(); }));
}

void StaffDataVoiceSceneView::AfterBind()
{
    // The pack says whether the screen was left with a fade. Otherwise it is simply there.
    if (sceneDataPack->GetData<StaffDataVoiceSceneDataPack>().UIIsFading)
        canvasFadeController->Show().Forget();
}

void StaffDataVoiceSceneView::SetCharacter(CharacterId id)
{
    // Kept for Play, which needs the speaker's name and colour for lines of both tabs.
    characterId = id;
    labelReturnButton->SetTitle(characterUtil->GetKernedCharacterEngName(id));
    ground->Show(characterUtil->GetCharacterColor(id));
}

// The two tabs

void StaffDataVoiceSceneView::InitTab(bool firstSelectIsCharacter)
{
    // Each toggle shows its own tab; the value passed by the click isn't needed.
    characterToggle->Onclick = {this, [this](bool) { ShowTab(false); }};
    cardToggle->Onclick = {this, [this](bool) { ShowTab(true); }};
    // The card list gets its callbacks with no lines yet. This has to come before ShowTab, which
    // may lead to RefreshInfoList on it.
    cardVoiceList->Init({}, {Bind(this, &StaffDataVoiceSceneView::OnPlayVoice),
                             Bind(this, &StaffDataVoiceSceneView::TellCondition)});
    (firstSelectIsCharacter ? characterToggle : cardToggle)->SetIsOn(true);
    ShowTab(!firstSelectIsCharacter);
}

void StaffDataVoiceSceneView::ShowTab(bool isCard)
{
    // Written at each change, so the pack names the card tab when the player leaves for the
    // animation from there, and Open finds it again.
    sceneDataPack->GetData<StaffDataVoiceSceneDataPack>().IsNotReturnFromGachaAnimationScene = !isCard;
    characterVoiceList->GetNode().SetActive(!isCard);
    cardPanel->SetActive(isCard);
    // The model decides whether there is anything to load; after the first time it does nothing.
    if (isCard)
        OnShowCharacterCardVoice();
}

void StaffDataVoiceSceneView::SetActiveCharacterCardVoiceToggle(bool value)
{
    cardToggle->GetNode().SetActive(value);
}

void StaffDataVoiceSceneView::SetPuppet(std::string fileName, CharacterId id)
{
    puppet->Show(std::move(fileName), id).Forget();
}

void StaffDataVoiceSceneView::SetCharacterVoiceList(std::vector<Voice> voices)
{
    characterVoiceList->Init(std::move(voices), {Bind(this, &StaffDataVoiceSceneView::OnPlayVoice),
                                                 Bind(this, &StaffDataVoiceSceneView::TellCondition)});
}

void StaffDataVoiceSceneView::SetCharacterCard(CharacterCardId id)
{
    // The counterpart of Initialize: once a card is chosen, the hint goes and the card and its
    // button come.
    hint->SetActive(false);
    setCardButtons.back()->GetNode().SetActive(true);
    cardContent->GetNode().SetActive(true);
    cardContent->SetInfo(engine::New<NotShowAttributeCardData>(id));
    cardContent->SetLayout(CardLayoutType::Default);
}

void StaffDataVoiceSceneView::SetCharacterCardVoiceList(std::vector<Voice> voices)
{
    // The callbacks were given in InitTab, so only the lines are replaced.
    cardVoiceList->RefreshInfoList(std::move(voices));
}

// Playing

void StaffDataVoiceSceneView::OnPlayVoice(const Voice& voice)
{
    if (!voice->isVoice)
        return OnOpenGachaAnimationScene(voice->CardId);
    // Read before StopVoice, which tells the lists that nothing is playing. A click on the line
    // being spoken therefore just stops it, and a click on another one switches to that.
    const bool wasPlaying = voice->isPlaying;
    StopVoice();
    // StopVoice has cancelled the former speech, so the new one needs a token of its own.
    if (!wasPlaying)
        Play(voice, speech.Renew()).Forget();
}

// Brings everything back to silence: the speech, the sound, the marks in the lists, the text box
// and the puppet. It can be called when nothing is playing.
void StaffDataVoiceSceneView::StopVoice()
{
    speech.Cancel();
    audio->StopAllVoices();
    MarkPlaying(nullptr);
    voiceTextBox->SetVisible(false);
    puppet->Rest();
}

Task<> StaffDataVoiceSceneView::Play(Voice voice, CancellationToken token)
{
    // The mark and the text are set before the puppet starts, and the callback given to Speak
    // takes both back. When a line is cut off, StopVoice does this itself.
    MarkPlaying(voice.Get());
    voiceTextBox->Init(characterUtil->GetCharacterJpnName(characterId), voice->Serif(*audio),
                       characterUtil->GetCharacterColor(characterId));
    voiceTextBox->SetVisible(true);
    return puppet->Speak(
        {.sheet = voice->VoiceSheetName(), .cue = voice->VoiceCueName, .gestures = voice->gestures},
        Bind(this,
             [this] {
                 MarkPlaying(nullptr);
                 voiceTextBox->SetVisible(false);
             }),
        std::move(token));
}

// Both lists are told, although the line is in one of them: this clears a mark left in the other.
// Null means that nothing is playing.
void StaffDataVoiceSceneView::MarkPlaying(const StaffDataVoiceInfo* playing)
{
    characterVoiceList->SetRefreshPlayVoice(playing);
    cardVoiceList->SetRefreshPlayVoice(playing);
}

void StaffDataVoiceSceneView::OnDestroy()
{
    // The speech is cancelled before the base takes the view down, so it doesn't go on with a
    // puppet that is being destroyed.
    speech.Cancel();
    View::OnDestroy();
}

void StaffDataVoiceSceneView::TellCondition(const Voice& voice)
{
    auto* popUp = popUpContainer->CreatePopup<StaffDataVoiceReleaseConditionPopup>();
    // An empty CardId marks a character's line, since CharacterVoices sets only CharacterId and
    // CardVoices only CardId.
    if (voice->CardId == CharacterCardId{})
        popUp->OpenCharacterVoiceReleaseConditionPopUp(characterUtil->GetCharacterJpnName(voice->CharacterId),
                                                       voice->KeyTargetValue);
    else
        popUp->OpenCardVoiceReleaseConditionPopUp(
            voice->KeyTargetValue,
            Bind(this, [this, card = voice->CardId] { OnOpenCardEnhanceScene(card); }));
}

// What connects them

void StaffDataVoiceScenePresenter::BindToModel()
{
    using V = StaffDataVoiceSceneView;
    // Open calls SetCharacter at its very start, before any wait, so these must be bound before
    // the model begins.
    model->OnSetCharacter = Bind(view, &V::SetCharacter);
    model->OnSetPuppet = Bind(view, &V::SetPuppet);
    model->OnSetCharacterVoiceList = Bind(view, &V::SetCharacterVoiceList);
    model->OnSetCharacterCard = Bind(view, &V::SetCharacterCard);
    model->OnSetCharacterCardVoiceList = Bind(view, &V::SetCharacterCardVoiceList);
    model->OnSetActiveCharacterCardVoiceToggle = Bind(view, &V::SetActiveCharacterCardVoiceToggle);
    model->OnInitTab = Bind(view, &V::InitTab);
}

void StaffDataVoiceScenePresenter::BindToView()
{
    using M = StaffDataVoiceSceneModel;
    view->OnClose = Bind(model, &M::Close);
    // Closes the circle of the card tab: ShowTab asks the model, and the model answers with the
    // card and its lines through the delegates above.
    view->OnShowCharacterCardVoice = Bind(model, &M::ShowCharacterCardVoice);
    view->OnSetCardBtnClick = Bind(model, &M::OpenCardSelectScene);
    view->OnOpenGachaAnimationScene = Bind(model, &M::OpenGachaAnimationScene);
    view->OnOpenCardEnhanceScene = Bind(model, &M::OpenCardEnhanceScene);
}

} // namespace k7n::StaffData
