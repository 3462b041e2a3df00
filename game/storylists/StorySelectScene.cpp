/*
 * Fills the story menu and carries its clicks. Once bound, the model sends out the unread counts,
 * the event picture and, if one was stored, the story that was cut short; the view turns these
 * into marks, the place of the strips and a pop-up, and lets the strips run in. Clicks go the
 * other way, through the view's delegates to the model, which opens the next screen or plays the
 * stored story. All these delegates are called without a check, so they have to be set before
 * AfterBind runs.
 */
#include "game/storylists/StorySelectScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/packs/Stories.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/stories/StoryRecords.h"
#include "client/ui/MainButton.h"
#include "client/user/InAppNotificationTable.h"
#include "client/user/UserData.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "game/storylists/StoryWindows.h"
#include "schema/ITable.h"
#include "schema/master/Events.h"
#include "schema/messages/Stories.h"

namespace k7n::Story {

using engine::Tweens;

REGISTER_COMPONENT(LastStoryWindow, QuestionPopUp, taskKillInfoText, lastStoryInfoText)
REGISTER_COMPONENT(StorySelectSceneView, View, defaultCanvasFadeController, popUpContainer, labelReturnButton,
                   mainStory, characterStory, cardStory, eventStory, eventImage, strips, favoriteBtn,
                   bookMarkBtn)
REGISTER_COMPONENT(StorySelectSceneLifeTimeScope, MVPLifetimeScope)

UnreadCounts UnreadCounts::Of(const IUserData& userData)
{
    const auto count = [](const auto& records) {
        return static_cast<int>(
            std::ranges::count_if(records, [](const auto& record) { return !record->HasRead; }));
    };
    const auto& stories = *userData.UserStoryTable;
    return {.main = count(stories.GetAllMainStoryData()),
            .character = count(stories.GetAllCharacterStoryData()),
            .card = count(stories.GetAllCharacterCardStoryData()),
            .event = count(stories.GetAllEventStoryData())};
}

std::optional<std::string> FeaturedEventPicture(const ITable& table)
{
    const engine::DateTime now = TimeManager::GetActualServerTime();
    const auto isRunning = [now](const MstEvent& event) { return event.EndTime >= now; };
    const MstEvent* featured = nullptr;
    for (const MstEvent& event : table.MstEventTable->All()) {
        if (event.OpenStartTime > now)
            continue;
        // The first candidate wins. After that a running event beats an ended one; of two running
        // ones the later start wins, of two ended ones the later end. On the 10th, an event from
        // the 1st to the 5th gives way to one from the 3rd to the 12th, and that one to another
        // from the 8th to the 15th. On equal times the later row of the table wins.
        const bool isBetter = !featured || isRunning(event) != isRunning(*featured)
                                  ? !featured || isRunning(event)
                              : isRunning(event) ? event.OpenStartTime >= featured->OpenStartTime
                                                 : event.EndTime >= featured->EndTime;
        if (isBetter)
            featured = &event;
    }
    if (!featured)
        return {};
    // An event without a story row isn't the same as no event: it gives an empty name, which keeps
    // the event strip and leaves its picture alone, while nullopt hides the strip.
    const auto* story = table.MstEventStoryTable->TryFindByEventId(featured->EventId);
    return story ? std::string(story->StoryButtonFileName) : std::string();
}

void LastStoryWindow::Init(const LastStoryData& last, Delegate<void()> onPlayLastStory)
{
    // A status other than the two named here falls back to the text that plain stories use.
    const int text = !last.isPuzzleStory                                        ? 50100055
                     : last.puzzleStoryStatus == PuzzleStoryStatus::InPuzzle    ? 50100056
                     : last.puzzleStoryStatus == PuzzleStoryStatus::AfterPuzzle ? 50100057
                                                                                : 50100055;
    textUtil->SetLabelText(taskKillInfoText, text);
    lastStoryInfoText->SetText(storyUtil->GetStoryTitleName(
        last.storyTypeCode, last.storyTargetBaseId, last.storyTargetChapterId, last.storyTargetSectionNo));
    Open(std::move(onPlayLastStory));
}

// The model

void StorySelectSceneModel::AfterBind()
{
    // PlayPuzzle in the team screen switches these notifications off; this menu switches them on
    // again.
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
    SetUnreadCount();
    const auto picture = FeaturedEventPicture(*table);
    OnSetBtns(picture.has_value(), picture.value_or(""));
    Model::AfterBind();
    if (Util::CheckPP(LastStoryKey)) {
        const auto last = Util::GetObject<LastStoryData>(LastStoryKey);
        // Deleted before it is offered, so the offer comes up once, whatever the player answers,
        // and a section that is gone doesn't linger in the store.
        Util::Delete(LastStoryKey);
        // Its section may have left the master data since.
        if (FindSectionRow(*table, {last.storyTypeCode, last.storyTargetBaseId, last.storyTargetChapterId,
                                    last.storyTargetSectionNo}))
            OnShowLastStoryData(last);
    }
    ShowUIAnimation();
}

void StorySelectSceneModel::SetUnreadCount()
{
    OnRefreshStoryInfo(UnreadCounts::Of(*userData));
}

void StorySelectSceneModel::ReturnScene()
{
    // Looked up before leaving, while this screen still marks what lies below it.
    const Ref<IPresenter> home = ScreenBelow();
    LeaveScreen().Forget();
    if (home)
        home->Refresh();
}

void StorySelectSceneModel::OpenMainStory()
{
    sceneLoaderManager->OpenMainStoryChpaterSelectScene().Forget();
}

void StorySelectSceneModel::OpenCharacterStory()
{
    sceneLoaderManager
        ->OpenStoryCharacterSelectScene(CharacterSelectOpenType::Character, CharacterGroupCode::NotSetGroup)
        .Forget();
}

void StorySelectSceneModel::OpenCharacterCardStory()
{
    sceneLoaderManager
        ->OpenStoryCharacterSelectScene(CharacterSelectOpenType::CharacterCard,
                                        CharacterGroupCode::NotSetGroup)
        .Forget();
}

void StorySelectSceneModel::OpenEventStory()
{
    sceneLoaderManager->OpenEventStorySelectScene().Forget();
}

void StorySelectSceneModel::OpenFavorite()
{
    sceneLoaderManager->OpenScene("StoryFavoriteSelectScene", LoadSceneMode::Additive);
}

void StorySelectSceneModel::OpenBookmark()
{
    sceneLoaderManager->OpenBookmarkScene();
}

void StorySelectSceneModel::PlayLastStory(LastStoryData last)
{
    // A story that was read before doesn't call the read API again at its end.
    storyUtil->PlayStory(
        {last.storyTypeCode, last.storyTargetBaseId, last.storyTargetChapterId, last.storyTargetSectionNo},
        {.isVoice = last.isVoice,
         .isSkipPuzzle = last.isSkip,
         .isPuzzleStory = last.isPuzzleStory,
         .isCallReadAPIAtEnd = !last.hasRead,
         .hasRead = last.hasRead},
        {});
}

// The view

void StorySelectSceneView::Initialize()
{
    labelReturnButton->SetCallBack(k7n::Bind(this, [this] { ReturnToHomeScene(); }));
    Bind(mainStory, OpenMainStory);
    Bind(characterStory, OpenCharacterStory);
    Bind(cardStory, OpenCharacterCardStory);
    Bind(eventStory, OpenEventStory);
    favoriteBtn->OnClick.Set(k7n::Bind(this, [this] { OpenFavoriteStory(); }));
    bookMarkBtn->OnClick.Set(k7n::Bind(this, [this] { OpenBookMark(); }));
}

void StorySelectSceneView::Bind(const Strip& strip, engine::Delegate<void()>& action)
{
    // Holds a reference to the view's delegate, not a copy, so what the presenter assigns after
    // Initialize is what the click calls. The delegate has to live as long as the button.
    strip.button->OnClick.Set(k7n::Bind(this, [&action] { action(); }));
    strip.group->SetAlpha(0);
}

void StorySelectSceneView::AfterBind()
{
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::Story, popUpContainer);
}

