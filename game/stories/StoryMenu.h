/*
 * Declares the heart and the menu that the story screen drives. The menu holds the story
 * controller for the modes, the heart for the mark and the button groups for its own movement. The
 * screen sets it up through Init and SetMenuActions, and asks IsFavorite when the story is left.
 */
#pragma once

#include "client/frame/Mvp.h"
#include "client/frame/services/Stories.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Label;
class LineLayoutGroup;
} // namespace engine

namespace k7n {
class ITextUtil;
class MainButton;
class SceneLoaderManager;
class SimpleToggle;
} // namespace k7n

namespace k7n::Story {

class StoryController;

/// The heart by which a reader marks a story.
class StoryMenuFavoriteToggle : public engine::Component
{
    COMPONENT(StoryMenuFavoriteToggle)

public:
    // Gets the new state on a tap, after the heart has been redrawn.
    engine::Delegate<void(bool)> OnClick;
    bool IsOn() const;
    /// Shows it as it is, without the effect.
    void SetIsOn(bool value);
    void SetButtonText(ITextUtil& textUtil);

protected:
    void Awake() override;

private:
    Task<> PlayTurnOnAnimation();
    void Show(bool isOn);

    Ref<SimpleToggle> toggle;
    Ref<engine::Node> effect;
    Ref<engine::Node> heartOff;
    Ref<engine::Node> heartOn;
    Ref<engine::Label> textOff;
    Ref<engine::Label> textOn;
};

/// What a reader can do besides reading.
class StoryMenuController : public engine::Component
{
    COMPONENT(StoryMenuController)

public:
    // Needed before Init, which already writes the modes into the story.
    void SetStory(StoryController* value) { story = value; }
    // Meant for one call per screen: it sets the handlers, closes the menu and hides it until
    // Show.
    void Init(bool isFavorite, TutorialStoryType tutorialStoryType);
    /// They open windows: the auto mode pauses meanwhile.
    void SetMenuActions(Delegate<void()> skip, Delegate<void()> bookmark);
    void Show();

    // Both methods also swap the two auto buttons, so the one in sight fits the mode.
    void StartAutoMode();
    void StopAutoMode();
    /// While a window is open.
    void PauseAutoMode();
    void ResumeAutoMode();
    // Ends the auto mode and closes the menu; StopMenu is the way back.
    void FastMode();
    void StopMenu();
    bool IsFavorite() const { return isFavorite; }

private:
    void OpenMenu() { MenuMove(true); }
    void CloseMenu() { MenuMove(false); }
    void MenuMove(bool open);
    void InactiveButtons();
    void ShowFullScreen();
    void ShowLog();
    void OpenOptionScene();

    Inject<ITextUtil> textUtil;
    Inject<SceneLoaderManager> sceneLoaderManager;

    Ref<MainButton> showMenuButton;
    Ref<MainButton> hideMenuButton;
    Ref<MainButton> fullScreenButton;
    Ref<MainButton> logButton;
    Ref<MainButton> skipButton;
    Ref<MainButton> settingsButton;
    Ref<StoryMenuFavoriteToggle> favoriteToggle;
    Ref<MainButton> bookmarkButton;
    Ref<MainButton> autoButton_off;
    Ref<MainButton> autoButton_on;
    Ref<engine::LineLayoutGroup> horizontal_group;
    Ref<engine::LineLayoutGroup> vertical_group;
    Ref<engine::CanvasGroup> buttons_canvas;
    Ref<engine::Node> openHorizontalButtonsBase;

    Ref<StoryController> story;
    // The direction last asked for, which may be ahead of what the tweens show.
    bool menuOpenFlag = false;
    // As the heart stands now, not as the server knows it.
    bool isFavorite = false;
    // Set while the auto mode waits to be resumed; `isAuto` is false during that time.
    bool isPauseAutoMode = false;
};

} // namespace k7n::Story
