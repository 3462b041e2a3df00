#pragma once

#include "engine/core/Delegate.h"
#include "engine/ui/Selectable.h"

#include <string>
#include <vector>

namespace engine {

class Label;
class ScrollView;

/// Shows one of several options, and all of them while it is open. `list` is the template of what opens, with
/// an `item` in it: a toggle with a label.
class Dropdown : public Selectable, public IPointerClick
{
    COMPONENT(Dropdown)

public:
    Event<int> onValueChanged;

    const std::vector<std::string>& Options() const { return options; }
    void SetOptions(std::vector<std::string> texts);

    /// The chosen one's place in the list.
    int Value() const { return value; }
    void SetValue(int wanted) { Set(wanted, true); }
    void SetValueWithoutNotify(int wanted) { Set(wanted, false); }
    std::string ValueText() const;

    void Show();
    void Hide();

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Set(int wanted, bool notifies);
    void ShowValue();
    void AddItem(int index, const Node& prototype);
    void ShowAbove(Node& opened) const;
    void ShowChosen(ScrollView& view, float itemHeight) const;

    std::vector<std::string> options;
    int value = 0;
    Ref<Label> caption;
    Ref<Node> list;
    std::string itemName = "Item";
    Ref<Node> shown;
};

} // namespace engine
