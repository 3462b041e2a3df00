#pragma once

#include "client/frame/Mvp.h"
#include "engine/math/Math.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Button;
class Graphic;
class InputField;
class Label;
class ScrollView;
} // namespace engine

namespace k7n {

/// One option: its text, and the colour of its line.
struct FlexibleDropdownItemData
{
    std::string text;
    engine::Color color;
};

/// A line of the list, which shows one option after another.
class FlexibleDropdownItem : public engine::Component
{
    COMPONENT(FlexibleDropdownItem)

public:
    void SetOnClickAction(Delegate<void(int)> action);
    void SetOption(int value, std::string_view caption, const engine::Color& color);

private:
    int index = 0;
    Ref<engine::Label> text;
    Ref<engine::Graphic> bgImage;
    Ref<engine::Button> button;
    Delegate<void(int)> onClick;
};

/// A field with a list of what may be typed into it. The list has as many lines as fit, and two more, however
/// many options there are.
class FlexibleDropdown : public engine::Component
{
    COMPONENT(FlexibleDropdown)

public:
    std::vector<FlexibleDropdownItemData> options;

    /// Once, before it is used.
    void Init();
    void Open();
    void Close();
    void OnClickButton();
    bool IsOpened() const { return isOpened; }
    /// The chosen option, or -1.
    int Value() const { return value; }

    virtual void OnEndEdit(std::string_view text);
    virtual void OnSelectItem(int index);

private:
    void UpdateContents();
    void ShowLine(int line);

    Ref<engine::InputField> inputField;
    Ref<engine::Button> button;
    Ref<engine::ScrollView> scroll;
    Ref<engine::Node> contentTransform;
    Ref<FlexibleDropdownItem> itemPrefab;
    float space = 0;
    engine::Color selctedColor{0.2F, 0.2F, 0.2F, 0}; ///< Taken from the chosen option's own.

    std::vector<Ref<FlexibleDropdownItem>> dropdownItems;
    int lineCount = 0;
    float lineHeight = 0;
    float contentWidth = 0;
    bool isOpened = false;
    int value = -1;
    int headLine = 1; ///< At the top of the view, counted from 1.
    int maxLineCount = 0;
};

} // namespace k7n
