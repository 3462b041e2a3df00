/*
 * Runs the buttons around a story and the heart that marks it as a favourite. Opening and closing
 * both end in MenuMove, which fades the buttons and spreads or gathers their groups, while the
 * auto mode buttons write the mode to the story controller and take each other's place. Skip,
 * bookmark, log and settings go through PauseAutoMode, which remembers that the mode was on, so
 * that ResumeAutoMode can bring it back. SetStory has to come before Init, and Init leaves the
 * whole menu hidden until Show.
 */
#include "game/stories/StoryMenu.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/Sounds.h"
#include "client/frame/TextUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "engine/anim/Tween.h"
#include "engine/anim/TweenAnimation.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Label.h"
#include "engine/ui/Layout.h"
#include "game/stories/ChatCommandPlayer.h"
#include "game/stories/StoryController.h"
#include "game/stories/StoryLog.h"

#include <algorithm>

namespace k7n::Story {

using engine::Tweens;

// Here and below, the names listed are the classes' Ref members. Injected services, delegates and
// flags stay out, and so does `story`, which SetStory fills.
REGISTER_COMPONENT(StoryMenuFavoriteToggle, engine::Component, toggle, effect, heartOff, heartOn, textOff,
                   textOn)
REGISTER_COMPONENT(StoryMenuController, engine::Component, showMenuButton, hideMenuButton, fullScreenButton,
                   logButton, skipButton, settingsButton, favoriteToggle, bookmarkButton, autoButton_off,
                   autoButton_on, horizontal_group, vertical_group, buttons_canvas, openHorizontalButtonsBase)

namespace {

// Shared by the spacing and the fade, so that both end together.
constexpr float MenuSpeed = 0.2F;
constexpr float HorizontalOpenSpacing = 0;
constexpr float VerticalOpenSpacing = 30;
// Negative, so the buttons of a closed group lie closer than side by side. Opening takes the
// vertical group from -80 to 30, a way of 110, and the horizontal one from -80 to 0.
constexpr float CloseSpacing = -80;
/// From the menu's button to that for the auto mode.
constexpr float ButtonDistance = 96.5F;

void SpaceOut(engine::LineLayoutGroup* group, float spacing)
{
    // Begins at the spacing of the moment, so a menu turned round halfway goes on from there
    // without a jump. SetTarget ties the tween to the group, by which MenuMove can kill it.
    Tweens::To<float>([group] { return group->Spacing(); },
                      [group](const float& value) { group->SetSpacing(value); }, spacing, MenuSpeed)
        .SetTarget(group);
}

} // namespace

// The heart

void StoryMenuFavoriteToggle::Awake()
{
    // Show comes first because it hides the effect and shows the full heart; the animation then
    // reverses both. OnClick hears of either change, on or off.
    toggle->Onclick = {this, [this](bool isOn) {
                           Show(isOn);
                           if (isOn)
                               PlayTurnOnAnimation().Forget();
                           OnClick(isOn);
                       }};
}

bool StoryMenuFavoriteToggle::IsOn() const
{
    return toggle->IsOn();
}

void StoryMenuFavoriteToggle::SetIsOn(bool value)
{
    toggle->SetIsOn(value);
    Show(value);
}

void StoryMenuFavoriteToggle::Show(bool isOn)
{
    effect->SetActive(false);
    heartOn->SetActive(isOn);
    heartOff->SetActive(!isOn);
    textOn->GetNode().SetActive(isOn);
    textOff->GetNode().SetActive(!isOn);
}

/// The full heart comes when its effect is over.
Task<> StoryMenuFavoriteToggle::PlayTurnOnAnimation()
{
    heartOn->SetActive(false);
    effect->SetActive(true);
    float length = 0;
    for (auto* animation : effect->AllInChildren<engine::TweenAnimation>()) {
        animation->Restart();
        // The longest animation decides. With one of delay 0.25 and duration 0.5 and another of 0
        // and 0.6, length is 0.75 and the wait below 750 milliseconds.
        length = std::max(length, animation->delay + animation->duration);
    }
    co_await engine::Delay(static_cast<int>(length * 1000), DestroyToken());
    // The heart may have been turned off during the wait. Show(false) has drawn it by then, and
    // that must stand.
    if (IsOn())
        Show(true);
}

void StoryMenuFavoriteToggle::SetButtonText(ITextUtil& textUtil)
{
    constexpr int favorite = 50200005;
    textUtil.SetLabelText(textOff, favorite);
    textUtil.SetLabelText(textOn, favorite);
    textOn->SetColor(ColorUtil::AccentColor);
}

// The menu

void StoryMenuController::Init(bool wasFavorite, TutorialStoryType tutorialStoryType)
{
    if (tutorialStoryType == TutorialStoryType::SpinTutorial) {
        // The auto mode takes the place of the menu's button.
        showMenuButton->GetNode().SetActive(false);
        for (const auto& button : {autoButton_off, autoButton_on}) {
            engine::Node& node = button->GetNode();
            // Added to the present position: a button at height 10 comes to 106.5. A second Init
            // for this tutorial would move it once more.
            node.SetAnchoredPosition(node.AnchoredPosition() + engine::Vec2{0, ButtonDistance});
        }
    }
    if (tutorialStoryType == TutorialStoryType::PrologueTutorial) {
        // The nodes are merely switched off; handlers and the heart's state are set below all the
        // same.
        openHorizontalButtonsBase->SetActive(false);
        settingsButton->GetNode().SetActive(false);
        bookmarkButton->GetNode().SetActive(false);
        favoriteToggle->GetNode().SetActive(false);
    }
    showMenuButton->OnClick.Set(Bind(this, &StoryMenuController::OpenMenu));
    hideMenuButton->OnClick.Set(Bind(this, &StoryMenuController::CloseMenu));
    fullScreenButton->OnClick.Set(Bind(this, &StoryMenuController::ShowFullScreen));
    autoButton_off->OnClick.Set(Bind(this, &StoryMenuController::StartAutoMode));
    autoButton_on->OnClick.Set(Bind(this, &StoryMenuController::StopAutoMode));
    logButton->OnClick.Set(Bind(this, &StoryMenuController::ShowLog));
    settingsButton->OnClick.Set(Bind(this, &StoryMenuController::OpenOptionScene));
    isFavorite = wasFavorite;
    favoriteToggle->SetIsOn(isFavorite);
    // A tap changes this copy and nothing else. The screen's model compares it with the stored
    // mark when the story is left.
    favoriteToggle->OnClick = {this, [this](bool value) { isFavorite = value; }};
    favoriteToggle->SetButtonText(*textUtil);
    // Closes the menu without a tween. StopMenu then turns both modes off, which also settles
    // which of the two auto buttons is seen.
    InactiveButtons();
    StopMenu();
    GetNode().SetActive(false);
}

void StoryMenuController::SetMenuActions(Delegate<void()> skip, Delegate<void()> bookmark)
{
    const auto set = [this](MainButton& button, Delegate<void()> action) {
        // The pause comes before the action, which puts a question to the reader; the answer "no"
        // resumes the mode.
        button.OnClick.Set({this, [this, action = std::move(action)] {
                                PauseAutoMode();
                                action();
                            }});
    };
    set(*skipButton, std::move(skip));
    set(*bookmarkButton, std::move(bookmark));
}

void StoryMenuController::Show()
{
    GetNode().SetActive(true);
}

void StoryMenuController::MenuMove(bool open)
{
    menuOpenFlag = open;
    showMenuButton->GetNode().SetActive(!open);
    hideMenuButton->GetNode().SetActive(open);
    // InactiveButtons has switched this node off, and a fade in would stay unseen.
    buttons_canvas->GetNode().SetActive(true);
    // Tweens still running would pull against the new ones. The three differ in type, hence the
    // list of base pointers.
    for (const engine::Object* moving : std::initializer_list<const engine::Object*>{
             buttons_canvas.Get(), horizontal_group.Get(), vertical_group.Get()})
        Tweens::Kill(moving);
    SpaceOut(horizontal_group, open ? HorizontalOpenSpacing : CloseSpacing);
    SpaceOut(vertical_group, open ? VerticalOpenSpacing : CloseSpacing);
    Tweens::Fade(buttons_canvas, open ? 1 : 0, MenuSpeed).OnComplete([this] {
        // Asks the flag and not `open`: what counts is the direction last wished for when the fade
        // ends.
        if (!menuOpenFlag)
            InactiveButtons();
    });
}

void StoryMenuController::InactiveButtons()
{
    // The end state of closing, set at once, from which the next opening starts.
    buttons_canvas->SetAlpha(0);
    horizontal_group->SetSpacing(CloseSpacing);
    vertical_group->SetSpacing(CloseSpacing);
    buttons_canvas->GetNode().SetActive(false);
}

void StoryMenuController::StartAutoMode()
{
    // The flag changes before SetTextSpeed, so that call already meets the new mode.
    story->isAuto = true;
    story->chatCommandPlayer->SetTextSpeed();
    autoButton_off->GetNode().SetActive(false);
    autoButton_on->GetNode().SetActive(true);
}

void StoryMenuController::StopAutoMode()
{
    story->isAuto = false;
    story->chatCommandPlayer->SetTextSpeed();
    autoButton_off->GetNode().SetActive(true);
    autoButton_on->GetNode().SetActive(false);
}

void StoryMenuController::PauseAutoMode()
{
    // A second pause ends here and leaves the flag as the first one set it, so the mode still
    // comes back.
    if (!story->isAuto)
        return;
    isPauseAutoMode = true;
    StopAutoMode();
}

void StoryMenuController::ResumeAutoMode()
{
    // The flag is used up: a second call does nothing, nor does one without a pause before it.
    if (std::exchange(isPauseAutoMode, false))
        StartAutoMode();
}

void StoryMenuController::FastMode()
{
    // A stop and not a pause, so this gives ResumeAutoMode nothing to bring back.
    StopAutoMode();
    story->ActivateFastMode(true);
    CloseMenu();
}

void StoryMenuController::StopMenu()
{
    StopAutoMode();
    story->ActivateFastMode(false);
}

void StoryMenuController::ShowFullScreen()
{
    CloseMenu();
    story->ChatOffButton();
}

void StoryMenuController::ShowLog()
{
    // Open gets no callback, so the mode stays paused until ResumeAutoMode is called.
    PauseAutoMode();
    story->storyLogWindow->Open();
}

void StoryMenuController::OpenOptionScene()
{
    PauseAutoMode();
    sceneLoaderManager->OpenOptionMenuScene(
        VolumeType::Story, Lasting([chat = story->chatCommandPlayer] { chat->SetTextSpeed(); }),
        Lasting([menu = Ref<StoryMenuController>(this)] {
            // The settings may outlast this menu, so the reference is tested when they call back.
            if (menu)
                menu->ResumeAutoMode();
        }));
}

} // namespace k7n::Story
