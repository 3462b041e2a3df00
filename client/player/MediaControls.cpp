/*
 * Turns clicks and slider moves into calls on the injected MediaPlayer and shows that player's
 * state in return. A MediaButton redraws when onChanged fires and when it is enabled, while
 * SeekBar and VolumeBar read the player in each Update. Both bars set their sliders without
 * notification, so that showing a value isn't taken for the user's input.
 */
#include "client/player/MediaControls.h"

#include "client/ui/MainButton.h"
#include "engine/draw/Image.h"
#include "engine/text/Label.h"

#include <cmath>

namespace k7n::BackgroundAudio::UI {

REGISTER_COMPONENT(MediaButton, Component, buttonType, disableOnCondition, image, sprites, enabledColor,
                   disabledColor, onObj)
REGISTER_COMPONENT(SeekBar, Component, slider, currentPositionText, durationText, timeFormat, showMillisec)
REGISTER_COMPONENT(VolumeBar, Component, slider)

// MediaButton

void MediaButton::Awake()
{
    GetNode().Get<MainButton>()->OnClick.Add(Bind(this, &MediaButton::OnClick));
    // The handle is kept because OnDestroy needs it to remove the listener.
    listener = player->Events.onChanged.Add(Bind(this, &MediaButton::UpdateState));
}

void MediaButton::OnClick()
{
    const RepeatMode mode = player->RepeatMode();
    // Choosing the mode that is already set turns repeating off, which makes toggles of LoopOne
    // and LoopAll.
    const auto repeat = [&](RepeatMode wanted) {
        player->SetRepeatMode(mode == wanted ? RepeatMode::Off : wanted);
    };
    switch (buttonType) {
    case MediaInterface::PlayToggle:
        return player->IsPlaying() ? player->Pause() : player->Play();
    case MediaInterface::Play:
        return player->Play();
    case MediaInterface::Pause:
        return player->Pause();
    case MediaInterface::Stop:
        return player->Stop();
    case MediaInterface::FastForward:
        return player->FastForward();
    case MediaInterface::Rewind:
        return player->Rewind();
    case MediaInterface::Next:
        return player->Next();
    case MediaInterface::Previous:
        return player->Previous();
    case MediaInterface::LoopToggle:
        // From Off it asks for All, and from All for One. From One it asks for One again, which
        // repeat turns into Off, closing the circle.
        return repeat(mode == RepeatMode::Off ? RepeatMode::All : RepeatMode::One);
    case MediaInterface::LoopOne:
        return repeat(RepeatMode::One);
    case MediaInterface::LoopAll:
        return repeat(RepeatMode::All);
    case MediaInterface::Shuffle:
        return player->SetShuffleMode(!player->ShuffleModeEnabled());
    case MediaInterface::Unset:
        break;
    }
}

// Fields not named keep their defaults, so Play, Pause and Stop look off and usable whatever the
// player does.
MediaButton::Look MediaButton::Now() const
{
    const RepeatMode mode = player->RepeatMode();
    switch (buttonType) {
    case MediaInterface::PlayToggle:
        return {.isOn = player->IsPlaying(), .isOther = player->IsPlaying()};
    case MediaInterface::FastForward:
    case MediaInterface::Next:
        return {.isUsable = player->HasNextMediaItem()};
    case MediaInterface::Rewind:
    case MediaInterface::Previous:
        return {.isUsable = player->HasPreviousMediaItem()};
    case MediaInterface::LoopToggle:
        return {.isOn = mode != RepeatMode::Off, .isOther = mode == RepeatMode::One};
    case MediaInterface::LoopOne:
        return {.isOn = mode == RepeatMode::One};
    case MediaInterface::LoopAll:
        return {.isOn = mode == RepeatMode::All};
    case MediaInterface::Shuffle:
        return {.isOn = player->ShuffleModeEnabled()};
    default:
        return {};
    }
}

void MediaButton::UpdateState()
{
    const Look look = Now();
    if (image) {
        // With a single sprite, index 1 is out of range and the picture stays as it is.
        if (const std::size_t index = look.isOther ? 1 : 0; index < sprites.size())
            image->SetSprite(sprites[index]);
        image->SetColor(look.isOn ? enabledColor : disabledColor);
    }
    if (onObj)
        onObj->SetActive(look.isOn);
    // Without the flag, the button's visibility is left to others.
    if (!disableOnCondition)
        return;
    auto* button = GetNode().Get<MainButton>();
    look.isUsable ? button->ShowButton() : button->HideButton();
}

// SeekBar

std::string GetTimeInFormat(float seconds, TimeFormat format, bool showMillisec)
{
    // Rounded once, before the split, so that seconds and milliseconds agree: 59.9996 becomes
    // 60000, shown as "1:00:000" and not as "0:59" with a thousand behind it.
    const auto milliseconds = std::llround(static_cast<double>(seconds) * 1000);
    const auto whole = milliseconds / 1000;
    char text[40];
    const auto print = [&](const char* pattern, auto... values) {
        return std::string(text,
                           static_cast<std::size_t>(std::snprintf(text, sizeof text, pattern, values...)));
    };
    std::string result;
    switch (format) {
    case TimeFormat::Sec:
        result = std::to_string(whole);
        break;
    case TimeFormat::MinSec:
        result = print("%lld:%02lld", whole / 60, whole % 60);
        break;
    case TimeFormat::HourMinSec:
        // 3725 seconds give 1, 62 % 60 = 2 and 5, so "1:02:05"; MinSec lets the minutes run on to
        // "62:05".
        result = print("%lld:%02lld:%02lld", whole / 3600, whole / 60 % 60, whole % 60);
        break;
    }
    return showMillisec ? result + print(":%03lld", milliseconds % 1000) : result;
}

void SeekBar::Awake()
{
    slider->PointerDown = Bind(this, [this](float) { Hold(true); });
    slider->PointerUp = Bind(this, [this](float value) {
        // The slider holds a share of the length: 0.25 of 200 seconds seeks to 50. The seek comes
        // before the release, since Update follows the player again once isHeld is false.
        player->SeekTo(value * player->GetDuration());
        Hold(false);
    });
}

void SeekBar::Hold(bool value)
{
    isHeld = value;
    OnHeld(value);
}

void SeekBar::Update()
{
    const float duration = player->GetDuration();
    slider->SetInteractable(duration > 0);
    // While held, the slider belongs to the finger. A duration of 0 gives 0 instead of a division
    // by zero.
    if (!isHeld)
        slider->SetValueWithoutNotify(duration > 0 ? player->GetCurrentPosition() / duration : 0);
    ShowTimes(duration);
    if (!isHeld && duration > 0)
        OnValuedChanged(slider->Value());
}

// The position comes from the slider and not from the player, so during a drag it shows where the
// piece would go on.
void SeekBar::ShowTimes(float duration)
{
    const auto show = [&](engine::Label* label, float seconds) {
        if (label)
            label->SetText(GetTimeInFormat(seconds, timeFormat, showMillisec));
    };
    show(currentPositionText.Get(), slider->Value() * duration);
    show(durationText.Get(), duration);
}

// VolumeBar

void VolumeBar::Awake()
{
    slider->onValueChanged.Add(Bind(this, [this](float value) { player->SetVolume(value); }));
}

void VolumeBar::Update()
{
    slider->SetValueWithoutNotify(player->Volume());
}

void VolumeBar::Toggle()
{
    const float now = player->Volume();
    // At volume 0.7 this sets 0 and remembers 0.7; the next call sets 0.7 again and remembers 0.
    player->SetVolume(now > 0 ? 0 : volumeBeforeMute);
    volumeBeforeMute = now;
}

} // namespace k7n::BackgroundAudio::UI
