/*
 * Derives a mouth shape from the samples of a playing voice, and hands out one or two analysers to
 * the voices in turn. DryGetNextAnalyzerCancellationToken belongs before GetNextAnalyzer: both
 * work out the next slot from the same index, but only the latter moves it. In the other order,
 * with two in use, token and analyser would come from different slots.
 */
#include "client/media/LipSync.h"

#include "engine/core/Loop.h"

#include <stdexcept>

namespace k7n {

void LipsAnalyzer::AttachToPlayer(engine::AudioPlayer* value)
{
    player = value;
    shape = {};
    measured = engine::Loop::Get().UnscaledTime();
}

const engine::VoiceShape& LipsAnalyzer::Shape()
{
    const double now = engine::Loop::Get().UnscaledTime();
    // Asked again before the loop's time has moved on, it gives the same shape and reads no
    // further samples.
    if (now == measured)
        return shape;
    // Left as it is when nothing plays, so the mouth eases towards it over the smoothing window.
    engine::VoiceShape heard;
    if (player && player->Status() == engine::PlayerStatus::Playing && !player->IsPaused()) {
        std::array<float, 1024> samples{};
        const int count = player->ReadSamples(samples);
        heard = engine::MeasureVoice(std::span(samples).first(static_cast<std::size_t>(count)), samplingRate);
    }
    shape.Follow(heard, static_cast<float>(now - measured), smoothingWindow);
    measured = now;
    return shape;
}

namespace {

float ParamMouthFormStrengthByVowels::*Field(LipSyncVowel vowel)
{
    using Strength = ParamMouthFormStrengthByVowels;
    switch (vowel) {
    case LipSyncVowel::A:
        return &Strength::a;
    case LipSyncVowel::I:
        return &Strength::i;
    case LipSyncVowel::U:
        return &Strength::u;
    case LipSyncVowel::E:
        return &Strength::e;
    case LipSyncVowel::O:
        return &Strength::o;
    }
    // Only a number cast to the enum gets here; GetValue then throws, while SetValue ignores it.
    return nullptr;
}

} // namespace

float ParamMouthFormStrengthByVowels::GetValue(LipSyncVowel vowel) const
{
    if (const auto field = Field(vowel))
        return this->*field;
    throw std::out_of_range("vowel");
}

void ParamMouthFormStrengthByVowels::SetValue(LipSyncVowel vowel, float value)
{
    if (const auto field = Field(vowel))
        this->*field = value;
}

ParamMouthFormStrengthByVowels LipSyncAnalyzerManager::ParamMouthFormStrength;
float LipSyncAnalyzerManager::Volume = 1;
float LipSyncAnalyzerManager::SmoothingWindowLengthSec = 0.1F;
bool LipSyncAnalyzerManager::IsVoiceEndOption = false;
int LipSyncAnalyzerManager::analyzersInUseCount = 1;

LipSyncAnalyzerManager::LipsAnalyzerData& LipSyncAnalyzerManager::Slot(int index)
{
    auto& slot = lipsAnalyzers.at(static_cast<std::size_t>(index));
    if (!slot)
        slot = std::make_unique<LipsAnalyzerData>();
    return *slot;
}

LipsAnalyzer* LipSyncAnalyzerManager::GetNextAnalyzer()
{
    // The index starts at -1, so two analysers go 0, 1, 0, and a single one stays at 0.
    analyzerIndex = NextIndex();
    return Slot(analyzerIndex).Analyzer.Get();
}

LipsAnalyzer* LipSyncAnalyzerManager::GetAnalyzer()
{
    // Slot 0 also serves before the first voice, and after a change from two analysers back to
    // one.
    return Slot(analyzersInUseCount == 2 && analyzerIndex == 1 ? 1 : 0).Analyzer.Get();
}

engine::CancellationToken LipSyncAnalyzerManager::DryGetNextAnalyzerCancellationToken()
{
    return Slot(NextIndex()).Cts.Renew();
}

void LipSyncAnalyzerManager::DetachFromPlayer(LipsAnalyzer* analyzer)
{
    for (const auto& slot : lipsAnalyzers) {
        if (slot && analyzer && slot->Analyzer.Get() == analyzer)
            analyzer->DetachFromPlayer();
    }
}

void LipSyncAnalyzerManager::CancelAll()
{
    for (const auto& slot : lipsAnalyzers) {
        if (slot)
            slot->Cts.Renew();
    }
}

void LipSyncAnalyzerManager::RefreshSmoothingRate()
{
    for (const auto& slot : lipsAnalyzers) {
        // Slots not made yet are passed over; an analyser made later keeps its own 0.05 seconds
        // until the next call.
        if (slot)
            slot->Analyzer->SetSmoothingWindowLength(SmoothingWindowLengthSec);
    }
}

} // namespace k7n
