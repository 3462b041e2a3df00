/*
 * Shows the cast as a list with the chosen character's picture, count and buttons to further
 * screens. The chosen id lives in the scene's data pack, so the model, the list and the screens
 * opened from here work with the same character. A selection in the list goes to the model's
 * SelectCharacter, which sends the details back to the view. Screens above report changes through
 * the presenter. The choice of whose gallery lists missing cards is kept as one flag per character
 * and stored as JSON.
 */
#include "game/encyclopedia/StaffDataScene.h"

#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/encyclopedia/CastPictures.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/messages/Player.h"
#include "schema/messages/Stories.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataSceneView, View, canvasFadeController, listMask, film, characterList, tachie,
                   tachieGroup, tachieData, grounds, niceCountText, comingSoonText, newMark, galleryBtn,
                   voiceBtn, costumeBtn, porfileBtn, bonusBtn, labelReturnButton)
REGISTER_COMPONENT(StaffDataSceneLifeTimeScope, MVPLifetimeScope)

namespace {

constexpr std::string_view HomeCharacterKey = "staff_data_home_character";
constexpr std::string_view ShowUnlockKey = "staff_data_gallery_show_unlock";

// Reads what RefreshGallery has stored, in the form {"isShowUnlock":[true,false]}. The result is
// empty when there is nothing usable, and ShowsAllCards then fills in true.
std::vector<bool> LoadShowUnlock()
{
    // The last argument turns exceptions off: text that isn't JSON, an empty one included, gives a
    // discarded value, which is no object and so leaves the list empty.
    const auto stored = nlohmann::json::parse(Util::LoadString(ShowUnlockKey), nullptr, false);
    std::vector<bool> flags;
    if (stored.is_object() && stored.contains("isShowUnlock")) {
        // Entries that aren't booleans count as true, and still take their place, because the
        // index tells whose flag it is.
        for (const auto& flag : stored["isShowUnlock"])
            flags.push_back(flag.is_boolean() ? flag.get<bool>() : true);
    }
    return flags;
}

} // namespace

// The model

void StaffDataSceneModel::AfterBind()
{
    // Builds the list from the master table and not from the player's data, so characters that the
    // player has no record of are listed too.
    std::vector<Person> people;
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        if (character.CharacterGroupCode == CharacterGroupCode::Other)
            continue;
        auto person = engine::New<StaffDataCharacaterData>();
        person->CharacterId = character.CharacterId;
        person->CharacterNameEng =
            characterUtil->GetCharacterEngNameWithLineBreaks(character.CharacterId, "StaffDataScene");
        people.push_back(std::move(person));
    }
    if (!people.empty()) {
        // The pack may name somebody who isn't in the list. Then the first one is taken, and
        // SelectCharacter writes this id back to the pack.
        auto chosen = std::ranges::find(people, Chosen(), [](const Person& p) { return p->CharacterId; });
        if (chosen == people.end())
            chosen = people.begin();
        (*chosen)->IsSelected = true;
        // The details are sent before the list is handed over. IsSelected is already set by now,
        // and the view relies on it to find its starting entry.
        SelectCharacter((*chosen)->CharacterId);
        OnInitCharacterList(people);
    }
    staffDataGalleryCharacterInfo.isShowUnlock = LoadShowUnlock();
    Model::AfterBind();
}

// The one place where the pack, the view and the stored home character are brought to the same id.
void StaffDataSceneModel::SelectCharacter(CharacterId id)
{
    Chosen() = id;
    const auto character = userData->UserCharacterTable->FindById(id);
    // Either a story or a song is enough for the bonus button. A song entry counts only if its
    // list of stages isn't empty.
    const bool hasStory = characterUtil->PersonalStoryIsActive(id);
    const bool hasSong = std::ranges::any_of(characterUtil->GetCastSongStagesDic(id),
                                             [](const auto& stages) { return !stages.second.empty(); });
    // Without a record of the player's for this character the count is shown as 0.
    OnSetCharacterInfo(id, character ? character->NiceCount : 0, characterUtil->GetCharacterColor(id),
                       hasSong || hasStory);
    OnSetNewMark(hasStory && HasNews(id));
    // Stored at each selection, so the last one chosen is what remains.
    Util::SaveInt(HomeCharacterKey, static_cast<int>(id));
}