void StorySelectSceneView::RefreshStoryInfo(UnreadCounts unread)
{
    mainStory.newMark->SetActive(unread.main != 0);
    characterStory.newMark->SetActive(unread.character != 0);
    cardStory.newMark->SetActive(unread.card != 0);
    eventStory.newMark->SetActive(unread.event != 0);
}

void StorySelectSceneView::SetBtns(bool isEventOpen, const std::string& fileName)
{
    eventStory.group->GetNode().SetActive(isEventOpen);
    // Without the event strip the others would sit off the middle, so the row moves by half of
    // that strip's width: 300 wide gives a shift of 150.
    strips->SetAnchoredPosition({isEventOpen ? 0.0F : eventStory.group->GetNode().Size().x / 2, 0});
    if (!fileName.empty())
        eventPicture.Show(eventImage, fileName);
}

/// The strips run in by turns, from above and from below, and stop with their frame in the middle.
Task<> StorySelectSceneView::Show()
{
    constexpr float Distance = 1200;
    constexpr float Seconds = 0.3F;
    defaultCanvasFadeController->Show().Forget();
    bool isFromAbove = true;
    // The sides alternate along this list: the main and card strips start 1200 above their places,
    // the character and event strips 1200 below.
    for (const Strip* strip : {&mainStory, &characterStory, &cardStory, &eventStory}) {
        engine::Node& node = strip->group->GetNode();
        // Read before the strip is moved away, since this is where its tween ends. For the same
        // reason Show mustn't run again while strips still move: it would take a halfway point for
        // the resting place.
        const engine::Vec2 place = node.AnchoredPosition();
        node.SetAnchoredPosition(place + engine::Vec2{0, isFromAbove ? Distance : -Distance});
        Tweens::Fade(strip->group.Get(), 1, Seconds).SetEase(engine::Ease::OutSine);
        Tweens::Move(&node, place, Seconds).SetEase(engine::Ease::OutCubic);
        isFromAbove = !isFromAbove;
        // Staggers the strips, as the tweens above aren't awaited. The token ties the wait to the
        // life of the view.
        co_await engine::Delay(50, DestroyToken());
    }
}

void StorySelectSceneView::ShowLastStoryData(LastStoryData last)
{
    popUpContainer->CreatePopup<LastStoryWindow>()->Init(
        last, k7n::Bind(this, [this, last] { OnPlayLastStory(last); }));
}

} // namespace k7n::Story
