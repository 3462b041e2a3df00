/*
 * Moves a model's mouth in one of three ways. UpdateLipSync measures the voice of exPlayer at each
 * call; SetLipsAudioSource gives the puppet a function that measures a source's samples; ReadText
 * turns a text or a length into stretches of talking and pausing, which LipsTextControl plays one
 * after another. Each start passes through StopFadeMouth, which ends the running tween and lets go
 * of the player. The first way adds its opening to the model's, the other two override it.
 */
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "client/models/PuppetController.h"
#include "engine/math/SmoothDamp.h"
#include "engine/models/Puppet.h"
#include "engine/sound/Sound.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <cmath>

/// How a model speaks: after a voice, or in the rhythm of a text.
namespace k7n {

using engine::PlayerStatus;
using engine::Tweens;
using MouthBlend = engine::Puppet::Mouth::Blend;

namespace {

constexpr float NormalTextTime = 0.15F; ///< Of each character.
constexpr float WaitTime = 0.2F;        ///< Of each pause character.
constexpr float VoicelessMouthSpeedRate = 1.2F;
constexpr float Form2FadeTime = 0.35F;

/// Talking and pausing in turn, starting with talking.
std::vector<float> TimesOf(std::u32string_view text)
{
    // The leading 0 keeps talking on the even places: a text that starts with a pause gets a first
    // stretch of no length. Two letters, a pause character and a letter give 0.3, 0.2, 0.15.
    std::vector<float> times{0};
    bool isPause = false;
    for (const char32_t character : text) {
        const bool pauses = Util::PauseChars.find(character) != std::u32string_view::npos;
        if (pauses != isPause)
            times.push_back(0);
        isPause = pauses;
        times.back() += pauses ? WaitTime : NormalTextTime;
    }
    // This is so only for an empty text. The list is then empty, and LipsTextControl closes the
    // mouth at once.
    if (times.back() == 0)
        times.pop_back();
    return times;
}

/// From nothing at 40 decibels below full scale to wide open at full scale.
float OpeningOf(float decibels)
{
    constexpr float range = 40;
    const float loudness = std::clamp(decibels + range, 0.0F, range);
    // The power lifts the middle: -20 decibels give 20^1.07 / 40, about 0.62. It passes 1 at about
    // -8.6 decibels already, so the outer clamp holds everything louder at 1.
    return std::clamp(std::pow(loudness, 1.07F) / range, 0.0F, 1.0F);
}

} // namespace

// A voice.

void PuppetController::SetLipsSoundPlayer(engine::AudioPlayer* player, LipSyncMode mode)
{
    if (!puppet)
        return;
    // Has to come before the new values are set, as it clears exPlayer and isSpeaking.
    StopFadeMouth();
    puppet->mouth.blend = MouthBlend::Additive;
    exPlayer = player;
    isSpeaking = player != nullptr;
    lipSyncMode = mode;
}

void PuppetController::SetLipsAudioSource(engine::AudioPlayer* voice_source)
{
    if (!puppet)
        return;
    // The old source is stopped even when the same one is handed in again, so start the voice
    // after this call.
    if (voiceSource)
        voiceSource->Stop();
    StopFadeMouth();
    puppet->mouth.blend = MouthBlend::Override;
    voiceSource = voice_source;
    // The function captures the source and not this. When the source is gone, it measures an empty
    // stretch of samples.
    puppet->mouthInput.loudness = [source = voiceSource] {
        std::array<float, 1024> samples{};
        const int count = source ? source->ReadSamples(samples) : 0;
        return OpeningOf(
            engine::MeasureVoice({samples.data(), static_cast<std::size_t>(count)}, 48000).decibels);
    };
}

void PuppetController::DetachVoiceSource()
{
    // Both have to go, as the function has a source of its own and would go on reading it. The
    // puppet must exist here; ReadTimes and StopReadText check that first.
    voiceSource = nullptr;
    puppet->mouthInput.loudness = nullptr;
}

void PuppetController::StopFadeMouth()
{
    if (!puppet)
        return;
    temp_tween.Kill();
    exPlayer = nullptr;
    isSpeaking = false;
}

void PuppetController::UpdateLipSync(float seconds)
{
    const auto status = exPlayer ? exPlayer->Status() : PlayerStatus::Stopped;
    // A player that is still preparing counts as speaking, so the second mouth shape can make room
    // before the first sound.
    if (status != PlayerStatus::Preparing && status != PlayerStatus::Playing) {
        // The mouth is closed once, when the voice ends. Later calls leave the opening alone, as
        // LipsTextControl may be moving it by then.
        if (std::exchange(isSpeaking, false)) {
            exPlayer = nullptr;
            soundAnalyzer = nullptr; // The next voice has one of its own.
            puppet->mouth.opening = 0;
        }
        FadeMouthForm2(false, seconds);
        return;
    }
    if (!soundAnalyzer && AudioManager::Instance)
        soundAnalyzer = AudioManager::Instance->GetLipSyncAnalyzerManager().GetAnalyzer();
    if (!soundAnalyzer)
        return;
    const engine::VoiceShape& shape = soundAnalyzer->Shape();
    FadeMouthForm2(true, seconds);
    float opening = 0;
    if (lipSyncMode == LipSyncMode::RealTime) {
        if (params.mouth_form >= 0)
            puppet->AddToValue(params.mouth_form, shape.width * 3);
        opening = shape.height * 3;
    } else if (lipSyncMode == LipSyncMode::RealTimeVowels) {
        opening = SmoothOpening(OpeningOf(shape.decibels), seconds);
        ShapeByVowels(shape);
    }
    puppet->mouth.opening = previousMouthOpening = MouthOpening = opening;
    MouthVolume = shape.decibels;
    MouthForm = params.mouth_form >= 0 ? puppet->Value(params.mouth_form) : 0;
}

float PuppetController::SmoothOpening(float opening, float seconds)
{
    const float rate = LipSyncManager::GetMouthOpeningSmoothingRate();
    // Starts from the opening that UpdateLipSync stored last time, with the speed kept in
    // velocityBuffer. A rate of 0 or less turns the smoothing off.
    return rate > 0 ? engine::SmoothDamp(previousMouthOpening, opening, velocityBuffer, rate * 0.1F, seconds)
                    : opening;
}

void PuppetController::ShapeByVowels(const engine::VoiceShape& shape)
{
    if (LipSyncManager::CheckScene) {
        for (std::size_t i = 0; i < shape.vowels.size(); ++i)
            LipSyncManager::CheckScene->SetBlendAmount(static_cast<LipSyncVowel>(i), shape.vowels[i]);
    }
    if (params.mouth_form < 0)
        return;
    const auto& range = puppet->Asset()->parameters[static_cast<std::size_t>(params.mouth_form)];
    float offset = 0;
    // The places in vowels have to follow the order of LipSyncVowel. The offsets add up, so a
    // sound between two vowels moves the form by both.
    for (std::size_t i = 0; i < shape.vowels.size(); ++i) {
        if (shape.vowels[i] > 0)
            offset +=
                LipSyncManager::GetParamMouthFromVowel(static_cast<LipSyncVowel>(i), puppet->Asset()->name)
                    .Offset(shape.vowels[i], range.min, range.max);
    }
    puppet->AddToValue(params.mouth_form, offset);
}

/// The second shape of the mouth belongs to the face's expression: it makes room for a voice.
void PuppetController::FadeMouthForm2(bool speaks, float seconds)
{
    // Each direction has a clock of its own, and running one sets the other to 0, so every change
    // of direction starts a full fade.
    float& elapsed = speaks ? lipSyncTimeSinceStart : mouthForm2FadeTimeElapsed;
    (speaks ? mouthForm2FadeTimeElapsed : lipSyncTimeSinceStart) = 0;
    if (elapsed <= Form2FadeTime)
        elapsed += seconds;
    if (params.mouth_form2 < 0)
        return;
    const float t = std::clamp(elapsed / Form2FadeTime, 0.0F, 1.0F);
    // After 0.175 seconds of speech half of the value is left, after 0.35 nothing. The value in
    // place is multiplied, so it has to be set anew before each call, or the factors would pile
    // up.
    puppet->SetValue(params.mouth_form2, puppet->Value(params.mouth_form2) * (speaks ? 1 - t : t));
}

// A text.

void PuppetController::ReadText(std::string_view message)
{
    ReadTimes(TimesOf(engine::ToUtf32(message)));
}

void PuppetController::ReadText(const std::vector<std::string>& message)
{
    // Only a text that is a pause character as a whole makes a pause.
    std::u32string characters;
    // Each part counts as one character whatever its length; an empty or longer one becomes a
    // space.
    for (const std::string& part : message) {
        const std::u32string text = engine::ToUtf32(part);
        characters += text.size() == 1 ? text.front() : U' ';
    }
    ReadTimes(TimesOf(characters));
}

void PuppetController::ReadText(float milliseconds)
{
    // A single stretch of talking: 1500 gives 1.5 seconds, after which step 1 finds no time and
    // closes the mouth.
    ReadTimes({milliseconds / 1000});
}

void PuppetController::ReadTimes(std::vector<float> times)
{
    if (!puppet)
        return;
    DetachVoiceSource();
    // A step of the old text that is still waiting would otherwise go on in the new list.
    function_tweener.Kill();
    lips_times = std::move(times);
    LipsTextControl(0);
}

void PuppetController::LipsTextControl(std::size_t step)
{
    if (!puppet)
        return;
    puppet->mouth.blend = MouthBlend::Override;
    // Ends the swing of the step before, which loops without end and would go on writing the
    // opening.
    StopFadeMouth();
    if (step >= lips_times.size()) {
        puppet->mouth.opening = 0;
        return;
    }
    // Even steps swing the mouth up to 0.75 and back until the next step; odd ones close it in 0.1
    // / 1.2, about 0.08 seconds.
    const bool talks = step % 2 == 0;
    temp_tween = Tweens::To<float>([this] { return puppet->mouth.opening; },
                                   [this](const float& value) { puppet->mouth.opening = value; },
                                   talks ? 0.75F : 0.0F, (talks ? 0.17F : 0.1F) / VoicelessMouthSpeedRate)
                     .SetTarget(puppet);
    if (talks)
        temp_tween.SetEase(engine::Ease::InOutBounce).SetLoops(-1, engine::LoopType::Yoyo);
    // Each step sets off the next, until the one past the last time closes the mouth and sets off
    // no more.
    function_tweener = Tweens::DelayedCall(lips_times[step], [this, step] { LipsTextControl(step + 1); })
                           .SetUnscaled()
                           .SetTarget(this);
}

void PuppetController::StopReadText()
{
    if (!puppet)
        return;
    // The tween and the waiting step have to go before the opening is set to 0, as either would
    // open the mouth again.
    StopFadeMouth();
    function_tweener.Kill();
    DetachVoiceSource();
    puppet->mouth.opening = 0;
}

} // namespace k7n