/// A bonus to receive, or a story to read.
bool StaffDataSceneModel::HasNews(CharacterId id) const
{
    // May be empty; then no bonus can be waiting, and just the stories are looked at.
    const auto character = userData->UserCharacterTable->FindById(id);
    const bool hasBonus =
        character && std::ranges::any_of(
                         table->MstCharacterNiceBonusTable->All(), [&](const MstCharacterNiceBonus& bonus) {
                             // A bonus that is already received doesn't count again. With a count
                             // of 12, one with the key 10 is news as long as its number isn't in
                             // this list.
                             const auto& received = character->ReceivedNiceBonusSequenceNos;
                             return bonus.CharacterId == id && bonus.KeyNiceCount < character->NiceCount &&
                                    std::ranges::find(received, bonus.NiceBonusSequenceNo) == received.end();
                         });
    return hasBonus ||
           std::ranges::any_of(userData->UserStoryTable->GetAllCharacterStoryData(), [id](const auto& story) {
               // The first chapter alone is looked at; unread later chapters don't raise the mark.
               return story->CharacterId == id &&
                      story->CharacterStoryChapterNo == CharacterStoryChapterNo{1} && !story->HasRead;
           });
}

void StaffDataSceneModel::OpenNiceBonus()
{
    sceneLoaderManager->OpenNiceBonusScene(Chosen());
}

void StaffDataSceneModel::OpenStaffDataGallery()
{
    // The stored flag goes along, so the gallery opens with the setting last reported for this
    // character.
    sceneLoaderManager->OpenStaffDataGalleryScene(Chosen(), ShowsAllCards(Chosen()),
                                                  StaffDataCardOpenType::Gallery);
}

void StaffDataSceneModel::OpenStaffDataVoice()
{
    sceneLoaderManager->OpenStaffDataVoiceScene(Chosen());
}

void StaffDataSceneModel::OpenStaffDataCostume()
{
    sceneLoaderManager->OpenStaffDataCostumeScene(Chosen());
}

void StaffDataSceneModel::OpenStaffDataProfile()
{
    // Default is the open type without a choice; stepping there comes back to this screen through
    // RefreshCharacter.
    sceneLoaderManager->OpenStaffDataProfileSceme(Chosen(), StaffDataProfileOpenType::Default);
}

void StaffDataSceneModel::Close()
{
    LeaveScreen().Forget();
}

/// Whoever joined the cast after the flags were stored has none yet: all cards are shown.
std::vector<bool>::reference StaffDataSceneModel::ShowsAllCards(CharacterId id)
{
    // Ids start at 1, so id 1 has index 0. With three flags stored, id 5 needs index 4: the list
    // grows to five, and the new entries 3 and 4 are true. The reference returned is to be used at
    // once, as a later growth would invalidate it.
    auto& flags = staffDataGalleryCharacterInfo.isShowUnlock;
    const auto index = static_cast<std::size_t>(id) - 1;
    if (index >= flags.size())
        flags.resize(index + 1, true);
    return flags[index];
}

void StaffDataSceneModel::RefreshGallery(CharacterId id, bool isShowUnlock)
{
    // Sets the flag, with the list grown if need be, and then stores the list as a whole, since
    // the flags have no ids of their own in the text.
    ShowsAllCards(id) = isShowUnlock;
    Util::SaveString(ShowUnlockKey,
                     nlohmann::json{{"isShowUnlock", staffDataGalleryCharacterInfo.isShowUnlock}}.dump());
}

void StaffDataSceneModel::RefreshCharacter(CharacterId id)
{
    // The pack is set first, then the list is moved to the character. Used when the profile above
    // has stepped on.
    Chosen() = id;
    OnSetCharacterIndex(id);
}

void StaffDataSceneModel::RefreshNiceBonus()
{
    OnSetNewMark(HasNews(Chosen()));
}

// The view

void StaffDataSceneView::Initialize()
{
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    // Common to the five buttons. The delegate is taken by reference and not copied, so what the
    // presenter assigns later is what the click calls.
    const auto bind = [this](MainButton* button, Delegate<void()>& open) {
        button->OnClick.Set(Bind(this, [this, &open] {
            // While the list is moving, the chosen character may still change, so clicks are
            // ignored until it rests.
            if (characterList->IsMoving())
                return;
            open();
            PlaySE(CommonSE::Open);
        }));
    };
    bind(galleryBtn, OnOpenGallery);
    bind(voiceBtn, OnOpenVoice);
    bind(costumeBtn, OnOpenCostume);
    bind(porfileBtn, OnOpenProfile);
    bind(bonusBtn, OnOpenNiceBonus);
}

