#pragma once

#include "client/media/LipSync.h"
#include "schema/enums/Characters.h"

#include <array>
#include <string_view>

namespace k7n {

/// Towards which end of its range a vowel moves the shape of a mouth.
enum class MultiplyReference : std::int32_t
{
    None,
    Max,
    Min
};

/// What drives a mouth while a voice plays.
enum class LipSyncMode : std::int32_t
{
    RealTimeVowels, ///< Loudness opens it, vowels shape it.
    RealTime,       ///< The measured height and width of the lips.
    Text            ///< Not the voice.
};

struct ParamMouthVowel
{
    k7n::LipSyncVowel LipSyncVowel = k7n::LipSyncVowel::A;
    MultiplyReference ParamMouthMultiplyReference = MultiplyReference::None;
    float ParamMouthFormStrength = 0; ///< Percent.

    /// What this share of the vowel adds to a mouth shape of that range.
    float Offset(float share, float min, float max) const;
};

/// The scene in which mouths are checked takes the settings into its own hands while it is open.
class LipSyncCheck
{
public:
    virtual ~LipSyncCheck() = default;
    virtual float SmoothMouthOpeningIntensity() const = 0;
    virtual MultiplyReference GetMultiplyReference(LipSyncVowel vowel) const = 0;
    /// Shows the share of a vowel.
    virtual void SetBlendAmount(LipSyncVowel vowel, float amount) = 0;
};

/// How each character's mouth follows a voice.
class LipSyncManager
{
public:
    /// How strongly the vowels shape a character's mouth, in percent.
    struct StrengthByVowels
    {
        explicit StrengthByVowels(CharacterId characterId);
        float A = 0;
        float I = 40;
        float U = 0;
        float E = 0;
        float O = 70;
    };

    static LipSyncCheck* CheckScene; ///< Null while it is closed.
    static bool IsCheckScene() { return CheckScene != nullptr; }
    static float mouthOpeningSmoothing;

    static float GetMouthOpeningSmoothingRate();
    /// The model's name begins with the character's, as far as the first "_".
    static ParamMouthVowel GetParamMouthFromVowel(LipSyncVowel vowel, std::string_view puppetModelName);
    static std::array<ParamMouthVowel, 5> GetVowelsByCharacter(CharacterId characterId);
};

} // namespace k7n
