#pragma once

#include "client/ui/QuestionPopUp.h"
#include "client/ui/SimpleToggle.h"
#include "engine/text/Label.h"

namespace k7n {
class ITextUtil;
}

namespace k7n::Puzzle {

class Play;
class PuzzlePuppetCharacter;
class TargetPanel;

/// A question or a notice within a play. Texts are numbers of the master data; without one for `cancel`, that
/// button is left out.
class PuzzleQuestionPopUp : public QuestionPopUp
{
    COMPONENT(PuzzleQuestionPopUp)

public:
    struct Texts
    {
        int title = 0;
        int text = 0;
        int ok = 100045;
        int cancel = 0;
        bool needsAnswer = false; ///< A tap beside it does nothing.
    };
    /// The same as plain texts, for what only this app has to say.
    struct PlainTexts
    {
        std::string title;
        std::string text;
        std::string ok;
        std::string cancel;
    };
    /// True for the first button.
    Task<bool> Ask(const Texts& texts);
    Task<bool> Ask(const PlainTexts& texts);

private:
    void SetHasChoice(bool value);

    Inject<ITextUtil> textUtil;
    Ref<engine::Label> TitleText;
    Ref<engine::Label> Text;
    engine::Optional<engine::Image> person; ///< Asks, or is sorry for what a notice tells.
    Own<engine::Sprite> noticeSprite;
};

/// After a lost play: what was reached, and what was still missing.
class PuzzleGameOverPopUp final : public PuzzleQuestionPopUp
{
    COMPONENT(PuzzleGameOverPopUp)

public:
    Task<bool> Ask(const Texts& texts, Play& play, PuzzlePuppetCharacter& character);

private:
    Ref<engine::Node> leader;
    Ref<engine::Label> scoreText;
    Ref<engine::Label> maxComboText;
    Ref<TargetPanel> targetPanel;
};

/// A question with a tick for not being asked again.
class PuzzleCheckBoxPopup : public QuestionPopUp
{
    COMPONENT(PuzzleCheckBoxPopup)

public:
    struct Info
    {
        int TitleTextId = 0;
        int DescriptionTextId = 0;
        int OkTextId = 0;
        int CancelTextId = 0;
    };
    /// The tick counts only with a yes.
    struct Answer
    {
        bool isWanted = false;
        bool isChecked = false;
    };
    Task<Answer> Ask(Info info);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleText;
    Ref<engine::Label> descriptionText;
    Ref<SimpleToggle> checkBox;
};

/// Which buttons of a play work; the others are grey.
struct PuzzleMenuButtonCondition
{
    bool AutoButtonIsActive = false;
    bool LoopButtonIsActive = false;
    bool GiveupButtonIsActive = false;
    bool RetryButtonIsActive = false;
    bool GimmickButtonIsActive = false;
    bool SkillButtonIsActive = false;
};

/// What the player can do while a play stands still. It stays until something final is chosen.
class PuzzleMenuPopup : public PopUpBase
{
    COMPONENT(PuzzleMenuPopup)

public:
    struct Actions
    {
        Delegate<void()> showGimmicks;
        Delegate<void()> showSkills;
        Delegate<void()> retry;
        Delegate<void()> retire;
        Delegate<void()> restart;
    };
    void Open(const Actions& actions, const PuzzleMenuButtonCondition& condition);
    void CurtainCallBack() override { restartAction(); }

private:
    Ref<MainButton> gimmickButton;
    Ref<MainButton> skillButton;
    Ref<MainButton> retryButton;
    Ref<MainButton> retireButton;
    Ref<MainButton> restartButton;
    Delegate<void()> restartAction;
};

/// Before a loop of plays: what it does, and whether it goes on with the same items.
class PuzzleLoopStartPopup : public QuestionPopUp
{
    COMPONENT(PuzzleLoopStartPopup)

public:
    struct Answer
    {
        bool isWanted = false;
        bool useSameItems = false;
    };
    Task<Answer> Ask();

private:
    Ref<SimpleToggle> autoUseSameItemsToggle;
};

} // namespace k7n::Puzzle
