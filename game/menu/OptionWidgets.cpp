#include "game/menu/OptionWidgets.h"

#include "client/frame/AssetNames.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/Stories.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/Sliders.h"
#include "client/ui/Sound.h"
#include "engine/anim/Tween.h"
#include "engine/core/Loop.h"
#include "engine/text/Label.h"
#include "engine/ui/InputField.h"
#include "schema/ITable.h"
#include "schema/master/Missions.h"
#include "schema/master/Music.h"

#include <cmath>
#include <limits>

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(VolumeSlider, engine::Component, type, sound, slider, percent)
REGISTER_COMPONENT(ToneChoice, engine::Component, nextButton, previousButton, playButton, toneName)
REGISTER_COMPONENT(HeroineNameField, engine::Component, input, inputLength)
REGISTER_COMPONENT(TextSpeedChoice, engine::Component, speeds, sampleText)

// Volumes

namespace {

constexpr float Steps = 10;

/// How the volume of a kind of sound is read and set.
struct Channel
{
    float (AudioManager::*get)(VolumeType) const;
    void (AudioManager::*set)(float, VolumeType);
};
Channel ChannelOf(SoundType sound)
{
    switch (sound) {
    case SoundType::BGM:
        return {&AudioManager::GetBGMVolume, &AudioManager::SetBGMVolume};
    case SoundType::SE:
        return {&AudioManager::GetSEVolume, &AudioManager::SetSEVolume};
    default:
        return {&AudioManager::GetVoiceVolume, &AudioManager::SetVoiceVolume};
    }
}

} // namespace

void VolumeSlider::Init()
{
    slider->SetRange(0, Steps);
    slider->SetWholeNumbers(true);
    slider->SetValue(((*audio).*ChannelOf(sound).get)(type)*Steps);
    percent->SetText(std::to_string(static_cast<int>(slider->Value() * Steps)));
    slider->onValueChanged.Set(Bind(this, &VolumeSlider::SetVolume));
    slider->PointerUp = Bind(this, [this](float) {
        if (std::exchange(isOther, false))
            OnSet(sound);
    });
}

void VolumeSlider::SetVolume(float step)
{
    engine::Tweens::Kill(this); // The finger wins.
    Keep(step);
    PlaySE(CommonSE::Adjust);
    isOther = true;
}

void VolumeSlider::Keep(float step)
{
    percent->SetText(std::to_string(static_cast<int>(step * Steps)));
    ((*audio).*ChannelOf(sound).set)(step / Steps, type);
}

/// Only the knob takes its time: who cancels meanwhile gets back the volume from before.
void VolumeSlider::Reset()
{
    Keep(Steps);
    engine::Tweens::To<float>([this] { return slider->Value(); },
                              [this](float value) { slider->SetValueWithoutNotify(value); }, Steps, 0.2F)
        .SetTarget(this);
}

void SampleVoice::Play()
{
    constexpr std::string_view CountKey = "sample_voice_play_count";
    constexpr int UntilSpecialVoicePlayCount = 10;
    const int count = Util::LoadInt(CountKey) + 1;
    Util::SaveInt(CountKey, count);
    const bool isSpecial = count % UntilSpecialVoicePlayCount == 0;
    audio->PlayVoice(Util::LocalVoice, isSpecial ? "vo_setting_special" : "vo_setting_normal", {}, true,
                     playing.Renew());
    if (isSpecial && count / UntilSpecialVoicePlayCount >= Border())
        missionUtil->MissionCompleteAPI({{MissionType::ChangeVolumeSetting}});
}

/// How many special voices the mission wants to be heard.
int SampleVoice::Border() const
{
    for (const MstMission& mission :
         table->MstMissionTable->FindByMissionType(MissionType::ChangeVolumeSetting)) {
        for (const MstMissionSequence& step :
             table->MstMissionSequenceTable->FindByMissionId(mission.MissionId))
            return static_cast<int>(step.Border);
    }
    return 1;
}

// The sound of pieces

