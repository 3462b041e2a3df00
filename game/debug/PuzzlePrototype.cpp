/*
 * Keeps the adjustable numbers of the puzzle prototype: the party's cards, the volumes and the
 * score rules. Each is stored as text or single values and read back with a fallback for damaged
 * input. `PrototypeParty` also works out the party's strength, with and without bonuses.
 * `PrototypeVolumes` changes the real puzzle volumes, so `Borrow` must be followed by `GiveBack`
 * to restore the player's own. Readers and writers rely on the same order of fields and the same
 * keys, so they must be changed together.
 */
#include "game/debug/PuzzlePrototype.h"

#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/media/AudioManager.h"
#include "engine/core/Strings.h"
#include "game/debug/DebugFields.h"

#include <algorithm>
#include <cmath>

namespace k7n::DebugMode {

namespace {

using Card = Puzzle::CardDebugData;
using Parameters = std::array<float, 3>; ///< Aura, visual and charisma.

Card DefaultCard()
{
    return {.Id = CharacterId::Character01,
            .CombiCharaId = CharacterId::Character02,
            .AttributeCode = CardAttributeCode::Sun,
            .Aura = 5000,
            .Visual = 5000,
            .Charisma = 5000,
            .AutoCost = 30,
            .AutoSkillEffectId = AutoSkillEffectId{1},
            .AutoSkillValues = {5, 40},
            .LeaderSkillEffectId = LeaderSkillEffectId{1},
            .LeaderSkillValues = {120},
            .CombinationEffectId = CombinationEffectId{1},
            .CombinationValues = {9}};
}

// Three lists of six values and ten single ones: 3 * 6 + 10 = 28. It has to grow with `ReadCard`
// and `Write`.
constexpr std::size_t FieldsOfCard = 28;

Card ReadCard(const std::vector<std::string_view>& fields)
{
    // Each call takes the next field, so the order of the statements below is the stored format.
    // There is no check for the end here; `Read` makes sure that there are enough fields.
    std::size_t next = 0;
    const auto number = [&](int otherwise) { return Util::ParseToInt(fields[next++], otherwise); };
    const auto values = [&] {
        std::array<int, 6> all{};
        for (int& value : all)
            value = number(0);
        return all;
    };
    Card card;
    card.Id = static_cast<CharacterId>(number(1));
    card.LeaderSkillEffectId = static_cast<LeaderSkillEffectId>(number(1));
    card.LeaderSkillValues = values();
    card.AutoSkillEffectId = static_cast<AutoSkillEffectId>(number(1));
    card.AutoSkillValues = values();
    card.AutoCost = static_cast<std::uint32_t>(number(100));
    card.CombiCharaId = static_cast<CharacterId>(number(2));
    card.CombinationEffectId = static_cast<CombinationEffectId>(number(1));
    card.CombinationValues = values();
    card.Aura = static_cast<float>(number(0));
    card.Visual = static_cast<float>(number(0));
    card.Charisma = static_cast<float>(number(0));
    card.AttributeCode = static_cast<CardAttributeCode>(number(1));
    return card;
}

/// Raises one of the parameters by so many per cent; effects beyond `All` raise none.
void Raise(Parameters& parameters, int effect, float percent)
{
    // Effects 1, 2 and 3 raise aura, visual and charisma; 4 raises all three. 20 per cent turns
    // 5000 into 6000.
    constexpr int All = 4;
    for (std::size_t i = 0; i < parameters.size(); ++i) {
        if (effect == static_cast<int>(i) + 1 || effect == All)
            parameters[i] *= (percent + 100) / 100;
    }
}

// The steps build on each other: attribute bonus, leader skills, combination. If all cards are
// `DefaultCard` and the stage is Sun, aura goes from 5000 to 6000, and twice 120 per cent then
// makes it 20400. Visual and charisma stay at 6000, and no combination applies.
Parameters Raised(const PrototypeParty::Cards& cards, std::size_t place, CardAttributeCode stageAttribute)
{
    constexpr auto AnyAttribute = static_cast<CardAttributeCode>(9);
    constexpr float AttributeBonus = 1.2F;
    const Card& card = cards[place];
    Parameters parameters{card.Aura, card.Visual, card.Charisma};
    // An attribute outside the range from Sun to Star gives no bonus, even if a card carries the
    // same number; only 9 gives it to every card.
    const bool isKnown =
        stageAttribute >= CardAttributeCode::Sun && stageAttribute <= CardAttributeCode::Star;
    if ((isKnown && stageAttribute == card.AttributeCode) || stageAttribute == AnyAttribute) {
        for (float& value : parameters)
            value = std::trunc(value * AttributeBonus);
    }
    // The leader's and the support card's skills add up.
    Parameters raises{};
    // Added first and applied once: 120 and 120 make a factor of 3.4, whereas one after the other
    // would make 4.84.
    for (const Card* leading : {&cards.front(), &cards.back()}) {
        for (std::size_t i = 0; i < raises.size(); ++i) {
            const int effect = static_cast<int>(leading->LeaderSkillEffectId);
            if (effect == static_cast<int>(i) + 1 || effect == 4)
                raises[i] += static_cast<float>(leading->LeaderSkillValues[0]);
        }
    }
    for (std::size_t i = 0; i < raises.size(); ++i)
        parameters[i] *= (raises[i] + 100) / 100;
    for (std::size_t other = 0; other < cards.size(); ++other) {
        const int effect = static_cast<int>(card.CombinationEffectId);
        // The value comes from this card, and the break lets it count once, however many other
        // cards match.
        if (other != place && cards[other].CombiCharaId == card.Id && effect <= 3) {
            Raise(parameters, effect, static_cast<float>(card.CombinationValues[0]));
            break;
        }
    }
    return parameters;
}

} // namespace

// The party

PrototypeParty::Cards PrototypeParty::Read(std::string_view text)
{
    // It is all or nothing: one missing or short record makes the whole party default cards.
    // Records beyond the party's size are ignored, and so is whatever follows the final "#".
    Cards cards;
    const auto records = engine::Split(text, "#");
    for (std::size_t i = 0; i < cards.size(); ++i) {
        const auto fields =
            i < records.size() ? engine::Split(records[i], "_") : std::vector<std::string_view>();
        if (fields.size() < FieldsOfCard) {
            cards.fill(DefaultCard());
            break;
        }
        cards[i] = ReadCard(fields);
    }
    return cards;
}

std::string PrototypeParty::Write(const Cards& cards)
{
    std::string text;
    // Everything is written as a whole number, so a parameter of 5000.7 comes back as 5000.
    const auto add = [&text](auto value) { text += std::to_string(static_cast<int>(value)) + "_"; };
    const auto addAll = [&](const std::array<int, 6>& values) {
        for (const int value : values)
            add(value);
    };
    for (const Card& card : cards) {
        add(card.Id);
        add(card.LeaderSkillEffectId);
        addAll(card.LeaderSkillValues);
        add(card.AutoSkillEffectId);
        addAll(card.AutoSkillValues);
        add(card.AutoCost);
        add(card.CombiCharaId);
        add(card.CombinationEffectId);
        addAll(card.CombinationValues);
        add(card.Aura);
        add(card.Visual);
        add(card.Charisma);
        add(card.AttributeCode);
        // The separator after the card's last field becomes the end of the record.
        text.back() = '#';
    }
    return text;
}

std::pair<int, int> PrototypeParty::GetParamSum(const Cards& cards, CardAttributeCode stageAttribute)
{
    // The raised sum comes first in the pair. Fractions are cut off for each card, not for the
    // total. A default card adds 15000 to the plain sum and, in the case traced at `Raised`, 32400
    // to the raised one.
    int raised = 0;
    int plain = 0;
    for (std::size_t place = 0; place < cards.size(); ++place) {
        const Card& card = cards[place];
        plain += static_cast<int>(card.Aura + card.Visual + card.Charisma);
        const auto [aura, visual, charisma] = Raised(cards, place, stageAttribute);
        raised += static_cast<int>(aura + visual + charisma);
    }
    return {raised, plain};
}

// The volumes

PrototypeVolumes::Volumes PrototypeVolumes::Now(const AudioManager& audio)
{
    // Rounded, not cut: 0.296 becomes 30.
    const auto percent = [](float volume) { return static_cast<int>(std::lround(volume * 100)); };
    return {percent(audio.GetBGMVolume(VolumeType::Puzzle)), percent(audio.GetSEVolume(VolumeType::Puzzle)),
            percent(audio.GetVoiceVolume(VolumeType::Puzzle))};
}

void PrototypeVolumes::Set(AudioManager& audio, const Volumes& wanted)
{
    // Out of range input is clamped: 120 gives 1 and -5 gives 0.
    const auto part = [](int percent) { return static_cast<float>(std::clamp(percent, 0, 100)) / 100; };
    audio.SetBGMVolume(part(wanted.bgm), VolumeType::Puzzle);
    audio.SetSEVolume(part(wanted.se), VolumeType::Puzzle);
    audio.SetVoiceVolume(part(wanted.voice), VolumeType::Puzzle);
    Util::Save();
}

void PrototypeVolumes::Borrow(AudioManager& audio, const Volumes& wanted)
{
    const auto [bgm, se, voice] = Now(audio);
    // Only the first call keeps the player's volumes, for instance as "80,70,100". A second one
    // before `GiveBack` would otherwise store the borrowed ones as if they were the player's.
    if (!Util::CheckPP(Key))
        Util::SaveString(Key, std::to_string(bgm) + "," + std::to_string(se) + "," + std::to_string(voice));
    Set(audio, wanted);
}

void PrototypeVolumes::GiveBack(AudioManager& audio)
{
    const std::vector<int> own = NumbersIn(Util::LoadString(Key));
    // Nothing was borrowed, or the text is damaged: the volumes stay as they are. This also makes
    // a second call do nothing.
    if (own.size() != 3)
        return;
    // Deleted before `Set`, whose `Util::Save` then comes after both changes.
    Util::Delete(Key);
    Set(audio, {own[0], own[1], own[2]});
}

// The score

template <class T>
std::string PrototypeScore::Join(const std::vector<T>& values)
{
    std::string text;
    for (const T value : values) {
        char digits[32];
        // Without a format, `to_chars` writes the shortest text that reads back as the same value,
        // and it ignores the locale. {1.5, 2} becomes "1.5#2".
        const auto end = std::to_chars(std::begin(digits), std::end(digits), value).ptr;
        text += (text.empty() ? "" : "#") + std::string(digits, end);
    }
    return text;
}

// One part that isn't a number makes the whole list empty, which `LoadList` takes as damaged.
template <class T>
std::vector<T> PrototypeScore::Split(std::string_view text)
{
    std::vector<T> values;
    for (const std::string_view part : engine::Split(text, "#")) {
        const auto value = engine::ToNumber<T>(part);
        if (!value)
            return {};
        values.push_back(*value);
    }
    return values;
}

// The template bodies are only in this source file, so the types that others use must be
// instantiated here.
template std::string PrototypeScore::Join(const std::vector<int>&);
template std::string PrototypeScore::Join(const std::vector<float>&);
template std::vector<int> PrototypeScore::Split(std::string_view);
template std::vector<float> PrototypeScore::Split(std::string_view);

/// What is damaged is as it was made; what is missing at the end is 0.
template <class T>
static void LoadList(std::string_view key, std::vector<T>& values)
{
    // The list keeps the length it was made with. For five values, "1#2" gives 1, 2, 0, 0, 0, and
    // a sixth value would be dropped.
    if (auto stored = PrototypeScore::Split<T>(Util::LoadString(key)); !stored.empty()) {
        stored.resize(values.size());
        values = std::move(stored);
    }
}

PrototypeScore PrototypeScore::Load()
{
    PrototypeScore score;
    Puzzle::RuleOptions& rules = score.rules;
    rules.d = Util::LoadFloat("scoreD", rules.d);
    // A single number that is stored as a list, so it takes the way through `LoadList`. That keeps
    // the length at 1, so `front` is there.
    std::vector scale{rules.s};
    LoadList("scoreS", scale);
    rules.s = scale.front();
    LoadList("scoreE", rules.e_block);
    rules.f = Util::LoadFloat("scoreF", rules.f);
    LoadList("scoreCm", rules.comboBonusArray);
    rules.d2 = Util::LoadFloat("scoreD2", rules.d2);
    LoadList("scoreG", score.g);
    return score;
}

void PrototypeScore::Save() const
{
    // The keys must match those in `Load`; a value under another key would silently come back as
    // its default.
    Util::SaveFloat("scoreD", rules.d);
    Util::SaveString("scoreS", Join(std::vector{rules.s}));
    Util::SaveString("scoreE", Join(rules.e_block));
    Util::SaveFloat("scoreF", rules.f);
    Util::SaveString("scoreCm", Join(rules.comboBonusArray));
    Util::SaveFloat("scoreD2", rules.d2);
    Util::SaveString("scoreG", Join(g));
    Util::Save();
}

float PrototypeScore::Omega(int sum) const
{
    // The sum to the power of `d`, times `s`: with 0.5 and 2, a sum of 10000 gives 200.
    return std::pow(static_cast<float>(sum), rules.d) * rules.s;
}

} // namespace k7n::DebugMode
