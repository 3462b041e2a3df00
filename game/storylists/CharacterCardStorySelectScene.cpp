/*
 * Lists the released cards of one character and opens the story sections of the chosen one. When
 * the screen is bound, the model has the view draw the character, then reads the cards into plain
 * data and passes them to the list. A click travels from the row through the view to the model,
 * which notes the card in the scene's data pack before opening the next scene. That note lets the
 * same card be opened again without a click.
 */
#include "game/storylists/CharacterCardStorySelectScene.h"

#include "client/assets/DownLoadUtil.h"
#include "client/frame/AssetNames.h"
#include "client/frame/TimeManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/text/Label.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(CharacterCardStoryContent, LoopContent, btn, cardImage, defaultSprite, rarityFrame,
                   storyTitle, sectionCount, newMark, shadowObj)
REGISTER_COMPONENT(CharacterCardStoryContentLoop, BasicLoopList)
REGISTER_COMPONENT(CharacterCardStorySelectSceneView, View, defaultCanvasFadeController, labelReturnButton,
                   infoBar, cardList, characterBtn, characterImage, characterNameEng, characterNameJpn,
                   gradation, line, bg)
REGISTER_COMPONENT(CharacterCardStorySelectSceneLifeTimeScope, MVPLifetimeScope)

CardStories ReadCardStories(const ITable& table, const IUserData& userData, CharacterId characterId)
{
    // Read once for all cards; the loop below picks out those of each card.
    const auto records = userData.UserStoryTable->GetAllCharacterCardStoryData();
    CardStories cards;
    for (const MstCharacterCard& row : table.MstCharacterCardTable->All()) {
        if (row.CharacterId != characterId || !TimeManager::ValidTimeCheckWithoutEndTime(row.ReleaseDateTime))
            continue;
        CharacterCardStoryData card{.CharacterCardId = row.CharacterCardId,
                                    .cardRarityCode = row.CardRarityCode,
                                    .cardName = std::string(row.CharacterCardName)};
        // Cards the player lacks are listed too, but locked.
        card.isUnlock = userData.UserCharacterCardTable->FindById(row.CharacterCardId) != nullptr;
        card.sectionCount = static_cast<int>(
            table.MstCharacterCardStorySectionTable->FindByCharacterCardId(row.CharacterCardId).Count());
        for (const auto& record : records) {
            if (record->CharacterCardId != row.CharacterCardId)
                continue;
            // Each record stands for an opened section, and a single unread one marks the whole
            // card. Two records out of three sections, one of them unread, show as "2 / 3" with
            // the new mark.
            ++card.unlockSectionCount;
            card.isUnread = card.isUnread || !record->HasRead;
        }
        cards.push_back(std::move(card));
    }
    // Newest is judged by the id, not by the release date: 7, 30, 12 becomes 30, 12, 7.
    std::ranges::sort(cards, std::greater(), &CharacterCardStoryData::CharacterCardId);
    return cards;
}

void CharacterCardStoryContent::Init(const Callbacks& callbacks)
{
    // Reads info at the moment of the click, so a row that has been given another card since
    // reports that one. The callbacks are copied because the handler outlives this call.
    btn->OnClick.Set({this, [this, callbacks] { callbacks[0](info); }});
}

void CharacterCardStoryContent::ShowData()
{
    const auto rarity = static_cast<std::size_t>(info.cardRarityCode);
    // Rarity codes count from 1 and frames from 0, so code 3 lights the frame at index 2. A code
    // of 0 or beyond the last frame lights none.
    for (std::size_t i = 0; i < rarityFrame.size(); ++i)
        rarityFrame[i]->SetActive(i + 1 == rarity);
    storyTitle->SetText(info.cardName);
    sectionCount->SetText(std::to_string(info.unlockSectionCount) + " / " +
                          std::to_string(info.sectionCount));
    // A card without sections would read "0 / 0", so the label is hidden.
    sectionCount->GetNode().SetActive(info.sectionCount != 0);
    newMark->SetActive(info.isUnread);
    shadowObj->SetActive(!info.isUnlock);
    btn->SetInteractable(info.isUnlock);
    picture.Show(cardImage, Util::GetCardStoryBannerFileName(info.CharacterCardId), defaultSprite);
}

