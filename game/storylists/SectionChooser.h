#pragma once

#include "client/frame/services/Puzzle.h"
#include "client/ui/PopUp.h"
#include "game/storylists/SectionData.h"

namespace k7n::Story {

/// The way from a tap on a section to its story: past its bookmark, its puzzle and its voices, each with a
/// question of its own. All lists of sections go it.
class SectionChooser : public engine::Component
{
    COMPONENT(SectionChooser)

public:
    using Section = engine::Own<SectionData>;

    engine::Delegate<void(Section, bool isVoice, bool isSkip)> OnOpenStoryScene;
    /// Why a section is locked is the business of its kind.
    engine::Delegate<void(Section)> OnLocked;

    void Choose(const Section& section);

private:
    void AskForPuzzle(const Section& section);
    Task<> ShowStageInfo(Section section);
    void CheckVoice(const Section& section, bool isSkip);

    Inject<IStoryUtil> storyUtil;
    Inject<IStageUtil> stageUtil;
    Ref<PopUpContainer> popUpContainer;
};

} // namespace k7n::Story
