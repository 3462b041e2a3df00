/*
 * Opens a list of options on a click and keeps the index of the chosen one. Show makes a copy of
 * the template, lays a closing button behind it and adds an item for each option. An item's toggle
 * closes the list and sets the value, which updates the caption and tells the listeners. The copy
 * is held in `shown`, which doubles as the mark that the list is open, and Hide destroys it.
 */
#include "engine/ui/Dropdown.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Templates.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchArea.h"

#include <algorithm>

namespace engine {

REGISTER_COMPONENT(Dropdown, Selectable, options, value, caption, list, itemName)

namespace {

/// In front of everything else on its canvas's layer.
constexpr int ListOrder = 30000;

// Only the height is checked, by the two left corners; a list that sticks out sideways still
// counts as on screen.
bool IsOnScreen(const Node& node)
{
    const Rect rect = node.LocalRect();
    const auto isInside = [&](Vec2 corner) {
        const float y = LocalToScreen(node, corner).y;
        return y >= 0 && y <= Renderer::Get().ScreenSize().y;
    };
    return isInside(rect.Min()) && isInside({rect.x, rect.Top()});
}

} // namespace

void Dropdown::OnEnable()
{
    Selectable::OnEnable();
    list->SetActive(false);
    ShowValue();
}

void Dropdown::OnDisable()
{
    Hide();
    Selectable::OnDisable();
}

void Dropdown::SetOptions(std::vector<std::string> texts)
{
    options = std::move(texts);
    // Brings the value into the range of the new options, without telling the listeners.
    Set(value, false);
    // Set returns early when the index stays the same, though the text behind it may be another.
    ShowValue();
}

std::string Dropdown::ValueText() const
{
    // A negative value becomes a huge index, so the one comparison covers both ends.
    const auto index = static_cast<std::size_t>(value);
    return index < options.size() ? options[index] : std::string();
}

void Dropdown::Set(int wanted, bool notifies)
{
    // Without options the value is 0, and ValueText gives an empty text.
    wanted = std::clamp(wanted, 0, std::max(0, static_cast<int>(options.size()) - 1));
    if (wanted == value)
        return;
    value = wanted;
    ShowValue();
    if (notifies)
        onValueChanged(value);
}

void Dropdown::ShowValue()
{
    caption->SetText(ValueText());
}

void Dropdown::OnPointerClick(PointerEvent&)
{
    if (IsInteractable())
        Show();
}

void Dropdown::Show()
{
    if (shown)
        return;
    shown = Instantiate(*list, &GetNode());
    auto* canvas = shown->GetOrAdd<Canvas>();
    canvas->SetOverrideSorting(true);
    canvas->SetSortingOrder(ListOrder);

    if (!IsOnScreen(*shown))
        ShowAbove(*shown);

    // A tap anywhere else closes it.
    Node* outside = shown->AddChild("Outside");
    outside->SetSize({10000, 10000});
    // Behind the list's own contents, so that the items still get their taps.
    outside->SetAsFirstSibling();
    outside->AddComponent<TouchArea>();
    outside->AddComponent<Button>()->onClick.Add(Bind(this, &Dropdown::Hide));

    Node* prototype = shown->FindDeep(itemName);
    if (!prototype)
        return;
    prototype->SetActive(false);
    for (int i = 0; i < static_cast<int>(options.size()); ++i)
        AddItem(i, *prototype);
    // Must come before ShowChosen, which reads the height of the content with the new items in it.
    RebuildLayout(*prototype->Parent());
    if (auto* view = shown->GetInChildren<ScrollView>(true))
        ShowChosen(*view, prototype->Size().y);
}

/// Where there is no room below, as far from the field as there.
void Dropdown::ShowAbove(Node& opened) const
{
    const Rect field = GetNode().LocalRect();
    const Rect rect = opened.LocalRect();
    // With a field from -15 to 15 and a list 100 high whose top is at -17, the gap is 2 and the
    // way 30 + 100 + 4 = 134. The list then starts at 17, again 2 from the field.
    const float gap = field.y - (opened.LocalPosition().y + rect.Top());
    const float way = field.height + rect.height + 2 * gap;
    opened.SetAnchoredPosition(opened.AnchoredPosition() + Vec2{0, way});
}

/// Scrolls to the chosen option, as far as there is something to scroll.
void Dropdown::ShowChosen(ScrollView& view, float itemHeight) const
{
    // Position 1 is the top. With items 20 high, option 3 chosen and 120 hidden, it becomes 1 - 60
    // / 120 = 0.5.
    const float hidden = view.content->Size().y - view.ViewRect().Size().y;
    if (hidden > 0)
        view.SetNormalizedPosition(1 - std::min(itemHeight * static_cast<float>(value) / hidden, 1.0F), true);
}

void Dropdown::AddItem(int index, const Node& prototype)
{
    Node* item = Instantiate(prototype, prototype.Parent());
    if (auto* label = item->GetInChildren<Label>(true))
        label->SetText(options[static_cast<std::size_t>(index)]);
    auto* toggle = item->GetInChildren<Toggle>(true);
    if (!toggle)
        return;
    toggle->SetIsOnWithoutNotify(index == value);
    // The toggle's new state is ignored, so a tap on the option already chosen closes the list as
    // well; Set then finds nothing new to tell. Hiding first means that listeners find the list
    // closed.
    toggle->onValueChanged.Add(Delegate<void(bool)>(this, [this, index](bool) {
        Hide();
        SetValue(index);
    }));
}

void Dropdown::Hide()
{
    // Emptied before the node is destroyed, so a second call does nothing and Show can open a new
    // list.
    if (Node* open = std::exchange(shown, nullptr).Get())
        open->Destroy();
}

} // namespace engine
