/*
 * Gathers the story sections that have newly opened, lists them in a pop-up and takes the player
 * to the one that is pressed. The model flattens the four kinds of story into one list of
 * identifiers, marks them as told and hands them through the view to the pop-up, or leaves at once
 * if there are none. From the pop-up, control comes back to the model by one of two ways: a
 * pressed section opens its selection screen, while the OK button or the timer leads to Leave().
 * Titles, pictures and navigation all depend on how UnlockedStories() fills the identifiers.
 */
#include "game/storylists/StoryUnlockScene.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/ui/icons/CardContent.h"
#include "client/ui/icons/ItemContent.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "game/storylists/UnlockConditions.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Events.h"
#include "schema/master/Stories.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

REGISTER_COMPONENT(UnlockedStoryContent, LoopContent, thumbnailImage, mainStorySprite, cardContent,
                   charaIconContent, storyButton, storyTitleText)
REGISTER_COMPONENT(UnlockedStoryContentLoop, BasicLoopList)
REGISTER_COMPONENT(StoryUnlockPopUp, PopUpBase, unlockedStoryContentLoop, okButton)
REGISTER_COMPONENT(StoryUnlockSceneView, View, PopUpContainer)
REGISTER_COMPONENT(StoryUnlockSceneLifeTimeScope, MVPLifetimeScope)

std::vector<StoryIdentifier> UnlockedStories(const NewStories& stories)
{
    // Each kind puts its ids in its own places, and the readers further down must match. Cards and
    // events leave the thread at 0 and keep their id as the chapter, so section 2 of card 1001
    // becomes (Card, 0, 1001, 2). A character's id goes in the thread, as its stories have
    // chapters of their own.
    std::vector<StoryIdentifier> all;
    for (const auto* s : stories.main)
        all.push_back(Identifier(StoryTypeCode::Main, s->MainStoryThreadNo, s->MainStoryChapterNo,
                                 s->MainStorySectionNo));
    for (const auto* s : stories.card)
        all.push_back(Identifier(StoryTypeCode::Card, 0, s->CharacterCardId, s->CharacterCardStorySectionNo));
    for (const auto* s : stories.character)
        all.push_back(Identifier(StoryTypeCode::Character, s->CharacterId, s->CharacterStoryChapterNo,
                                 s->CharacterStorySectionNo));
    for (const auto* s : stories.event)
        all.push_back(Identifier(StoryTypeCode::Event, 0, s->EventId, s->EventStorySectionNo));
    return all;
}

// A section

void UnlockedStoryContent::Init(const Callbacks& callbacks)
{
    // The section is read when the button is pressed, not now, so one handler serves whatever the
    // row holds by then. The callbacks are copied into it, and the first is the one
    // StoryUnlockPopUp::Init passes.
    storyButton->OnClick.Set({this, [this, callbacks] { callbacks[0](info); }});
}

void UnlockedStoryContent::ShowData()
{
    // All three displays are switched on every call, not just the wanted one, so a row that showed
    // a card before doesn't keep it when it turns to an event. Main stories and events share the
    // thumbnail.
    const bool isCard = info.Type == StoryTypeCode::Card;
    const bool isCharacter = info.Type == StoryTypeCode::Character;
    storyTitleText->SetText(Title());
    thumbnailImage->GetNode().SetActive(!isCard && !isCharacter);
    cardContent->GetNode().SetActive(isCard);
    charaIconContent->GetNode().SetActive(isCharacter);
    if (isCard)
        cardContent->SetInfo(As<CharacterCardId>(info.Chapter));
    else if (isCharacter)
        charaIconContent->SetInfo(As<CharacterId>(info.Thread), CharaIconType::ModelChara);
    else if (info.Type == StoryTypeCode::Main)
        picture.Show(thumbnailImage, mainStorySprite);
    else
        picture.Show(thumbnailImage, Util::GetEventStoryIconFileName(info.Chapter));
}

std::string UnlockedStoryContent::Title() const
{
    // The cast brings the different id types to one plain number that std::to_string takes.
    const auto number = [](auto id) { return std::to_string(static_cast<std::uint32_t>(id)); };
    const std::string section = number(info.Section);
    switch (info.Type) {
    case StoryTypeCode::Main: {
        const auto& chapter = table->MstMainStoryChapterTable->FindByMainStoryThreadNoAndMainStoryChapterNo(
            As<MainStoryThreadNo>(info.Thread), As<MainStoryChapterNo>(info.Chapter));
        return FilledText(
            *textUtil, 50000005,
            {{"{0}", number(info.Thread)}, {"{1}", std::string(chapter.TitleName)}, {"{2}", section}});
    }
    case StoryTypeCode::Card: {
        const auto& card =
            table->MstCharacterCardTable->FindByCharacterCardId(As<CharacterCardId>(info.Chapter));
        const auto& character = table->MstCharacterTable->FindByCharacterId(card.CharacterId);
        return FilledText(*textUtil, 50000006,
                          {{"{0}", std::string(Util::GetRarityString(static_cast<int>(card.CardRarityCode)))},
                           {"{1}", std::string(character.CharacterNameJpn)},
                           {"{2}", std::string(card.CharacterCardName)},
                           {"{3}", section}});
    }
    case StoryTypeCode::Character: {
        const auto& character = table->MstCharacterTable->FindByCharacterId(As<CharacterId>(info.Thread));
        // Chapter 0 stands for a story without chapters and leaves its place in the text empty:
        // chapter 0, section 3 fills in "" and "3", while chapter 2 fills in "2" and "3".
        return FilledText(*textUtil, 50000007,
                          {{"{0}", std::string(character.CharacterNameEng)},
                           {"{1}", info.Chapter == StoryTargetChapterId{} ? "" : number(info.Chapter)},
                           {"{2}", section}});
    }
    default:
        return FilledText(
            *textUtil, 50000008,
            {{"{0}", std::string(table->MstEventTable->FindByEventId(As<EventId>(info.Chapter)).EventTitle)},
             {"{1}", section}});
    }
}

