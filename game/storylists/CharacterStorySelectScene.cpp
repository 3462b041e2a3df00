/*
 * Shows the story of one character: a header in the character's colours above a list of sections.
 * The model gathers master data, the player's record and the sections in AfterBind and sends them
 * to the view in one call. The view decides separately how its canvas fades in, using a flag in
 * the data pack that the model sets before a story starts. Locked sections open an explaining
 * window, and a long press on the character leads to the profile.
 */
#include "game/storylists/CharacterStorySelectScene.h"

#include "client/assets/DownLoadUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/storylists/StoryWindows.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::Story {

REGISTER_COMPONENT(CharacterStorySelectSceneView, SectionSceneView, characterBtn, characterImage,
                   characterName, niceCount, lastSectionLabel, gradation, line, bg)
REGISTER_COMPONENT(CharacterStorySelectSceneLifeTimeScope, MVPLifetimeScope)

void CharacterStorySelectSceneModel::AfterBind()
{
    const CharacterId id = Pack().characterId;
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(id);
    // A player may have no record for this character yet; the count is then shown as 0.
    const auto record = userData->UserCharacterTable->FindById(id);
    OnInit({.CharacterId = id,
            .CharacterGroupCode = character.CharacterGroupCode,
            .name = std::string(character.CharacterNameEng),
            .color = characterUtil->GetCharacterColor(id),
            .niceCount = record ? record->NiceCount : 0},
           SectionReader::UpToFirstLocked(Reader().OfCharacter(id)));
    Model::AfterBind();
}

void CharacterStorySelectSceneModel::OpenCharacterProfile()
{
    sceneLoaderManager->OpenStaffDataProfileSceme(Pack().characterId,
                                                  StaffData::StaffDataProfileOpenType::CharacterStory);
}

void CharacterStorySelectSceneView::Initialize()
{
    SectionSceneView::Initialize();
    // Bound to the long press, so a short tap on the character does not open the profile.
    characterBtn->OnLongClick.Set(Bind(this, [this] {
        PlaySE(CommonSE::Select);
        OnCharacterBtnClick();
    }));
    Chooser().OnLocked = Bind(this, [this](const Section& section) {
        popUpContainer->CreatePopup<StoryLockedWindow>()->Init(section->section);
    });
}

void CharacterStorySelectSceneView::AfterBind()
{
    auto& pack = sceneDataPack->GetData<CharacterStorySelectSceneDataPack>();
    // The exchange reads the flag and clears it in one step, so it counts for a single entry. It
    // has to stay on the left of the ||: on the right it would be skipped whenever the menu is not
    // open, and the flag would linger. A set flag gives Sides; a cleared one with the menu open
    // gives SidesAndCenter.
    const bool isBack = std::exchange(pack.needShowUIAnimation, false) || !IsStoryMenuOpen(*sceneLoader);
    defaultCanvasFadeController->Show(isBack ? Sides : SidesAndCenter).Forget();
}

void CharacterStorySelectSceneView::Init(const CharacterHeader& character, Sections sections)
{
    characterImage->SetSprite(
        downLoadUtil->GetCharacterResourceData()->FindByCharacterId(character.CharacterId).bustUpChara_Img);
    characterName->SetText(character.name + " #1");
    niceCount->SetText(Util::GroupDigits(character.niceCount));
    gradation->SetColor(character.color);
    line->SetColor(character.color);
    bg->SetColor(DepartmentColor(character.CharacterGroupCode));
    // Checked before the sections are moved away on the next step. An empty list has no unread
    // section either, so the label shows there as well.
    lastSectionLabel->SetActive(std::ranges::none_of(sections, [](const auto& s) { return s->isUnread; }));
    RefreshScrollView(std::move(sections));
}

} // namespace k7n::Story
