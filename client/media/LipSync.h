#pragma once

#include "engine/core/Object.h"
#include "engine/sound/Analysis.h"
#include "engine/sound/Sound.h"

#include <array>
#include <memory>

namespace k7n {

enum class LipSyncVowel : std::int32_t
{
    A,
    I,
    U,
    E,
    O
};

/// Listens to the voice of one player and tells the mouth that speaks it.
class LipsAnalyzer : public engine::Object
{
public:
    void AttachToPlayer(engine::AudioPlayer* value);
    void DetachFromPlayer() { player = nullptr; }
    engine::AudioPlayer* Player() const { return player; }
    void SetSamplingRate(int value) { samplingRate = value; }
    void SetSmoothingWindowLength(float seconds) { smoothingWindow = seconds; }

    /// The mouth now. Without a voice it closes.
    const engine::VoiceShape& Shape();

private:
    engine::Ref<engine::AudioPlayer> player;
    int samplingRate = 48000;
    float smoothingWindow = 0.05F;
    engine::VoiceShape shape;
    double measured = 0; ///< When, in the loop's time.
};

/// How strongly each vowel shapes a mouth, in percent.
struct ParamMouthFormStrengthByVowels
{
    float a = 100;
    float i = 100;
    float u = 100;
    float e = 100;
    float o = 100;

    /// Throws for what is no vowel.
    float GetValue(LipSyncVowel vowel) const;
    void SetValue(LipSyncVowel vowel, float value);
};

/// Gives each voice the analyser from which the character models read its mouth. A voice that still holds the
/// analyser gives way, so voices don't overlap unless two analysers are in use.
class LipSyncAnalyzerManager : public engine::Object
{
public:
    static ParamMouthFormStrengthByVowels ParamMouthFormStrength;
    static float Volume;                   ///< Of every voice.
    static float SmoothingWindowLengthSec; ///< Reaches the analysers with `RefreshSmoothingRate`.
    static bool IsVoiceEndOption;          ///< Voices play only their last second, for checks of the mouths.

    /// One analyser, or two in turn.
    static int AnalyzersInUseCount() { return analyzersInUseCount; }
    static void SetAnalyzersInUseCount(int value) { analyzersInUseCount = value == 1 ? 1 : 2; }

    LipsAnalyzer* GetNextAnalyzer();
    /// That of the voice which started last.
    LipsAnalyzer* GetAnalyzer();
    /// Ends what waits for the voice that the next one will replace, and gives the token for the next one.
    engine::CancellationToken DryGetNextAnalyzerCancellationToken();
    void DetachFromPlayer(LipsAnalyzer* analyzer);
    void CancelAll();
    void RefreshSmoothingRate();

private:
    struct LipsAnalyzerData
    {
        engine::Own<LipsAnalyzer> Analyzer = engine::New<LipsAnalyzer>();
        engine::CancellationSource Cts;
    };
    int NextIndex() const { return analyzersInUseCount == 2 && analyzerIndex == 0 ? 1 : 0; }
    LipsAnalyzerData& Slot(int index);

    static int analyzersInUseCount;
    std::array<std::unique_ptr<LipsAnalyzerData>, 2> lipsAnalyzers;
    int analyzerIndex = -1;
};

} // namespace k7n