// The pop-up

void StoryUnlockPopUp::Init(std::vector<StoryIdentifier> stories, StoryUnlockSceneType type)
{
    okButton->OnClick.Set(Bind(this, &StoryUnlockPopUp::CurtainCallBack));
    unlockedStoryContentLoop->Init(
        std::move(stories), {Bind(this, [this](const StoryIdentifier& section) {
            // Stops the timer before the pop-up makes way; otherwise it could run out meanwhile
            // and return to the screen below while the chosen one is being opened.
            autoClose.Cancel();
            // The section is captured by value, since the reference may no longer hold when the
            // inner function is called.
            MakeRoom(Bind(this, [this, section] { OnClickStoryButtonAction(section); }));
        })});
    // Not waited for, so the time of CloseByItself() starts to count while the window is still
    // opening.
    OpenWindow().Forget();
    if (type == StoryUnlockSceneType::AutoProcess)
        CloseByItself().Forget();
}

Task<> StoryUnlockPopUp::CloseByItself()
{
    // Linked to the pop-up's own end, so the wait stops both when a section is pressed and when
    // the pop-up is destroyed.
    autoClose = engine::CancellationSource::Linked({DestroyToken()});
    co_await engine::Delay(AutoCloseTime, autoClose.Token());
    CurtainCallBack();
}

// The screen

void StoryUnlockSceneModel::AfterBind()
{
    Model::AfterBind();
    // Has to be read before CacheStory() below. The list holds plain identifiers, not the pointers
    // of NewStories, so it doesn't depend on those records afterwards.
    const auto stories = UnlockedStories(storyUtil->GetNewStory());
    storyUtil->CacheStory(); // So that nothing is told twice.
    if (stories.empty())
        return ReturnScene();
    InitPopUpAction(stories, sceneDataPack->GetData<StoryUnlockSceneDataPack>().StoryUnlockSceneType);
}

Task<> StoryUnlockSceneModel::Leave()
{
    // This and the screen below are put in locals before the wait, because the model may go
    // together with its screen; past that point no member is touched.
    IResultUtil& results = *resultUtil;
    const Ref<IPresenter> below = ScreenBelow();
    // If the screen wasn't left, neither the results nor the screen below are told anything.
    if (!co_await LeaveScreen())
        co_return;
    results.OnCloseResult();
    // Gives null both when there is no screen below and when that screen doesn't take part in
    // this, and then the call is skipped.
    if (auto* updater = dynamic_cast<IStoryUnlockSceneUpdater*>(below.Get()))
        updater->AfterStoryUnlockScene();
}

void StoryUnlockSceneModel::OpenStorySelectScene(StoryIdentifier section)
{
    switch (section.Type) {
    case StoryTypeCode::Main:
        return OpenMainStory(section);
    case StoryTypeCode::Card: {
        // The scene needs the character as well, which the identifier doesn't carry, so it is
        // looked up from the card.
        const auto card = As<CharacterCardId>(section.Chapter);
        return sceneLoaderManager->OpenCharacterCardStorySelectSceneAtStoryUnLockScene(
            card, table->MstCharacterCardTable->FindByCharacterCardId(card).CharacterId);
    }
    case StoryTypeCode::Character:
        return sceneLoaderManager->OpenCharacterStorySelectSceneAtStoryUnLockScene(
            As<CharacterId>(section.Thread));
    case StoryTypeCode::Event:
        return sceneLoaderManager->OpenEventStorySelectSceneAtStoryUnLockScene(As<EventId>(section.Chapter));
    }
}

/// A chapter that can't be opened yet gives way to the last one that can.
void StoryUnlockSceneModel::OpenMainStory(StoryIdentifier section)
{
    // Pairs compare by thread first and by chapter second. With records (1, 3) and (2, 1) the last
    // is (2, 1): a wish for (2, 4) becomes (2, 1), but (1, 5) stays, as it comes before.
    std::pair chapter{As<MainStoryThreadNo>(section.Thread), As<MainStoryChapterNo>(section.Chapter)};
    std::pair<MainStoryThreadNo, MainStoryChapterNo> last{};
    for (const auto& record : userData->UserStoryTable->GetAllMainStoryData())
        last = std::max(last, {record->MainStoryThreadNo, record->MainStoryChapterNo});
    // Without any records the last one is still (0, 0), and the wanted chapter is kept rather than
    // replaced by that.
    if (last != std::pair<MainStoryThreadNo, MainStoryChapterNo>{} && chapter > last)
        chapter = last;
    sceneLoaderManager->OpenMainStorySectionSelectSceneAtStoryUnLockScene(chapter.first, chapter.second);
}

void StoryUnlockSceneView::InitPopUp(std::vector<StoryIdentifier> stories, StoryUnlockSceneType type)
{
    auto* popUp = PopUpContainer->CreatePopup<StoryUnlockPopUp>();
    // Both actions are set before Init(), which opens the window and may start the timer that ends
    // in one of them.
    popUp->OnClickStoryButtonAction = OpenStorySelectSceneAction;
    popUp->ReturnSceneAction = ReturnSceneAction;
    popUp->Init(std::move(stories), type);
}

} // namespace k7n::Story