void CharacterCardStorySelectSceneModel::AfterBind()
{
    // Both calls go through delegates that the presenter sets, so the binding has to be done
    // before this runs.
    Init(Pack().characterId);
    OnRefreshScrollView(ReadCardStories(*table, *userData, Pack().characterId), Pack().initialSelectedCardId);
    Model::AfterBind();
}

void CharacterCardStorySelectSceneModel::OpenCharacterStorySection(const CharacterCardStoryData& card)
{
    // The button of a locked card is off already; this keeps the rule for other callers too.
    if (!card.isUnlock)
        return;
    // Must be set before the overload below is called, since that takes the card from the pack
    // alone.
    Pack().selectedCardId = card.CharacterCardId;
    OpenCharacterStorySection();
}

void CharacterCardStorySelectSceneModel::OpenCharacterStorySection()
{
    // The zero id means that no card has been chosen yet, and then nothing opens.
    if (Pack().selectedCardId != CharacterCardId{})
        sceneLoaderManager->OpenCharacterCardStorySectionSelectScene(Pack().selectedCardId);
}

void CharacterCardStorySelectSceneModel::OpenCharacterProfile()
{
    sceneLoaderManager->OpenStaffDataProfileSceme(Pack().characterId,
                                                  StaffData::StaffDataProfileOpenType::CharacterStory);
}

void CharacterCardStorySelectSceneModel::Close()
{
    RefreshMissionList(*sceneLoader);
    LeaveScreen().Forget();
}

void CharacterCardStorySelectSceneView::Initialize()
{
    infoBar->Initialize(StoryMeans());
    labelReturnButton->SetCallBack(Bind(this, [this] { Close(); }));
    // The profile opens on a long press, and the sound is played by this handler.
    characterBtn->OnLongClick.Set(Bind(this, [this] {
        PlaySE(CommonSE::Select);
        OnCharacterBtnClick();
    }));
    // The list starts empty and is filled by RefreshScrollView. The one callback is what each row
    // calls as callbacks[0].
    cardList->Init(
        {}, {Bind(this, [this](const CharacterCardStoryData& card) { OnCharacterCardStorySelect(card); })});
}

void CharacterCardStorySelectSceneView::AfterBind()
{
    using Direction = DefaultCanvasFadeController::Direction;
    defaultCanvasFadeController->Show(IsStoryMenuOpen(*sceneLoader) ? Direction{4 | 8 | 16} : Direction::All)
        .Forget();
}

void CharacterCardStorySelectSceneView::Init(CharacterId characterId)
{
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(characterId);
    const engine::Color color = characterUtil->GetCharacterColor(characterId);
    characterImage->SetSprite(
        downLoadUtil->GetCharacterResourceData()->FindByCharacterId(characterId).bustUpChara_Img);
    // One name is too long for two lines of their own.
    constexpr CharacterId OnOneLine{20};
    // A copy, as the row is constant. Each space becomes a line break, so a name of two words
    // takes two lines.
    std::string name(character.CharacterNameEng);
    if (characterId != OnOneLine)
        std::ranges::replace(name, ' ', '\n');
    characterNameEng->SetText(name);
    characterNameJpn->SetText(character.CharacterNameJpn);
    gradation->SetColor(color);
    line->SetColor(color);
    // The background follows the character's group, while the gradation and the line have the
    // character's own color.
    bg->SetColor(DepartmentColor(character.CharacterGroupCode));
}

void CharacterCardStorySelectSceneView::RefreshScrollView(CardStories cards, CharacterCardId selected)
{
    cardList->RefreshInfoList(std::move(cards));
    // The list must hold the cards before it can go to one. The id alone is enough to find it,
    // because equality compares nothing else. On coming back the initial card is ignored, so the
    // list is not moved to it again.
    if (selected != CharacterCardId{} && !sceneDataPack->hasComeBack)
        cardList->SetSpecifiedInfo({.CharacterCardId = selected});
}

} // namespace k7n::Story
