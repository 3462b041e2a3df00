#pragma once

#include "client/player/MediaPlayer.h"
#include "client/ui/Sliders.h"

namespace engine {
class Image;
class Label;
class Sprite;
} // namespace engine

/// What drives the music player, and shows its state whoever has changed it.
namespace k7n::BackgroundAudio::UI {

/// What a button does.
enum class MediaInterface : std::int16_t
{
    PlayToggle,
    Play,
    Pause,
    Stop,
    FastForward,
    Rewind,
    Next,
    Previous,
    LoopToggle, ///< Off, the whole list, one piece, off.
    LoopOne,
    LoopAll,
    Shuffle,
    Unset = 99
};

/// Makes a button of the player of the `MainButton` beside it.
class MediaButton : public engine::Component
{
    COMPONENT(MediaButton)

protected:
    void Awake() override;
    void OnEnable() override { UpdateState(); }
    void OnDestroy() override { player->Events.onChanged.Remove(listener); }

private:
    struct Look
    {
        bool isOn = false;
        bool isOther = false; ///< The second picture: of what plays, or of one piece repeated.
        bool isUsable = true;
    };
    Look Now() const;
    void OnClick();
    void UpdateState();

    Inject<MediaPlayer> player;
    MediaInterface buttonType = MediaInterface::Unset;
    bool disableOnCondition = false; ///< When there is nothing further in its direction.
    engine::Optional<engine::Image> image;
    std::vector<Own<engine::Sprite>> sprites;
    engine::Color enabledColor{1, 1, 1, 1};
    engine::Color disabledColor{1, 1, 1, 1};
    engine::Optional<engine::Node> onObj;
    int listener = 0;
};

enum class TimeFormat : std::int32_t
{
    Sec,
    MinSec,
    HourMinSec
};
std::string GetTimeInFormat(float seconds, TimeFormat format, bool showMillisec = false);

/// Where the piece is, and how long it lasts. The player goes there when the finger lifts.
class SeekBar : public engine::Component, public engine::IUpdate
{
    COMPONENT(SeekBar)

public:
    Delegate<void(float)> OnValuedChanged; ///< The place, 0 to 1, as it moves on.
    Delegate<void(bool)> OnHeld;

    void Update() override;

protected:
    void Awake() override;

private:
    void Hold(bool value);
    void ShowTimes(float duration);

    Inject<MediaPlayer> player;
    Ref<ExtendedSlider> slider;
    engine::Optional<engine::Label> currentPositionText;
    engine::Optional<engine::Label> durationText;
    TimeFormat timeFormat = TimeFormat::MinSec;
    bool showMillisec = false;
    bool isHeld = false;
};

class VolumeBar : public engine::Component, public engine::IUpdate
{
    COMPONENT(VolumeBar)

public:
    void Update() override;
    /// Silence, and back.
    void Toggle();

protected:
    void Awake() override;

private:
    Inject<MediaPlayer> player;
    Ref<engine::Slider> slider;
    float volumeBeforeMute = 0;
};

} // namespace k7n::BackgroundAudio::UI
