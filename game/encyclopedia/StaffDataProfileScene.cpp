/*
 * Shows one character's profile, lets the player step through the cast, and lets a new player
 * choose from it. The model reads the data pack and the master table and speaks to the view
 * through delegates, which the presenter ties in both directions. On opening, the voice bank comes
 * first, then the open type, the character's data and the animation, since each step relies on
 * what the earlier ones set. An arrow goes from the view to the model, which writes the new id
 * into the pack, sends the data back and tells the screen below.
 */
#include "game/encyclopedia/StaffDataProfileScene.h"

#include "client/assets/ResourceManager.h"
#include "client/downloads/DownLoadStaffDetailScene.h"
#include "client/frame/AssetNames.h"
#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/packs/Home.h"
#include "client/frame/services/Cards.h"
#include "client/media/AudioManager.h"
#include "client/media/StaffTimelines.h"
#include "client/ui/Buttons.h"
#include "client/ui/Sound.h"
#include "engine/draw/Image.h"
#include "game/encyclopedia/CastPictures.h"
#include "game/encyclopedia/StaffDataScene.h"
#include "schema/ITable.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace k7n::StaffData {

// The names listed are the members that refer to other components. Injected services and running
// state, such as playingVoice in the view, are not among them.
REGISTER_COMPONENT(ProfileHead, Component, groupName, baseByGroupColor, characterNameJpn, characterNameEng,
                   characterVoiceActor, slogan, playVoiceButton)
REGISTER_COMPONENT(ProfileFacts, Component, personalInfomationLabel, values, labels, baseByCharacterColor)
REGISTER_COMPONENT(StaffDataProfileSceneView, View, staffDataProfileBackground, background, labelReturnButton,
                   leftButton, rightButton, okButton, tachie, tachieData, curtain, timeLineController,
                   headWhenOneLine, headWhenTwoLine, facts)
REGISTER_COMPONENT(StaffDataProfileSceneLifeTimeScope, MVPLifetimeScope)

namespace {

// Text for a number without padded decimals: the stream gives 158 for 158.0 and 158.5 for 158.5,
// where std::to_string would give 158.000000. The stream's default precision keeps six significant
// digits.
std::string Plain(double number)
{
    std::ostringstream text;
    text << number;
    return text.str();
}

} // namespace

// What is told

void ProfileHead::Show(const MstCharacter& character, const std::string& englishName)
{
    // The group's name and its colour come from the same code, so they change together.
    groupName->SetText(characterUtil->GetCharacterAffiliation(character.CharacterGroupCode));
    baseByGroupColor->SetColor(characterUtil->GetCharacterGroupColor(character.CharacterGroupCode));
    characterNameJpn->SetText(character.CharacterNameJpn);
    characterNameEng->SetText(englishName);
    slogan->SetText(character.Catchphrase);
    // The name goes into the {0} of a text from the text table, so the wording around it stays out
    // of the code.
    textUtil->SetLabelText(characterVoiceActor, 11200029,
                           std::array{StringReplaceParam{"{0}", std::string(character.VoiceActor)}});
}

