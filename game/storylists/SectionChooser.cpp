/*
 * Leads a tapped section through the windows that stand before its story, and ends in
 * OnOpenStoryScene, or in OnLocked when the section isn't open. A bookmark needs only its
 * confirmation; other sections pass the puzzle first, if they have one, and then the choice of
 * voices. Each window carries the path on in its callback, which holds the section itself, so no
 * step is remembered in the component.
 */
#include "game/storylists/SectionChooser.h"

#include "client/ui/TouchBlock.h"
#include "game/storylists/StoryWindows.h"

namespace k7n::Story {

REGISTER_COMPONENT(SectionChooser, engine::Component, popUpContainer)

void SectionChooser::Choose(const Section& section)
{
    const StoryIdentifier& id = section->section;
    // The order decides: a locked section never gets further, and a bookmarked one skips both the
    // puzzle and the voice question.
    if (!section->isUnlock)
        OnLocked(section);
    else if (section->isBookMark)
        popUpContainer->CreatePopup<StoryBookmarkConfirmWindow>()->Init(
            Bind(this, [this, section] { OnOpenStoryScene(section, false, false); }),
            storyUtil->GetStoryTitleName(id.Type, id.Thread, id.Chapter, id.Section));
    else if (!section->isPuzzleStory)
        CheckVoice(section, false);
    else if (section->isUnread)
        ShowStageInfo(section).Forget();
    else
        AskForPuzzle(section);
}

void SectionChooser::AskForPuzzle(const Section& section)
{
    popUpContainer->CreatePopup<StorySkipPuzzleWindow>()->Init(Bind(this, [this, section](bool isSkip) {
        if (isSkip)
            CheckVoice(section, true);
        else
            ShowStageInfo(section).Forget();
    }));
}

// Takes the section by value, as the coroutine outlives the caller's reference while it waits for
// the stage.
Task<> SectionChooser::ShowStageInfo(Section section)
{
    StoryStageData stage;
    stage.StoryTypeCode = section->section.Type;
    stage.StoryTargetBaseId = section->section.Thread;
    stage.StoryTargetChapterId = section->section.Chapter;
    stage.StoryTargetSectionNo = section->section.Section;
    stage.HasRead = !section->isUnread;
    {
        // The block ends the hold on touches before the window opens.
        const TouchBlock::Hold hold;
        stage.StageInfo =
            co_await stageUtil->GetStoryStageInfo(stage.StoryTypeCode, stage.StoryTargetBaseId,
                                                  stage.StoryTargetChapterId, stage.StoryTargetSectionNo, {});
    }
    popUpContainer->CreatePopup<StoryPuzzleStageInfoWindow>()->Init(
        stage, Bind(this, [this, section] { CheckVoice(section, false); }));
}

void SectionChooser::CheckVoice(const Section& section, bool isSkip)
{
    if (!section->isVoiceStory) {
        OnOpenStoryScene(section, false, isSkip);
        return;
    }
    popUpContainer->CreatePopup<StoryVoiceDLWindow>()
        ->Init(
            Bind(this, [this, section, isSkip](bool isVoice) { OnOpenStoryScene(section, isVoice, isSkip); }),
            section->section)
        .Forget();
}

} // namespace k7n::Story
