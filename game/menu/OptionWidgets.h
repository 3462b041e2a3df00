#pragma once

#include "client/frame/AppParts.h"
#include "client/frame/Mvp.h"
#include "client/media/AudioManager.h"
#include "schema/enums/Stories.h"

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace k7n {
class ExtendedSlider;
class IMissionUtil;
class ITable;
class ITextUtil;
class MainButton;
class SimpleToggle;
struct MstToneInfo;
} // namespace k7n

/// What the pages of the options are made of.
namespace k7n::GlobalMenu {

/// The bank with the sounds of vanishing pieces.
inline constexpr std::string_view PieceSounds = "puzzle_music_central";

/// One volume, in steps of ten percent. It is heard at once, and kept on this device.
class VolumeSlider : public engine::Component
{
    COMPONENT(VolumeSlider)

public:
    /// The player has let go of it, and it isn't where it was.
    Delegate<void(SoundType)> OnSet;

    void Init();
    void Reset();

private:
    void SetVolume(float step);
    void Keep(float step);

    Inject<AudioManager> audio;
    VolumeType type = VolumeType::System;
    SoundType sound = SoundType::BGM;
    Ref<ExtendedSlider> slider;
    Ref<engine::Label> percent;
    bool isOther = false; ///< Than when the finger came.
};

/// Somebody says how loud voices are. Every tenth time it is something else, which a mission waits for.
class SampleVoice
{
public:
    void Play();
    void Stop() { playing.Cancel(); }

private:
    int Border() const;

    Inject<ITable> table;
    Inject<IMissionUtil> missionUtil;
    Inject<AudioManager> audio;
    engine::CancellationSource playing;
};

/// With what sound pieces vanish.
class ToneChoice : public engine::Component
{
    COMPONENT(ToneChoice)

public:
    void Init(std::uint8_t& choice);

private:
    void Step(int step);
    const MstToneInfo* Tone() const;
    void Show();
    void Play();

    Inject<ITable> table;
    Inject<IMissionUtil> missionUtil;
    Inject<AudioManager> audio;
    Ref<MainButton> nextButton;
    Ref<MainButton> previousButton;
    Ref<MainButton> playButton;
    Ref<engine::Label> toneName;

    std::uint8_t* choice = nullptr;
    std::vector<const MstToneInfo*> tones;
    int plays = 0; ///< Of this tone.
};

/// What the player is called in stories.
class HeroineNameField : public engine::Component
{
    COMPONENT(HeroineNameField)

public:
    void Init(engine::Text& name);

private:
    void EndEdit();
    void Count();

    Inject<ITextUtil> textUtil;
    Ref<engine::InputField> input;
    Ref<engine::Label> inputLength;
    engine::Text* name = nullptr;
};

/// How fast stories write, with a line that is written so, again and again.
class TextSpeedChoice : public engine::Component, public engine::IUpdate
{
    COMPONENT(TextSpeedChoice)

public:
    void Init(LetterSpeed& speed);
    void Update() override;

protected:
    void OnEnable() override { written = 0; }

private:
    std::vector<Ref<SimpleToggle>> speeds; ///< From slow to fast.
    Ref<engine::Label> sampleText;
    LetterSpeed* speed = nullptr;
    float written = 0; ///< Seconds.
};

} // namespace k7n::GlobalMenu
