/*
 * Turns text into keyed values over time and works out the value at a given moment. `Curve::Parse`
 * cuts the text into entries with `Take`, reads each time with `ReadNumber` and leaves the rest to
 * `ReadValue`, which also serves `ParseValues` for single values. `Curve::At` finds the two keys
 * around a time and blends them by what `Evaluate` makes of the way between them. This needs keys
 * in order of time: `Parse` enforces that, while the constructor that takes keys leaves it to its
 * caller.
 */
#include "engine/anim/Curve.h"

#include "engine/core/Strings.h"
#include "engine/math/Math.h"
#include "engine/scene/EnumNames.h"
#include "engine/scene/Palette.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

float Power(float x, int exponent)
{
    float result = x;
    for (int i = 1; i < exponent; ++i)
        result *= x;
    return result;
}

// Neighbouring arcs meet at height 1: at x = 2 / 2.75 the second gives 7.5625 * (0.5 / 2.75)² +
// 0.75 = 1. The last end, 99, lies far beyond 1, so that the final arc takes the rest.
float OutBounce(float x)
{
    constexpr float Steep = 7.5625F;
    constexpr float Width = 2.75F;
    if (x < 1 / Width)
        return Steep * x * x;
    // Each later arc is a copy of the first, moved and lifted.
    for (const auto& [end, centre, height] :
         {std::array{2.0F, 1.5F, 0.75F}, {2.5F, 2.25F, 0.9375F}, {99.0F, 2.625F, 0.984375F}}) {
        if (x < end / Width) {
            const float from = x - centre / Width;
            return Steep * from * from + height;
        }
    }
    return 1;
}

/// How a family of eases sets off. Its `Out` form is this one turned about, its `InOut` form both halves.
float SetOff(int family, float x, float backShoot)
{
    constexpr float HalfTurn = std::numbers::pi_v<float> / 2;
    switch (family) {
    case 0:
        return 1 - std::cos(x * HalfTurn);
    case 1:
    case 2:
    case 3:
    case 4:
        return Power(x, family + 1);
    case 5:
        return std::exp2(10 * (x - 1));
    case 6:
        return 1 - std::sqrt(1 - x * x);
    case 7:
        return x * x * ((backShoot + 1) * x - backShoot);
    case 8:
        // The sine has a period of 0.3 and is shifted by a quarter of it, 0.075, so that the swing
        // lands on 1 at x = 1.
        return -std::exp2(10 * (x - 1)) * std::sin((x - 1.075F) * HalfTurn * 4 / 0.3F);
    default:
        return 1 - OutBounce(1 - x);
    }
}

[[noreturn]] void Reject(std::string_view entry, const char* reason)
{
    throw std::invalid_argument("\"" + std::string(entry) + "\": " + reason);
}

/// Takes the part before `end` off the text.
std::string_view Take(std::string_view& text, char end)
{
    const auto at = text.find(end);
    const auto part = text.substr(0, at);
    // Without an `end` the whole text is taken and nothing is left, which is what ends the
    // callers' loops.
    text.remove_prefix(at == std::string_view::npos ? text.size() : at + 1);
    return Trim(part);
}

bool ReadNumber(std::string_view text, double& out)
{
    const auto number = ToNumber<double>(text);
    // Text that is no number leaves `out` as it was. One that is not finite is still written, so
    // callers must go by the result.
    out = number.value_or(out);
    return number && std::isfinite(out);
}

void ReadValue(std::string_view entry, std::string_view text, Curve::WordReader readWord, Curve::Key& key)
{
    std::size_t count = 0;
    while (!text.empty()) {
        const auto word = Take(text, ' ');
        if (word.empty())
            continue;
        Color color;
        const bool hasRoom = count < key.value.size();
        if (readWord) {
            // With a reader each word goes to it, so no numbers, colours or eases are recognised
            // here.
            key.value[0] = readWord(word);
            ++count;
        } else if (hasRoom && ReadNumber(word, key.value[count])) {
            ++count;
        } else if (hasRoom && (word == "true" || word == "false")) {
            key.value[count++] = word == "true";
        } else if (count == 0 && TryReadColor(word, color)) {
            key.value = {color.r, color.g, color.b, color.a};
            // An ease may only be the last word and needs a value before it. A colour fills all
            // four parts, so after it nothing but an ease fits.
            count = 4;
        } else if (count == 0 || !text.empty() || !TryParse(word, key.ease)) {
            Reject(entry, "not a value with an ease");
        }
    }
    if (count == 0)
        Reject(entry, "has no value");
    // "5" becomes 5, 5, 5, 5, whereas "10 -20" becomes 10, -20, 0, 0.
    if (count == 1)
        key.value.fill(key.value[0]);
}

} // namespace

