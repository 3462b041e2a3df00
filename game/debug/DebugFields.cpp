/*
 * Keeps a number, a list of numbers or a dropdown position in step with what is typed and tapped.
 * In the two number fields a listener parses the text into the stored value at each change, while
 * buttons and setters go the other way: they store the value and write it out as text. The choice
 * stores nothing itself and asks its dropdown.
 */
#include "game/debug/DebugFields.h"

#include "client/ui/MainButton.h"
#include "engine/core/Strings.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace k7n::DebugMode {

REGISTER_COMPONENT(IncrementalInputField, engine::Component, inputField, incrementButton, decrementButton,
                   resetButton)
REGISTER_COMPONENT(MultipleIncrementalInputField, engine::Component, inputField, incrementButton,
                   decrementButton, resetButton)
REGISTER_COMPONENT(DebugChoice, engine::Component, dropdown, nextButton, previousButton)

// A number

void IncrementalInputField::Awake()
{
    inputField->onValueChanged.Add(Bind(this, [this](const std::string& text) {
        const auto number = engine::ToNumber<int>(engine::Trim(text));
        isNumber = number.has_value();
        // Text without a number leaves the last value in place but clears isNumber, so IsWithin
        // and IsAtLeast turn false. Listeners are told in that case too.
        value = number.value_or(value);
        onValueChanged();
    }));
    inputField->onEndEdit.Add(Bind(this, [this](const std::string&) {
        if (!isNumber)
            SetValue(firstValue);
    }));
    incrementButton->OnClick.Set(Bind(this, [this] { Step(value + StepValue); }));
    decrementButton->OnClick.Set(Bind(this, [this] { Step(value - StepValue); }));
    resetButton->OnClick.Set(Bind(this, [this] { Step(firstValue); }));
}

void IncrementalInputField::Step(int wanted)
{
    // The new value is in place before onStepped, so a listener that reads Value() gets it.
    SetValue(wanted);
    onStepped();
}

void IncrementalInputField::SetValue(int wanted)
{
    value = wanted;
    inputField->SetText(std::to_string(wanted));
}

void IncrementalInputField::SetFirstValue(int first)
{
    firstValue = first;
    SetValue(first);
}

// Several

std::vector<int> NumbersIn(std::string_view text)
{
    std::vector<int> numbers;
    for (const std::string_view piece : engine::Words(text, ",")) {
        if (const auto number = engine::ToNumber<int>(engine::Trim(piece)))
            numbers.push_back(*number);
    }
    return numbers;
}

void MultipleIncrementalInputField::Awake()
{
    inputField->onValueChanged.Add(Bind(this, [this](const std::string& text) {
        values = NumbersIn(text);
        // Add calls back() on this list, so text with no number in it must not leave it empty.
        if (values.empty())
            values = firstValues;
        onValueChanged();
    }));
    // Tidies the text once typing ends: "1, 2,x,5" was read as 1, 2 and 5 and is now written as
    // "1,2,5".
    inputField->onEndEdit.Add(Bind(this, [this](const std::string&) { SetValues(std::vector(values)); }));
    incrementButton->OnClick.Set(Bind(this, [this] { Add(true); }));
    decrementButton->OnClick.Set(Bind(this, [this] { Add(false); }));
    resetButton->OnClick.Set(Bind(this, [this] { SetValues(firstValues); }));
}

void MultipleIncrementalInputField::SetValues(std::vector<int> wanted)
{
    values = std::move(wanted);
    std::string text;
    for (const int number : values)
        text += (text.empty() ? "" : ",") + std::to_string(number);
    inputField->SetText(text);
}

void MultipleIncrementalInputField::SetFirstValues(std::vector<int> first)
{
    firstValues = std::move(first);
    SetValues(firstValues);
}

std::vector<int> MultipleIncrementalInputField::DistinctValues() const
{
    std::vector<int> distinct;
    for (const int number : values) {
        // Zero and less are left out, and the first of equal numbers keeps its place: 3,0,3,5
        // gives 3,5.
        if (number > 0 && std::ranges::count(distinct, number) == 0)
            distinct.push_back(number);
    }
    return distinct;
}

// Needs at least one number in the list. From 1,2,5 an increment gives 1,2,5,6 and a decrement
// 1,2; a lone 5 goes down to 4, and a lone 1 stays at MinValue.
void MultipleIncrementalInputField::Add(bool isIncrement)
{
    std::vector<int> changed = values;
    if (isIncrement)
        changed.push_back(changed.back() + 1);
    else if (changed.size() > 1)
        changed.pop_back();
    else
        changed.back() = std::max(changed.back() - 1, MinValue);
    SetValues(std::move(changed));
}

// A choice

void DebugChoice::Awake()
{
    dropdown->onValueChanged.Add(Bind(this, [this](int) { onValueChanged(); }));
    nextButton->OnClick.Set(Bind(this, [this] { Step(1); }));
    previousButton->OnClick.Set(Bind(this, [this] { Step(-1); }));
}

void DebugChoice::SetOptions(std::vector<std::string> texts)
{
    dropdown->SetOptions(std::move(texts));
}

void DebugChoice::SetOptions(std::vector<std::string> texts, std::string_view chosen)
{
    const auto found = std::ranges::find(texts, chosen);
    // The index is worked out before the move, after which texts can no longer be searched.
    const auto place = found == texts.end() ? 0 : found - texts.begin();
    SetOptions(std::move(texts));
    SetValueWithoutNotify(static_cast<int>(place));
}

int DebugChoice::Value() const
{
    return dropdown->Value();
}

std::string DebugChoice::Text() const
{
    return dropdown->ValueText();
}

void DebugChoice::SetValue(int wanted)
{
    dropdown->SetValue(wanted);
}

void DebugChoice::SetValueWithoutNotify(int wanted)
{
    dropdown->SetValueWithoutNotify(wanted);
}

void DebugChoice::Step(int way)
{
    // Adding count keeps the remainder from going negative: with three options, one back from 0 is
    // (0 - 1 + 3) % 3 = 2. An empty list would mean a division by zero, so nothing happens then.
    if (const int count = static_cast<int>(dropdown->Options().size()); count > 0)
        SetValue((Value() + way + count) % count);
}

std::string Decimal(double number)
{
    char text[32];
    // 2.5 becomes "2.50"; a number too long for the buffer is cut off after 31 characters.
    std::snprintf(text, sizeof text, "%.2f", number);
    return text;
}

} // namespace k7n::DebugMode
