#pragma once

#include <array>
#include <string_view>
#include <vector>

namespace engine {

/// Curves of a change over time. `Default` is what is used where none is named.
enum class Ease
{
    Default,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
    Step, ///< Stays at the start until the very end.
};
float Evaluate(Ease ease, float t);
/// Reads the name as it stands in the enumeration.
bool TryParse(std::string_view text, Ease& out);

/// What any animated property is made of: a number, a point, an angle for each axis, a colour.
using Values = std::array<double, 4>;

/// Values over time, written as "0: 0; 0.3: 1.2 OutQuad; 0.5: 1". Each entry tells a time, the value then,
/// and the ease with which it is reached from the one before. Points are written as "0.3: 10 -20", colours as
/// "0.3: #FFCC33"; a lone number stands for all parts of a value. The name of an ease alone is its curve from
/// 0 to 1.
class Curve
{
public:
    struct Key
    {
        float time = 0;
        Values value{};
        Ease ease = Ease::Default;
    };

    Curve() = default;
    explicit Curve(Ease ease) : keys{{0, {0}, ease}, {1, {1}, ease}} {}
    explicit Curve(std::vector<Key> keys) : keys(std::move(keys)) {}
    /// Turns a word that stands for a value, such as a picture's name, into its number.
    using WordReader = double (*)(std::string_view word);
    /// Throws `std::invalid_argument` with the entry that is wrong.
    static Curve Parse(std::string_view text, WordReader readWord = nullptr);

    bool IsEmpty() const { return keys.empty(); }
    const std::vector<Key>& Keys() const { return keys; }
    /// Every value holds until the next key.
    void MakeStepped();
    /// The last key's time.
    float Length() const { return keys.empty() ? 0 : keys.back().time; }
    /// Before the first key and after the last one, their values hold.
    Values At(float time) const;
    float operator()(float time) const { return static_cast<float>(At(time)[0]); }

private:
    std::vector<Key> keys;
};

/// Reads one value as it stands in a curve: "1.2", "10 -20", "#FFCC33". Throws `std::invalid_argument`.
Values ParseValues(std::string_view text, Curve::WordReader readWord = nullptr);

} // namespace engine