// Fills the rows by position: entry i of params, of values and of labels belong to the same fact.
// Changing the order here means changing the texts and the two lists of labels too.
void ProfileFacts::Show(const MstCharacter& character)
{
    using Params = std::vector<StringReplaceParam>;
    // Seven of the eight facts fill a single placeholder. The birthday is the exception, with the
    // month in {0} and the day in {1}.
    const auto one = [](std::string text) { return Params{{"{0}", std::move(text)}}; };
    const std::array params{
        one(std::to_string(character.Age)),
        Params{{"{0}", std::to_string(character.BirthMonth)}, {"{1}", std::to_string(character.BirthDay)}},
        one(std::string(character.Constellation)),
        one(Plain(character.Height)),
        one(std::string(character.BloodType)),
        one(std::string(character.DominantHand)),
        one(std::string(character.Like)),
        one(std::string(character.Dislike))};
    // Text ids run on from here with the row: the birthday is row 1, so its value uses 11200022
    // and its label 11200031. Eight values take 11200021 to 11200028. The next id, 11200029, is
    // the voice actor's text in ProfileHead, so a ninth fact can't simply continue the range.
    constexpr int firstValue = 11200021;
    constexpr int firstLabel = 11200030;
    // The first colour is for the section's heading, the second for the label of each row shown.
    const auto [headColor, color] =
        staffDataUtil->GetPersonalInformationColorByCharacterId(character.CharacterId);
    personalInfomationLabel->SetColor(headColor);
    // The smaller size wins, so a layout with fewer value labels shows just the first facts. The
    // labels list is indexed with the same i and must be at least as long as the rows shown.
    for (std::size_t i = 0; i < std::min(params.size(), values.size()); ++i) {
        textUtil->SetLabelText(values[i], firstValue + static_cast<int>(i), params[i]);
        textUtil->SetLabelText(labels[i], firstLabel + static_cast<int>(i));
        labels[i]->SetColor(color);
    }
    // Only the hue follows the character. The alpha is read back from the graphic, so the
    // transparency set up in the layout survives each change of character.
    baseByCharacterColor->SetColor(characterUtil->GetCharacterColor(character.CharacterId)
                                       .WithAlpha(baseByCharacterColor->GetColor().a));
}

// The model

std::vector<const MstCharacter*> StaffDataProfileSceneModel::MstCharacterList() const
{
    // Pointers to the table's rows, in the table's order, which is thereby the order of the
    // arrows. Characters of the group Other are left out, as they are in the list of
    // StaffDataScene.
    std::vector<const MstCharacter*> cast;
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        if (character.CharacterGroupCode != CharacterGroupCode::Other)
            cast.push_back(&character);
    }
    return cast;
}

// Runs once after binding. The order matters: SetInfo plays a sample voice, which needs the bank
// loaded and the open type known.
Task<> StaffDataProfileSceneModel::Open()
{
    // The screen may be gone by the time the bank has loaded. The reference is then empty, and no
    // member may be touched after the wait.
    const Ref<StaffDataProfileSceneModel> self(this);
    co_await OnSetPlayVoiceButtonAndAddCueSheet(Pack().OpenType);
    if (!self)
        co_return;
    OnSetOpenType(Pack().OpenType);
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(Pack().CurrentCharacterId);
    OnSetInfo(character);
    // The base's part was put off from AfterBind to this point, when the view has its data. The
    // animation is awaited after it.
    Model::AfterBind();
    co_await OnStaffDetailAnimation(character);
}

// Not a coroutine: the pack, the view and the screen below are updated during the call, and the
// task returned is that of the animation alone.
Task<> StaffDataProfileSceneModel::ChangeCharacter(int step)
{
    const auto cast = MstCharacterList();
    const auto count = static_cast<int>(cast.size());
    const auto now = std::ranges::find(cast, Pack().CurrentCharacterId, &MstCharacter::CharacterId);
    // Adding count keeps the left side from going below zero, as % would then give a negative
    // index. With 12 in the cast, -1 from index 0 gives 11 % 12 = 11, and +1 from index 11 gives
    // 24 % 12 = 0.
    const int next = (static_cast<int>(now - cast.begin()) + step + count) % count;
    // A row of the table and not of the local list, so the reference is still good after cast is
    // gone.
    const MstCharacter& character = *cast[static_cast<std::size_t>(next)];
    // The pack has to follow, since the next step starts its search from this id.
    Pack().CurrentCharacterId = character.CharacterId;
    OnSetInfo(character);
    // If the cast screen is open, its list moves to the same character, so that it agrees when
    // this screen closes. Otherwise the screen below, if there is one, is told the character's
    // group.
    if (auto* top = sceneLoader->FindScreen<StaffDataScenePresenter>())
        top->RefreshCharacter(character.CharacterId);
    else if (const Ref<IPresenter> below = ScreenBelow())
        below->ReceiveData(character.CharacterGroupCode);
    return OnStaffDetailAnimation(character);
}

