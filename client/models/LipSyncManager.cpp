/*
 * Works out how far each vowel bends a character's mouth, and how strongly the opening is
 * smoothed. A caller asks for a ParamMouthVowel by vowel and model name, then calls its Offset
 * with the vowel's share and the range of the mouth parameter. While CheckScene is set, its
 * answers replace both the table of strengths and the stored smoothing.
 */
#include "client/models/LipSyncManager.h"

#include "client/frame/AssetNames.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>

namespace k7n {

LipSyncCheck* LipSyncManager::CheckScene = nullptr;
float LipSyncManager::mouthOpeningSmoothing = 0.3F;

namespace {

/// Who differs from the others.
struct Strength
{
    std::uint32_t characterId;
    float i;
    float o;
};
constexpr std::array<Strength, 8> Strengths{{{1, 30, 30},
                                             {3, 40, 50},
                                             {5, 20, 70},
                                             {7, 20, 70},
                                             {8, 20, 30},
                                             {12, 20, 70},
                                             {13, 20, 30},
                                             {17, 20, 50}}};

} // namespace

LipSyncManager::StrengthByVowels::StrengthByVowels(CharacterId characterId)
{
    const auto found =
        std::ranges::find(Strengths, static_cast<std::uint32_t>(characterId), &Strength::characterId);
    if (found != Strengths.end()) {
        I = found->i;
        O = found->o;
    }
}

float ParamMouthVowel::Offset(float share, float min, float max) const
{
    // The sign comes from here: strength 40 with Max, max 1 and share 0.5 adds 0.2, while strength
    // 70 with Min, min -1 and the same share adds -0.35. None adds 0 whatever the strength.
    const float range = ParamMouthMultiplyReference == MultiplyReference::Max   ? std::abs(max)
                        : ParamMouthMultiplyReference == MultiplyReference::Min ? -std::abs(min)
                                                                                : 0;
    return ParamMouthFormStrength / 100 * range * share;
}

float LipSyncManager::GetMouthOpeningSmoothingRate()
{
    return CheckScene ? CheckScene->SmoothMouthOpeningIntensity() : mouthOpeningSmoothing;
}

ParamMouthVowel LipSyncManager::GetParamMouthFromVowel(LipSyncVowel vowel, std::string_view puppetModelName)
{
    if (vowel < LipSyncVowel::A || vowel > LipSyncVowel::O) {
        engine::LogWarning("GetParamMouthFromVowelで不正な値が指定されました: " +
                           std::to_string(static_cast<int>(vowel)));
        return {};
    }
    if (CheckScene)
        return {vowel, CheckScene->GetMultiplyReference(vowel),
                LipSyncAnalyzerManager::ParamMouthFormStrength.GetValue(vowel)};
    // Without a "_", find returns npos and the whole name is kept.
    const auto name = puppetModelName.substr(0, puppetModelName.find('_'));
    // The vowel's number is the index, so GetVowelsByCharacter must list the vowels in the order
    // of the enum.
    return GetVowelsByCharacter(Util::GetCharacterIdFromName(name))[static_cast<std::size_t>(vowel)];
}

std::array<ParamMouthVowel, 5> LipSyncManager::GetVowelsByCharacter(CharacterId characterId)
{
    const StrengthByVowels strength(characterId);
    return {{{LipSyncVowel::A, MultiplyReference::None, strength.A},
             {LipSyncVowel::I, MultiplyReference::Max, strength.I},
             {LipSyncVowel::U, MultiplyReference::None, strength.U},
             {LipSyncVowel::E, MultiplyReference::None, strength.E},
             {LipSyncVowel::O, MultiplyReference::Min, strength.O}}};
}

} // namespace k7n
