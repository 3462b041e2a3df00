/*
 * Sends the changed favourites before the player leaves a list or starts a story, and goes on only
 * if that succeeds. Close and OpenStoryScene both run through SendMarks and differ in the step
 * they hand it. The view passes taps to the chooser and hearts to the model, whose marks the next
 * sending picks up.
 */
#include "game/storylists/SectionScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/services/Missions.h"
#include "client/net/Api.h"
#include "client/ui/MainButton.h"
#include "engine/core/Once.h"

namespace k7n::Story {

COMPONENT_FIELDS(SectionSceneView, View, defaultCanvasFadeController, popUpContainer, labelReturnButton,
                 sectionList, sectionChooser, infoBar)

Task<bool> SectionSceneModel::SendMarks(Delegate<void()> next)
{
    // Turns away a second tap while the first is still sending. As the calls flip marks, sending
    // them twice would undo them.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return false;
    // Holds the marks for as long as the sending waits, whatever becomes of the screen's data
    // meanwhile.
    const engine::Own<FavoriteMarks> marks(&Marks());
    const bool isTold = co_await marks->Send(*apiManager, *userData);
    if (!isTold)
        co_return false;
    // The next step is handed to the mission call here instead of being run directly, so it must
    // not be called a second time.
    if (marks->HasSent() && ReportsFavorites())
        missionUtil->MissionCompleteAPI({{.missionType = MissionType::StoryFavorite}}, next);
    else
        next();
    co_return true;
}

Task<> SectionSceneModel::SendAndLeave()
{
    return engine::WithoutResult(SendMarks(Bind(this, [this] { Leave(); })));
}

Task<> SectionSceneModel::Play(Section section, bool isVoice, bool isSkip)
{
    return engine::WithoutResult(SendMarks(Bind(this, [this, section, isVoice, isSkip] {
        BeforeStory();
        storyUtil->PlayStory(section->section,
                             {.isVoice = isVoice,
                              .isSkipPuzzle = isSkip,
                              .isPuzzleStory = section->isPuzzleStory,
                              .hasRead = !section->isUnread},
                             {});
    })));
}

void SectionSceneModel::Leave()
{
    RefreshMissionList(*sceneLoader);
    LeaveScreen().Forget();
}

void SectionSceneView::Initialize()
{
    infoBar->Initialize(StoryMeans());
    labelReturnButton->SetCallBack(Bind(this, [this] { OnClose(); }));
    // The order is fixed by SectionContent, which takes the first callback for a tap and the
    // second for a heart.
    sectionList->Init(
        {}, {Bind(sectionChooser.Get(), [this](const Section& section) { Chooser().Choose(section); }),
             Bind(this, [this](const Section& section) { OnFavToggleCkick(section); })});
}

} // namespace k7n::Story
