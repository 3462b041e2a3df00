/*
 * Shows one entry for each character of the wanted group and passes the chosen id to the
 * tutorial's home screen. The view fetches the list once it is bound and clones its template for
 * each row; a clone's button sends the id back through OnSelect.
 */
#include "game/title/PartnerSelectScene.h"

#include "client/frame/SceneLoader.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "game/title/TutorialHomeScene.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

namespace k7n::Tutorial {

REGISTER_COMPONENT(PartnerContent, engine::Component, portrait, nameText, catchphraseText, button)
REGISTER_COMPONENT(PartnerSelectSceneView, View, partner)
REGISTER_COMPONENT(PartnerSelectSceneLifeTimeScope, MVPLifetimeScope)

void PartnerContent::Show(const MstCharacter& character, Delegate<void()> onClick)
{
    // The id makes the name: 12 gives characters/bustup_12. If no such sprite loads, the portrait
    // keeps what the template had.
    const std::string picture =
        "characters/bustup_" + std::to_string(static_cast<int>(character.CharacterId));
    if (const auto sprite = engine::Sprite::TryLoad(picture))
        portrait->SetSprite(sprite);
    nameText->SetText(character.CharacterNameJpn);
    catchphraseText->SetText(character.Catchphrase);
    button->OnClick.Set({this, std::move(onClick)});
}

std::vector<const MstCharacter*> PartnerSelectSceneModel::GetCharacters()
{
    const auto group = sceneDataPack->GetData<Story::StoryCharacterSelectSceneDataPack>().characterGroupCode;
    std::vector<const MstCharacter*> characters;
    for (const MstCharacter& character : table->MstCharacterTable->All()) {
        // The list holds addresses of rows, not copies, so the rows must stay in place while it is
        // used.
        if (character.CharacterGroupCode == group)
            characters.push_back(&character);
    }
    return characters;
}

void PartnerSelectSceneModel::Select(CharacterId characterId)
{
    // Without a home container, or with a presenter that lacks this interface, the choice is
    // dropped.
    Container* home = sceneLoader->FindContainer<TutorialHomeSceneLifeTimeScope>();
    if (auto* asks =
            dynamic_cast<ITutorialHomeScenePresenter*>(home ? home->TryResolve<IPresenter>() : nullptr))
        asks->OnSelectCharacter(characterId);
}

void PartnerSelectSceneView::AfterBind()
{
    for (const MstCharacter* character : GetCharacters())
        engine::Instantiate(partner, partner->GetNode().Parent())
            ->Show(*character, Bind(this, [this, id = character->CharacterId] { OnSelect(id); }));
}

} // namespace k7n::Tutorial
