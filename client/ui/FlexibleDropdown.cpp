/*
 * Shows a long list of options with a few line objects that are used again and again. `Init` must
 * come first: it makes the items and connects the events. `Open` sizes the content for all options
 * and fills the first lines, and `UpdateContents` refills lines as the content scrolls. A choice
 * comes either from a tapped line or from the typed text, and both set `value` and close the list.
 */
#include "client/ui/FlexibleDropdown.h"

#include "engine/draw/Graphic.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace k7n {

using engine::Vec2;

REGISTER_COMPONENT(FlexibleDropdownItem, Component, text, bgImage, button)
REGISTER_COMPONENT(FlexibleDropdown, Component, inputField, button, scroll, contentTransform, itemPrefab,
                   space, selctedColor)

// FlexibleDropdownItem

void FlexibleDropdownItem::SetOnClickAction(Delegate<void(int)> action)
{
    onClick = std::move(action);
    button->onClick.Set({this, [this] {
                             if (onClick)
                                 onClick(index);
                         }});
}

void FlexibleDropdownItem::SetOption(int value, std::string_view caption, const engine::Color& color)
{
    index = value;
    text->SetPlainText(caption);
    bgImage->SetColor(color);
}

// FlexibleDropdown

void FlexibleDropdown::Init()
{
    button->onClick.Set(Bind(this, &FlexibleDropdown::OnClickButton));
    const Vec2 view = scroll->GetNode().Size();
    const float itemHeight = itemPrefab->GetNode().Size().y;
    // A view of 300 with items of 50 gives 6 + 2 = 8 lines: two to spare for those partly visible
    // at the top and bottom.
    lineCount = static_cast<int>(view.y / itemHeight) + 2;
    lineHeight = itemHeight + space;
    contentWidth = view.x;
    for (int i = 0; i < lineCount; ++i) {
        FlexibleDropdownItem* item = Instantiate(itemPrefab, contentTransform);
        item->GetNode().SetSize({contentWidth, itemHeight});
        item->SetOnClickAction(Bind(this, [this](int index) { OnSelectItem(index); }));
        dropdownItems.emplace_back(item);
    }
    scroll->onValueChanged.Set({this, [this](Vec2) { UpdateContents(); }});
    inputField->onEndEdit.Set({this, [this](const std::string& text) { OnEndEdit(text); }});
    Close();
}

void FlexibleDropdown::Open()
{
    // Taken once per opening. `options` must not shrink while the list is open, since `ShowLine`
    // indexes it by line.
    maxLineCount = static_cast<int>(options.size());
    const float height = lineHeight * static_cast<float>(maxLineCount);
    contentTransform->SetSizeDelta({contentWidth, height});
    scroll->vertical = scroll->GetNode().Size().y < height;
    scroll->SetNormalizedPosition(1, true);
    headLine = 1;
    for (int line = 1; line <= lineCount; ++line) {
        const bool isNeeded = line <= maxLineCount;
        dropdownItems[static_cast<std::size_t>(line % lineCount)]->GetNode().SetActive(isNeeded);
        if (isNeeded)
            ShowLine(line);
    }
    scroll->GetNode().SetActive(true);
    isOpened = true;
}

void FlexibleDropdown::Close()
{
    scroll->GetNode().SetActive(false);
    isOpened = false;
}

void FlexibleDropdown::OnClickButton()
{
    isOpened ? Close() : Open();
}

void FlexibleDropdown::ShowLine(int line)
{
    const int index = line - 1;
    const FlexibleDropdownItemData& option = options[static_cast<std::size_t>(index)];
    engine::Color color = option.color;
    // Subtracted channel by channel, so the default darkens the colour and leaves its alpha alone.
    if (index == value)
        color = {color.r - selctedColor.r, color.g - selctedColor.g, color.b - selctedColor.b,
                 color.a - selctedColor.a};
    FlexibleDropdownItem& item = *dropdownItems[static_cast<std::size_t>(line % lineCount)];
    item.SetOption(index, option.text, color);
    item.GetNode().SetLocalPosition({contentWidth / 2, -(static_cast<float>(line) - 0.5F) * lineHeight});
}

/// Only the lines that have come into view are filled.
void FlexibleDropdown::UpdateContents()
{
    if (!isOpened || maxLineCount == 0)
        return;
    const float passed = contentTransform->AnchoredPosition().y / lineHeight;
    const int top = std::clamp(static_cast<int>(std::floor(passed)) + 1, 1, maxLineCount);
    if (top == headLine)
        return;
    const int count = std::min(lineCount, std::abs(top - headLine));
    const int first = top < headLine || count == lineCount ? top : headLine + lineCount;
    for (int line = first; line < first + count; ++line) {
        // Near the end, the spare lines lie beyond the last option and have nothing to show.
        if (line <= maxLineCount)
            ShowLine(line);
    }
    headLine = top;
}

void FlexibleDropdown::OnEndEdit(std::string_view text)
{
    // The text must match exactly; of equal texts the first one counts, and anything else gives
    // -1.
    const auto found = std::ranges::find(options, text, &FlexibleDropdownItemData::text);
    value = found != options.end() ? static_cast<int>(found - options.begin()) : -1;
    Close();
}

void FlexibleDropdown::OnSelectItem(int index)
{
    inputField->SetTextWithoutNotify(options[static_cast<std::size_t>(index)].text);
    value = index;
    Close();
}

} // namespace k7n
