/*
 * Shows a story and puts the reader's questions, while the presenter ties the view to the model.
 * The model calls the view to load, play and clear away; the view calls the model when the reader
 * skips, puts a bookmark or chooses a team. Most of the work is passed on to the story controller
 * and its menu. LoadStory has to come before PlayStory and before IsFavorite is asked, as it sets
 * up both the story and the menu.
 */
#include "client/assets/Resources.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryMenu.h"
#include "game/stories/StoryScene.h"
#include "game/stories/StoryUtil.h"
#include "game/stories/TitleCommandPlayer.h"

namespace k7n::Story {

REGISTER_COMPONENT(StoryCommonPopup, QuestionPopUp, MainText)
REGISTER_COMPONENT(StorySceneView, View, storyController, popUpContainer, puzzleStoryStageBackground,
                   teamButton)
REGISTER_COMPONENT(StorySceneLifeTimeScope, MVPLifetimeScope)

void StoryCommonPopup::SetText(const std::string& text, bool hasCancel)
{
    MainText->SetText(text);
    // The button's state also serves as memory: CurtainCallBack reads it to choose between closing
    // and confirming.
    cancelBtn->GetNode().SetActive(hasCancel);
}

void StoryCommonPopup::CurtainCallBack()
{
    cancelBtn->GetNode().IsActiveSelf() ? Close() : OkBtn_OnClick();
}

void StorySceneView::Initialize()
{
    storySceneDataPack = &sceneDataPack->GetData<StorySceneDataPack>();
}

// The stage

Task<> StorySceneView::LoadStory(Own<ScriptResource> script, std::string voices)
{
    StoryMenuController& menu = *storyController->menuController;
    // What goes in here comes out of IsFavorite until the heart is tapped, so an untouched heart
    // leads to no call at the end.
    menu.Init(storyUtil->IsStoryFavorite(storySceneDataPack->Identifier),
              storySceneDataPack->TutorialStoryType);
    menu.SetMenuActions(Bind(this, &StorySceneView::ShowSkipWindow),
                        Bind(this, &StorySceneView::ShowBookmarkWindow));
    // The thread is a matter of the main story; for other kinds it stays as it was.
    if (storySceneDataPack->Identifier.Type == StoryTypeCode::Main)
        storyController->thread = static_cast<MainStoryThreadNo>(storySceneDataPack->Identifier.Thread);
    const StoryLoadStatus status = co_await storyController->LoadStory(std::move(script), {std::move(voices)},
                                                                       storySceneDataPack->IsPlayVoice);
    // After loading and before PlayStory, so the place is known when the story starts.
    storyController->SetBookmark(storySceneDataPack->BookmarkCommandId, storySceneDataPack->Choices);
    // False until here, so the model also reads a load that was never begun as a failure.
    isLoaded = status == StoryLoadStatus::Success;
}

Task<> StorySceneView::PlayStory(Delegate<void()> resumed)
{
    // The task is taken first and awaited last. Awaiting it at once would hold `resumed` back
    // until the story is over.
    const Task<> story = storyController->PlayStory();
    ReportWhenResumed(std::move(resumed)).Forget();
    co_await story;
}

Task<> StorySceneView::ReportWhenResumed(Delegate<void()> resumed)
{
    co_await storyController->WaitUntilResumed();
    resumed();
}

void StorySceneView::SetEpisode(std::string kind, std::string title)
{
    storyController->titleCommandPlayer->SetEpisode(std::move(kind), std::move(title));
}

bool StorySceneView::IsFavorite() const
{
    return storyController->menuController->IsFavorite();
}

BookmarkData StorySceneView::GetBookmark() const
{
    BookmarkData bookmark;
    // Just the place within the story; the model adds which story it is.
    bookmark.storyCommandId = storyController->CurrentCommandId();
    bookmark.choices = storyController->Choices();
    return bookmark;
}

void StorySceneView::ShowStageBackground(Own<engine::Sprite> background)
{
    // The story makes room for the still picture: cleared first, then switched off as a whole.
    storyController->ClearScreen();
    storyController->GetNode().SetActive(false);
    puzzleStoryStageBackground->SetSprite(std::move(background));
    puzzleStoryStageBackground->GetNode().SetActive(true);
    // ChooseTeam has to be bound by now, which the presenter does in BindToView.
    teamButton->OnClick.Set(ChooseTeam);
}

// Questions

StoryCommonPopup* StorySceneView::MakePopUp()
{
    return popUpContainer->CreatePopup<StoryCommonPopup>();
}

void StorySceneView::ShowSkipWindow()
{
    const bool isPrologue = storySceneDataPack->TutorialStoryType == TutorialStoryType::PrologueTutorial;
    StoryCommonPopup* popUp = MakePopUp();
    // The prologue has a question of its own. Both can be cancelled.
    popUp->SetText(textUtil->GetText(isPrologue ? 50200027 : 50200009), true);
    popUp->Open(Bind(this,
                     [this] {
                         // The flag comes before the skip, since skipping brings the story to its
                         // end, where the model reports whether it was skipped.
                         SetSkipFlagAction();
                         storyController->SkipStory();
                     }),
                Bind(this, [this] { storyController->menuController->ResumeAutoMode(); }));
}

/// There is one bookmark for each kind of story: a new one takes the old one's place.
void StorySceneView::ShowBookmarkWindow()
{
    const StoryIdentifier section = storySceneDataPack->Identifier;
    const auto bookmarks = Util::LoadDict<StoryTypeCode, BookmarkData>(BookmarksKey);
    const BookmarkData* old = bookmarks.Find(section.Type);
    // The title names the story whose bookmark would be lost, or the present one if none is kept.
    // With a bookmark in chapter 2 and the reader in chapter 5, the question names chapter 2.
    const std::string title =
        old ? storyUtil->GetStoryTitleName(section.Type, old->storyTargetBaseId, old->storyTargetChapterId,
                                           old->storyTargetSectionNo)
            : storyUtil->GetStoryTitleName(section.Type, section.Thread, section.Chapter, section.Section);
    StoryCommonPopup* popUp = MakePopUp();
    // `old` also decides on the cancel button: replacing a bookmark can be refused, while a first
    // one is simply announced.
    popUp->SetText(Util::ReplaceAll(textUtil->GetText(old ? 50200011 : 50200010), "{0}", title), old);
    // Confirming leaves the screen, so the auto mode is resumed only on cancel.
    popUp->Open(Bind(this, [this] { BookmarkAction().Forget(); }),
                Bind(this, [this] { storyController->menuController->ResumeAutoMode(); }));
}

void StoryScenePresenter::BindToModel()
{
    // Each delegate the model declares gets its method of the view here; a new one needs its line
    // too, or the model would call an unbound one.
    model->LoadStory = Bind(view, &StorySceneView::LoadStory);
    model->IsLoaded = Bind(view, &StorySceneView::IsLoaded);
    model->PlayStory = Bind(view, &StorySceneView::PlayStory);
    model->SetEpisode = Bind(view, &StorySceneView::SetEpisode);
    model->OnGetBookmark = Bind(view, &StorySceneView::GetBookmark);
    model->IsFavorite = Bind(view, &StorySceneView::IsFavorite);
    model->ShowStageBackground = Bind(view, &StorySceneView::ShowStageBackground);
}

void StoryScenePresenter::BindToView()
{
    view->SetSkipFlagAction = Bind(model, &StorySceneModel::SetSkipFlag);
    view->BookmarkAction = Bind(model, &StorySceneModel::PutBookmark);
    // Wrapped because OpenSupportScene gives a task with a result, while the button wants neither.
    view->ChooseTeam = Bind(model, [this] { model->OpenSupportScene().Forget(); });
}

} // namespace k7n::Story