void StaffDataProfileSceneModel::OnSelectCharacter(CharacterId id)
{
    // The choice is passed to the tutorial's home screen. Without that screen nothing happens, and
    // this one isn't closed here.
    if (auto* home = sceneLoader->FindScreen<Tutorial::ITutorialHomeScenePresenter>())
        home->OnSelectCharacter(id);
}

void StaffDataProfileSceneModel::Close()
{
    LeaveScreen().Forget();
}

// The view

void StaffDataProfileSceneView::Initialize()
{
    // The callbacks are set before the presenter has filled the delegates. They go through this
    // and read the delegate at the click, so the order does no harm.
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    leftButton->OnClick.Set(Bind(this, [this] { Step(-1).Forget(); }));
    rightButton->OnClick.Set(Bind(this, [this] { Step(1).Forget(); }));
    okButton->OnClick.Set(Bind(this, [this] { OnSelectCharacter(currentCharacterId); }));
    // Hidden until SetOpenType tells whether there is something to choose.
    okButton->GetNode().SetActive(false);
    timeLineController->ResetTimeLine(true).Forget();
}

// The timeline is reset before the character changes, so the new data doesn't appear in the middle
// of the former animation.
Task<> StaffDataProfileSceneView::Step(int way)
{
    co_await timeLineController->ResetTimeLine(true);
    co_await OnChangeCharacter(way);
}

// Must come before SetInfo, because PlaySampleVoice looks at the type kept here. A character's
// story is about one person, so it has no arrows; SRSelect adds the OK and voice buttons; Default
// uses the coloured ground in place of the group's picture.
void StaffDataProfileSceneView::SetOpenType(StaffDataProfileOpenType type)
{
    openType = type;
    const bool isChoice = type == StaffDataProfileOpenType::SRSelect;
    const bool isOfStory = type == StaffDataProfileOpenType::CharacterStory;
    const bool isOfEncyclopedia = type == StaffDataProfileOpenType::Default;
    leftButton->GetNode().SetActive(!isOfStory);
    rightButton->GetNode().SetActive(!isOfStory);
    okButton->GetNode().SetActive(isChoice);
    // Both heads are set, as a change of character can swap the one that is visible.
    headWhenOneLine->PlayVoiceButton()->GetNode().SetActive(isChoice);
    headWhenTwoLine->PlayVoiceButton()->GetNode().SetActive(isChoice);
    staffDataProfileBackground->GetNode().SetActive(isOfEncyclopedia);
    background->GetNode().SetActive(!isOfEncyclopedia);
}

// Only SRSelect has sample voices. For the other types the task ends at once, with no bank loaded
// and no callback set.
Task<> StaffDataProfileSceneView::SetPlayVoiceButtonAndAddCueSheet(StaffDataProfileOpenType type)
{
    if (type != StaffDataProfileOpenType::SRSelect)
        co_return;
    const std::string sheet(Util::LocalVoice);
    co_await audio->AddCueSheet({sheet, sheet + ".acb", ""}, true, true, DestroyToken());
    // The buttons get their callback after the bank is there, so a click can't ask for a voice
    // before it has loaded.
    for (const Ref<ProfileHead>& head : {headWhenOneLine, headWhenTwoLine})
        head->PlayVoiceButton()->OnClick.Set(Bind(this, &StaffDataProfileSceneView::PlaySampleVoice));
}

