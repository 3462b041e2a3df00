#pragma once

#include "client/frame/Mvp.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Dropdown;
class InputField;
} // namespace engine

namespace k7n {
class MainButton;
}

/// What the makers' screens ask for.
namespace k7n::DebugMode {

/// A number with buttons for one more, one less and the first one again. While something else is typed, the
/// last number counts, but lies within no limits; in the end, the first one comes back.
class IncrementalInputField : public engine::Component
{
    COMPONENT(IncrementalInputField)

public:
    int StepValue = 1;
    Delegate<void()> onValueChanged;
    Delegate<void()> onStepped; ///< By one of the buttons.

    int Value() const { return value; }
    bool IsWithin(int from, int to) const { return isNumber && value >= from && value <= to; }
    bool IsAtLeast(int from) const { return isNumber && value >= from; }
    std::uint32_t Unsigned() const { return value > 0 ? static_cast<std::uint32_t>(value) : 0; }
    template <class T>
    T As() const
    {
        return static_cast<T>(Unsigned());
    }
    void SetValue(int wanted);
    void SetFirstValue(int first);

protected:
    void Awake() override;

private:
    void Step(int wanted);

    Ref<engine::InputField> inputField;
    Ref<MainButton> incrementButton;
    Ref<MainButton> decrementButton;
    Ref<MainButton> resetButton;
    int firstValue = 0;
    int value = 0;
    bool isNumber = true;
};

/// Several numbers, "1,2,5". The buttons add the next one, and take the last one away.
class MultipleIncrementalInputField : public engine::Component
{
    COMPONENT(MultipleIncrementalInputField)

public:
    static constexpr int MinValue = 1;
    Delegate<void()> onValueChanged;

    const std::vector<int>& Values() const { return values; }
    void SetValues(std::vector<int> wanted);
    void SetFirstValues(std::vector<int> first);
    /// Each number once, as ids.
    template <class T>
    std::vector<T> As() const
    {
        std::vector<T> ids;
        for (const int number : DistinctValues())
            ids.push_back(static_cast<T>(number));
        return ids;
    }

protected:
    void Awake() override;

private:
    std::vector<int> DistinctValues() const;
    void Add(bool isIncrement);

    Ref<engine::InputField> inputField;
    Ref<MainButton> incrementButton;
    Ref<MainButton> decrementButton;
    Ref<MainButton> resetButton;
    std::vector<int> firstValues{MinValue};
    std::vector<int> values{MinValue};
};

/// One of several. A tap shows all; the buttons go round.
class DebugChoice : public engine::Component
{
    COMPONENT(DebugChoice)

public:
    Delegate<void()> onValueChanged;

    /// Keeps the choice if there still is such a place.
    void SetOptions(std::vector<std::string> texts);
    /// With this one chosen, or else the first.
    void SetOptions(std::vector<std::string> texts, std::string_view chosen);
    int Value() const;
    void SetValue(int wanted);
    void SetValueWithoutNotify(int wanted);
    std::string Text() const;

protected:
    void Awake() override;

private:
    void Step(int way);

    Ref<engine::Dropdown> dropdown;
    Ref<MainButton> nextButton;
    Ref<MainButton> previousButton;
};

/// The numbers of "1, 2,x,5": 1, 2 and 5.
std::vector<int> NumbersIn(std::string_view text);

/// With two decimals.
std::string Decimal(double number);

} // namespace k7n::DebugMode