/// The film unrolls from its upper edge.
void StaffDataSceneView::Refresh()
{
    constexpr float seconds = 0.5F;
    // The width is read once and written back unchanged; only the height is animated.
    const float width = listMask->SizeDelta().x;
    // The two heights cancel each other out. Under a parent 900 high the mask starts at -900 and
    // the film at 900; at 300 they are -300 and 300, and at the end both are 0.
    const auto hide = [this, width](const float& height) {
        listMask->SetSizeDelta({width, -height});
        film->SetSizeDelta({0, height}); // It keeps its size meanwhile.
    };
    // A former run may still be going on. Without this, two tweens would write to the same sizes.
    engine::Tweens::Kill(listMask.Get());
    const float height = listMask->Parent()->Size().y;
    // Sets the closed state right away, so the open list isn't seen before the tween's first step.
    hide(height);
    engine::Tweens::To<float>([height] { return height; }, hide, 0, seconds)
        .SetEase(engine::Ease::InOutQuint)
        .SetTarget(listMask.Get());
    canvasFadeController
        ->Show(DefaultCanvasFadeController::Direction::All, DefaultCanvasFadeController::Movable::Top)
        .Forget();
}

// Needs exactly what the model's AfterBind ensures: a list that isn't empty, with one entry marked
// as selected. The id is read before the list is moved away.
void StaffDataSceneView::InitCharacterBtns(std::vector<Person> people)
{
    const auto chosen = std::ranges::find_if(people, [](const Person& person) { return person->IsSelected; });
    const CharacterId id = (*chosen)->CharacterId;
    characterList->Init(std::move(people), Bind(this, &StaffDataSceneView::SelectCharacter));
    // Set after Init, as the list has to know its entries before it can go to one of them.
    characterList->SetCharacterId(id);
}

void StaffDataSceneView::SelectCharacter(const Person& person)
{
    // The model answers through SetCharacterInfo, which puts in the new picture. The fade below
    // then starts on that picture and not on the former one.
    OnSelectCharacter(person->CharacterId);
    // The first selection belongs to the opening of the screen and has no fade of its own.
    if (std::exchange(firstTimeSelect, false))
        return;
    constexpr float seconds = 1.0F / 3;
    // Quick selections may meet a fade that is still running; it is ended before the alpha starts
    // again from 0.
    engine::Tweens::Kill(tachieGroup.Get());
    tachieGroup->SetAlpha(0);
    engine::Tweens::Fade(tachieGroup, 1, seconds).SetEase(engine::Ease::InOutQuad);
}

// The bonus button and the text for something still to come take each other's place, so exactly
// one of them is meant to be seen.
void StaffDataSceneView::SetCharacterInfo(CharacterId id, std::uint32_t niceCount, const engine::Color& color,
                                          bool hasBonus)
{
    ShowTachie(*tachie, tachieData->FindByCharacterId(id));
    // There can be several grounds; they share the character's colour.
    for (CastGround* ground : grounds)
        ground->Show(color);
    niceCountText->SetText(Util::GroupDigits(niceCount));
    hasBonus ? bonusBtn->ShowButton() : bonusBtn->HideButton();
    comingSoonText->GetNode().SetActive(!hasBonus);
    bonusBtn->Text()->GetNode().SetActive(hasBonus);
}

void StaffDataSceneView::SetNewMark(bool isNew)
{
    newMark->SetActive(isNew);
}

// What connects them

void StaffDataScenePresenter::BindToModel()
{
    using V = StaffDataSceneView;
    // AfterBind of the model calls these at once, so they have to be bound before it.
    model->OnInitCharacterList = Bind(view, &V::InitCharacterBtns);
    model->OnSetCharacterInfo = Bind(view, &V::SetCharacterInfo);
    model->OnSetNewMark = Bind(view, &V::SetNewMark);
    model->OnSetCharacterIndex = Bind(view, &V::SetCharacterIndex);
}

void StaffDataScenePresenter::BindToView()
{
    using M = StaffDataSceneModel;
    // SelectCharacter is the way back from the list to the model; the others close this screen or
    // open one above it.
    view->OnClose = Bind(model, &M::Close);
    view->OnSelectCharacter = Bind(model, &M::SelectCharacter);
    view->OnOpenNiceBonus = Bind(model, &M::OpenNiceBonus);
    view->OnOpenGallery = Bind(model, &M::OpenStaffDataGallery);
    view->OnOpenVoice = Bind(model, &M::OpenStaffDataVoice);
    view->OnOpenCostume = Bind(model, &M::OpenStaffDataCostume);
    view->OnOpenProfile = Bind(model, &M::OpenStaffDataProfile);
}

} // namespace k7n::StaffData
