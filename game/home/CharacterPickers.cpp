/*
 * Offers the characters of the master table in a window and gives the chosen one to the screen
 * below. The model builds the entries and passes them to the view's Open, which fills the list. A
 * tap only moves the mark, except on the empty entry; the select button then sends the choice back
 * to the model, which leaves the screen first and tells the opener afterwards.
 */
#include "game/home/CharacterPickers.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"

#include <algorithm>

namespace k7n::Home {

REGISTER_COMPONENT(CharacterSettingContent, LoopContent, charaIconContent, selectFrame, holdingFrame,
                   noCardObj, nameText)
REGISTER_COMPONENT(CharacterSettingContentsLoop, ContentLoopVertical<Own<CharacterData>>)
REGISTER_COMPONENT(CharacterModelCharacterSettingSceneView, HomeWindow, titleText, contentsLoop, selectBtn,
                   closeBtn)
REGISTER_COMPONENT(CharacterModelCharacterSettingSceneLifeTimeScope, MVPLifetimeScope)

void CharacterSettingContent::Init(const Callbacks& funcList)
{
    // The icon's own id is ignored and the whole entry is passed on. It is read when the tap
    // comes, so a cell that has been given another entry reports the one it shows now.
    charaIconContent->InitClick({this, [this, tell = funcList.front()](CharacterId) { tell(info); }});
}

void CharacterSettingContent::ShowData()
{
    const bool isEmpty = info->characterId == CharacterId{};
    noCardObj->SetActive(isEmpty);
    charaIconContent->SetInfo(info->characterId, info->charaIconType);
    selectFrame->SetActive(info->isSelect);
    // The selection wins: a character that is both selected and holding a place gets only the
    // select frame.
    holdingFrame->SetActive(info->isHolding && !info->isSelect);
    nameText->SetText(isEmpty ? std::string() : characterUtil->GetCharacterJpnName(info->characterId));
}

void CharacterModelCharacterSettingSceneModel::AfterBind()
{
    const auto& pack = sceneDataPack->GetData<CharacterModelCharacterSettingSceneDataPack>();
    const auto add = [&](CharacterList& list, CharacterId id) {
        auto& entry = list.emplace_back(engine::New<CharacterData>());
        entry->characterId = id;
        // The empty entry is never marked, not even when the place is empty and pack.characterId
        // is 0 as well.
        entry->isSelect = id != CharacterId{} && id == pack.characterId;
        entry->isHolding = id != CharacterId{} && std::ranges::count(pack.characterList, id) > 0;
        entry->charaIconType = pack.charaIconType;
    };
    // The empty entry goes first, and only if at least two places are taken: with 5 and 7 standing
    // there it is offered, with 5 and 0 it isn't.
    CharacterList characters;
    // Somebody has to stay.
    if (std::ranges::count_if(pack.characterList, [](CharacterId id) { return id != CharacterId{}; }) > 1)
        add(characters, {});
    for (const MstCharacter& row : table->MstCharacterTable->All()) {
        if (row.CharacterGroupCode != CharacterGroupCode::Other)
            add(characters, row.CharacterId);
    }
    OnSetCharacter(pack, std::move(characters));
    Model::AfterBind();
}

Task<> CharacterModelCharacterSettingSceneModel::Leave(std::optional<CharacterId> chosen)
{
    // The screen below and the index are fetched while this screen is still up, because both are
    // needed after it has left.
    const Ref<IPresenter> below = ScreenBelow();
    const int index = sceneDataPack->GetData<CharacterModelCharacterSettingSceneDataPack>().index;
    const bool hasLeft = co_await LeaveScreen();
    // Null if the screen below doesn't take characters; the choice is then dropped without a
    // message.
    auto* opener = dynamic_cast<ICharacterSettingUpdater*>(below.Get());
    if (hasLeft && opener && chosen)
        opener->OnSetCharacterSettingScene(*chosen, index);
}

void CharacterModelCharacterSettingSceneView::Initialize()
{
    SetUpWindow<CharacterModelCharacterSettingSceneView>();
    // Without a tap in the list before it, this returns the character that the window opened with.
    selectBtn->OnClick.Set(Bind(this, [this] { OnChoose(characterId); }));
    closeBtn->OnClick.Set(Bind(this, [this] { CurtainCallBack(); }));
}

void CharacterModelCharacterSettingSceneView::Open(const CharacterModelCharacterSettingSceneDataPack& pack,
                                                   CharacterList characters)
{
    const bool isProfile = pack.openType == CharacterModelCharacterSettingSceneType::Profile;
    // Index 0 gives text 10400011 and index 1 gives 10400012; a profile has 10400013, whatever the
    // index.
    textUtil->SetLabelText(titleText, isProfile ? 10400013 : 10400011 + pack.index);
    characterId = selectedCharacterId = pack.characterId;
    contentsLoop->Init(std::move(characters),
                       {Bind(this, [this](const Own<CharacterData>& tapped) { SetCharacter(*tapped); })});
}

void CharacterModelCharacterSettingSceneView::SetCharacter(const CharacterData& tapped)
{
    characterId = tapped.characterId;
    // Emptying needs no select button. The 0 travels as a real choice, unlike the empty optional
    // that closing sends.
    if (characterId == CharacterId{})
        return OnChoose(characterId);
    // The entries are changed in place and then drawn again. The character from the opening loses
    // its holding mark, since another choice would free its place: opened on 5 with 7 elsewhere, a
    // tap on 9 selects 9, leaves 5 without a frame, and 7 keeps its own.
    for (const auto& entry : contentsLoop->InfoList()) {
        entry->isSelect = entry->characterId == characterId;
        if (entry->characterId == selectedCharacterId)
            entry->isHolding = false;
    }
    contentsLoop->UpdateContentList();
}

} // namespace k7n::Home
