#pragma once

#include "engine/core/Delegate.h"
#include "engine/ui/Selectable.h"

#include <vector>

namespace engine {

class Toggle;

/// Toggles of which at most one is on: those that name it, and those below it that name none.
class ToggleGroup : public Component
{
    COMPONENT(ToggleGroup, Component, allowSwitchOff)

public:
    bool AllowsSwitchOff() const { return allowSwitchOff; }
    void SetAllowSwitchOff(bool value) { allowSwitchOff = value; }
    const std::vector<Ref<Toggle>>& Toggles() const { return toggles; }
    /// The one that is on, or none.
    Toggle* Selected() const;

private:
    friend class Toggle;
    void Add(Toggle* toggle);
    void Remove(Toggle* toggle);
    void SwitchOffOthers(Toggle* on, bool notifies);

    bool allowSwitchOff = false;
    std::vector<Ref<Toggle>> toggles;
};

/// On or off. `onNode` is what shows when it is on, `offNode` when it is off; both may be missing.
class Toggle : public Selectable, public IPointerClick
{
    COMPONENT(Toggle, Selectable, isOn, onNode, offNode, group)

public:
    Event<bool> onValueChanged;

    bool IsOn() const { return isOn; }
    void SetIsOn(bool value) { Set(value, true); }
    /// Calls no listener.
    void SetIsOnWithoutNotify(bool value) { Set(value, false); }

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    /// Shows whether it is on.
    virtual void ShowValue();

private:
    friend class ToggleGroup;
    void Set(bool value, bool notifies);

    bool isOn = false;
    Optional<Node> onNode;
    Optional<Node> offNode;
    Optional<ToggleGroup> group;
};

} // namespace engine