void ToneChoice::Init(std::uint8_t& value)
{
    choice = &value;
    for (const MstToneInfo& tone : table->MstToneInfoTable->All()) {
        // The server keeps no higher ones.
        if (static_cast<std::uint32_t>(tone.ToneId) <= std::numeric_limits<std::uint8_t>::max())
            tones.push_back(&tone);
    }
    nextButton->OnClick.Set(Bind(this, [this] { Step(1); }));
    previousButton->OnClick.Set(Bind(this, [this] { Step(-1); }));
    playButton->OnClick.Set(Bind(this, &ToneChoice::Play));
    Show();
}

void ToneChoice::Step(int step)
{
    const auto now = std::ranges::find(tones, ToneId{*choice}, &MstToneInfo::ToneId);
    const auto count = static_cast<int>(tones.size());
    if (count == 0)
        return;
    // From a tone that is no more, the next is the first.
    const int index = now != tones.end() ? static_cast<int>(now - tones.begin()) : step > 0 ? -1 : 0;
    *choice =
        static_cast<std::uint8_t>(tones[static_cast<std::size_t>((index + step + count) % count)]->ToneId);
    plays = 0;
    Show();
    missionUtil->MissionCompleteAPI({{MissionType::FirstChangeOfPieceEraseSound}});
}

const MstToneInfo* ToneChoice::Tone() const
{
    return table->MstToneInfoTable->TryFindByToneId(ToneId{*choice});
}

void ToneChoice::Show()
{
    const MstToneInfo* tone = Tone();
    toneName->SetText(tone ? std::string(tone->ToneName) : std::string());
}

/// The first steps of a combo, one after another.
void ToneChoice::Play()
{
    constexpr int MaxComboSoundsCount = 3;
    const MstToneInfo* tone = Tone();
    if (!tone)
        return;
    const std::string cue = std::string(tone->SelectorLabelName) + "_Fmin_Abmaj";
    engine::CueSheet* sheet = audio->FindCueSheet(PieceSounds);
    if (sheet && plays++ % MaxComboSoundsCount == 0)
        sheet->ResetTurn(cue);
    audio->PlaySE(PieceSounds, cue);
}

// Stories

void HeroineNameField::Init(engine::Text& value)
{
    name = &value;
    input->SetTextWithoutNotify(value);
    input->onValueChanged.Set({this, [this](const std::string&) { Count(); }});
    input->onEndEdit.Set({this, [this](const std::string&) { EndEdit(); }});
    Count();
}

/// A name that the game refuses gives way to the one before.
void HeroineNameField::EndEdit()
{
    const std::string text = input->Text();
    if (text == std::string_view(*name))
        return;
    if (textUtil->CheckAlertWords({&text, 1}, TextType::HeroineName))
        input->SetText(*name);
    else
        *name = text;
}

void HeroineNameField::Count()
{
    inputLength->SetText(std::to_string(Util::TextLength(input->Text())) + "/" +
                         std::to_string(input->CharacterLimit()));
}

void TextSpeedChoice::Init(LetterSpeed& value)
{
    speed = &value;
    for (std::size_t i = 0; i < speeds.size(); ++i) {
        const auto own = static_cast<LetterSpeed>(i + 1);
        speeds[i]->SetIsOn(own == value);
        speeds[i]->Onclick = Bind(this, [this, own](bool) {
            *speed = own;
            written = 0;
        });
    }
}

void TextSpeedChoice::Update()
{
    constexpr float FramesPerSecond = 60, Rest = 1;
    const float perLetter = speed ? IStoryUtil::GetStoryTextDelayFrames(*speed) / FramesPerSecond : 0;
    const auto count = static_cast<int>(sampleText->Characters().size());
    written += static_cast<float>(engine::Loop::Get().DeltaTime());
    if (written > static_cast<float>(count) * perLetter + Rest)
        written = 0;
    for (int i = 0; i < count; ++i)
        sampleText->SetCharacterAlpha(
            i, perLetter > 0 ? std::clamp(written / perLetter - static_cast<float>(i), 0.0F, 1.0F) : 1);
}

} // namespace k7n::GlobalMenu
