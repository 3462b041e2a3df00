/*
 * Shows the story sections of one card in a popup and handles the ways out of it. The model looks
 * up the card and its character, builds the title and hands id, title and sections to the view
 * through its Init delegate; the view fills its widgets and opens the window last. A locked
 * section ends up in ExplainLock, whose window can lead on to the spin or to card enhancement.
 * Both of those routes pass their screen change to SendMarks as a callback instead of opening the
 * screen directly.
 */
#include "game/storylists/CharacterCardStorySubSelectScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/packs/Cards.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/ui/MainButton.h"
#include "game/storylists/StoryWindows.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"

namespace k7n::Story {

REGISTER_COMPONENT(CharacterCardStorySubSelectSceneView, PopUpBase, popUpContainer, sectionChooser,
                   sectionList, closeBtn, cardThumbnail, cardStoryTitle, sectionCount, noStoryText)
REGISTER_COMPONENT(CharacterCardStorySubSelectSceneLifeTimeScope, MVPLifetimeScope)

void CharacterCardStorySubSelectSceneModel::AfterBind()
{
    const MstCharacterCard& card = table->MstCharacterCardTable->FindByCharacterCardId(Card());
    const MstCharacter& character = table->MstCharacterTable->FindByCharacterId(card.CharacterId);
    // The rarity text and the character name are joined with no space between them: rarity "R",
    // name "A" and card name "B" give "RA [B]".
    Init(Card(),
         std::string(Util::GetRarityString(static_cast<int>(card.CardRarityCode))) +
             std::string(character.CharacterNameJpn) + " [" + std::string(card.CharacterCardName) + "]",
         Reader().OfCard(Card()));
    Model::AfterBind();
}

void CharacterCardStorySubSelectSceneModel::TransToSpin()
{
    engine::WithoutResult(SendMarks(Bind(this, [this] { GoToSpin().Forget(); }))).Forget();
}

/// This window goes first: what is the newest screen afterwards is the spin.
Task<> CharacterCardStorySubSelectSceneModel::GoToSpin()
{
    // Taken before the wait, so that the rest of the coroutine uses no member of a model whose
    // screen has just been left.
    SceneLoaderManager& screens = *sceneLoaderManager;
    // If the screen could not be left, the spin is not opened either.
    if (co_await LeaveScreen())
        screens.OpenSpinSelectScene().Forget();
}

void CharacterCardStorySubSelectSceneModel::TransToCardEnhence()
{
    engine::WithoutResult(SendMarks(Bind(this, [this] {
        // Unlike the spin, this opens without leaving the window first.
        sceneLoaderManager->OpenCardEnhanceScene(Card(), Card::OpenTabType::StoryLv, true);
    }))).Forget();
}

void CharacterCardStorySubSelectSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<CharacterCardStorySubSelectSceneView>();
    closeBtn->OnClick.Set(Bind(this, &CharacterCardStorySubSelectSceneView::CurtainCallBack));
    Chooser().OnLocked = Bind(this, &CharacterCardStorySubSelectSceneView::ExplainLock);
    // The order of the two callbacks matters: the first is for choosing a section, the second for
    // toggling the favourite.
    sectionList->Init({}, {Bind(this, [this](const Section& section) { Chooser().Choose(section); }),
                           Bind(this, [this](const Section& section) { OnFavToggleCkick(section); })});
}

void CharacterCardStorySubSelectSceneView::Init(CharacterCardId id, const std::string& title,
                                                Sections sections)
{
    // Counted before the sections are moved into the list below, as are the size and the empty
    // check. Two open sections of three read "2/3".
    const auto open = std::ranges::count_if(sections, [](const auto& section) { return section->isUnlock; });
    cardStoryTitle->SetText(title);
    sectionCount->SetText(std::to_string(open) + "/" + std::to_string(sections.size()));
    noStoryText->SetActive(sections.empty()); // Simple cards have none.
    sectionList->RefreshInfoList(std::move(sections));
    picture.Show(cardThumbnail, Util::GetCardThumbnailFileName(id));
    OpenWindow().Forget();
}

void CharacterCardStorySubSelectSceneView::ExplainLock(const Section& section)
{
    auto* window = popUpContainer->CreatePopup<CharacterCardStoryUnlockWindow>();
    // With the previous section read, what remains is met by the spin or by enhancing the card, so
    // the window gets both routes. Otherwise it names the section to read first: a locked section
    // 3 gives 2.
    if (section->isPreSectionRead)
        window->InitUnlockWindow(OnTransToSpin, OnTransToCardEnhence);
    else
        window->InitPreSectionWindow(static_cast<int>(section->No()) - 1);
}

} // namespace k7n::Story