float Evaluate(Ease ease, float t)
{
    if (ease == Ease::Default)
        ease = Ease::OutQuad;
    // The ends are settled before any formula, as some miss them slightly: the exponential one
    // gives 2^-10 at 0, not 0.
    if (t <= 0)
        return 0;
    if (t >= 1)
        return 1;
    if (ease == Ease::Linear)
        return t;
    if (ease == Ease::Step)
        return 0;
    constexpr float BackShoot = 1.70158F;
    // From `InSine` on, the enumeration runs in threes of In, Out and InOut, and this arithmetic
    // depends on that order. `OutQuad` is place 4, so family 1 and remainder 1: at t = 0.5 it
    // gives 1 - 0.5² = 0.75.
    const int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const int family = place / 3;
    switch (place % 3) {
    case 0:
        return SetOff(family, t, BackShoot);
    case 1:
        return 1 - SetOff(family, 1 - t, BackShoot);
    default:
        // Half as high in each half, so that it has to shoot further to be seen.
        return t < 0.5F ? SetOff(family, t * 2, BackShoot * 1.525F) / 2
                        : 1 - SetOff(family, 2 - t * 2, BackShoot * 1.525F) / 2;
    }
}

bool TryParse(std::string_view text, Ease& out)
{
    const auto names = detail::EnumValues<Ease>();
    const auto found = std::ranges::find(names, text, &EnumValue::name);
    if (text.empty() || found == names.end())
        return false;
    out = static_cast<Ease>(found->value);
    return true;
}

Values ParseValues(std::string_view text, Curve::WordReader readWord)
{
    Curve::Key key;
    ReadValue(text, text, readWord, key);
    return key.value;
}

Curve Curve::Parse(std::string_view text, WordReader readWord)
{
    text = Trim(text);
    Ease ease{};
    if (!readWord && TryParse(text, ease))
        return Curve(ease);
    std::vector<Key> keys;
    while (!text.empty()) {
        const auto entry = Take(text, ';');
        if (entry.empty())
            continue;
        auto value = entry;
        const auto at = Take(value, ':');
        double time = 0;
        // An entry without a colon is taken as a time alone, and `ReadValue` then rejects it for
        // having no value.
        if (!ReadNumber(at, time) || time < 0)
            Reject(entry, "does not start with its time");
        Key key;
        key.time = static_cast<float>(time);
        // Equal times are allowed and make a jump: from that time on, the later key counts.
        if (!keys.empty() && key.time < keys.back().time)
            Reject(entry, "is earlier than the one before it");
        ReadValue(entry, value, readWord, key);
        keys.push_back(key);
    }
    return Curve(std::move(keys));
}

void Curve::MakeStepped()
{
    // An ease belongs to the way towards its key, and `Step` yields 0 until that key's time is
    // reached.
    for (Key& key : keys)
        key.ease = Ease::Step;
}

Values Curve::At(float time) const
{
    if (keys.empty())
        return {};
    // The first key later than `time`. As it is strictly later than `before`, the division below
    // never meets a zero span.
    const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (next == keys.begin())
        return next->value;
    const Key& before = *(next - 1);
    if (next == keys.end())
        return before.value;
    // For "0: 0; 0.3: 1.2 OutQuad" at 0.15, half the way eases to 0.75, which gives 0.9. Eases
    // that overshoot carry the value beyond both keys.
    const double part = Evaluate(next->ease, (time - before.time) / (next->time - before.time));
    Values value;
    for (std::size_t i = 0; i < value.size(); ++i)
        value[i] = before.value[i] + (next->value[i] - before.value[i]) * part;
    return value;
}

} // namespace engine