// Takes over a character, on opening and after each step. The index and the id are set first,
// because PlaySampleVoice reads both.
void StaffDataProfileSceneView::SetInfo(const MstCharacter& character)
{
    nextPlayVoiceIndex = 0;
    currentCharacterId = character.CharacterId;
    PlaySampleVoice();
    ShowTachie(*tachie, tachieData->FindByCharacterId(character.CharacterId));

    const std::string name =
        characterUtil->GetCharacterEngNameWithLineBreaks(character.CharacterId, "StaffDataProfileScene");
    // A line break in the English name decides which head is used. A name such as "A\nB" goes to
    // the head for two lines; the other head is hidden and keeps its former texts.
    const bool isOneLine = name.find('\n') == std::string::npos;
    headWhenOneLine->GetNode().SetActive(isOneLine);
    headWhenTwoLine->GetNode().SetActive(!isOneLine);
    Head(isOneLine).Show(character, name);
    facts->Show(character);

    const engine::Color color = characterUtil->GetCharacterColor(character.CharacterId);
    staffDataProfileBackground->Show(color);
    curtain->SetColor(color);
    using Departments = Download::DownLoadStaffDetailSceneView;
    // If the group's picture can't be loaded, the background keeps the one it has.
    if (const auto picture = ResourceManager::LoadDirect<engine::Sprite>(
            Departments::GetBGNameFormGroupCode(character.CharacterGroupCode)))
        background->SetSprite(picture);
}

Task<> StaffDataProfileSceneView::StaffDetailAnimation(const MstCharacter& character)
{
    // The timeline is set up, then loaded with the catchphrase, and then played. The caller gets
    // the task of the playing.
    timeLineController->SetUp();
    timeLineController->LoadTimeLine(TimeLine::StaffDetailTimeLineAssetType::Main,
                                     std::string(character.Catchphrase), textUtil.Get());
    return timeLineController->Play();
}

// Plays the next of three samples in turn. SetInfo plays the first one, so the first press of the
// button gives Profile_2, then come Profile_3 and Profile_1 again.
void StaffDataProfileSceneView::PlaySampleVoice()
{
    if (openType != StaffDataProfileOpenType::SRSelect)
        return;
    constexpr std::array voices{localVoiceType::Profile_1, localVoiceType::Profile_2,
                                localVoiceType::Profile_3};
    // The former sample is cut off, so quick presses or steps don't let two voices overlap.
    if (playingVoice)
        playingVoice->Stop();
    playingVoice = audio->PlayVoice(
        Util::LocalVoice, Util::GetLocalVoiceFileName(voices[static_cast<std::size_t>(nextPlayVoiceIndex)],
                                                      currentCharacterId));
    // Wraps at the end of the list: after index 2 comes (2 + 1) % 3 = 0.
    nextPlayVoiceIndex = (nextPlayVoiceIndex + 1) % static_cast<int>(voices.size());
}

void StaffDataProfileSceneView::OnDestroy()
{
    // A sample still playing would otherwise be heard after the screen has gone.
    if (playingVoice)
        playingVoice->Stop();
    View::OnDestroy();
}

// What connects them

void StaffDataProfileScenePresenter::BindToModel()
{
    using V = StaffDataProfileSceneView;
    // These must be in place before the model's AfterBind, which starts Open and so calls them.
    model->OnSetInfo = Bind(view, &V::SetInfo);
    model->OnSetOpenType = Bind(view, &V::SetOpenType);
    model->OnStaffDetailAnimation = Bind(view, &V::StaffDetailAnimation);
    model->OnSetPlayVoiceButtonAndAddCueSheet = Bind(view, &V::SetPlayVoiceButtonAndAddCueSheet);
}

void StaffDataProfileScenePresenter::BindToView()
{
    using M = StaffDataProfileSceneModel;
    // The view knows nothing of the model's type; its clicks reach the model through these three.
    view->OnClose = Bind(model, &M::Close);
    view->OnChangeCharacter = Bind(model, &M::ChangeCharacter);
    view->OnSelectCharacter = Bind(model, &M::OnSelectCharacter);
}

} // namespace k7n::StaffData
