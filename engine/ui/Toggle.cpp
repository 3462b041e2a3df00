/*
 * Switches a toggle on or off and keeps the others of its group in step. A toggle joins its group
 * while enabled and leaves it when disabled, so the group only weighs enabled ones. Set changes
 * the toggle first, then lets the group switch off the rest, and tells its own listeners last.
 */
#include "engine/ui/Toggle.h"

namespace engine {

REGISTER_COMPONENT(Toggle)
REGISTER_COMPONENT(ToggleGroup)

void Toggle::OnEnable()
{
    Selectable::OnEnable();
    if (!group)
        group = GetInParent<ToggleGroup>();
    if (group)
        group->Add(this);
    ShowValue();
}

void Toggle::OnDisable()
{
    if (group)
        group->Remove(this);
    Selectable::OnDisable();
}

void Toggle::OnPointerClick(PointerEvent&)
{
    if (IsInteractable())
        SetIsOn(!isOn);
}

void Toggle::Set(bool value, bool notifies)
{
    if (value == isOn)
        return;
    // Unless the group allows none, its selected toggle can't be switched off, only replaced by
    // another.
    const bool isLast = group && !group->AllowsSwitchOff() && group->Selected() == this;
    if (!value && isLast)
        return;
    isOn = value;
    ShowValue();
    // Listeners of the others run inside SwitchOffOthers and may destroy this toggle, so it is
    // tested again before its own event.
    const Ref<Toggle> self = this;
    if (group && isOn)
        group->SwitchOffOthers(this, notifies);
    if (notifies && self)
        onValueChanged(isOn);
}

void Toggle::ShowValue()
{
    if (onNode)
        onNode->SetActive(isOn);
    if (offNode)
        offNode->SetActive(!isOn);
}

Toggle* ToggleGroup::Selected() const
{
    for (const auto& toggle : toggles) {
        if (toggle && toggle->IsOn())
            return toggle;
    }
    return nullptr;
}

void ToggleGroup::Add(Toggle* toggle)
{
    // Keeps a toggle from being listed twice.
    Remove(toggle);
    // A newcomer that is on wins over the one that was, and no listener is told.
    if (toggle->IsOn())
        SwitchOffOthers(toggle, false);
    toggles.emplace_back(toggle);
}

void ToggleGroup::Remove(Toggle* toggle)
{
    std::erase_if(toggles, [toggle](const auto& entry) { return !entry || entry.Get() == toggle; });
}

void ToggleGroup::SwitchOffOthers(Toggle* on, bool notifies)
{
    // A copy, since a listener may enable or disable toggles and so change the list during the
    // loop.
    const auto all = toggles;
    for (const auto& toggle : all) {
        if (!toggle || toggle.Get() == on || !toggle->isOn)
            continue;
        // Written directly: Set could refuse, as this one may still count as the selected toggle.
        toggle->isOn = false;
        toggle->ShowValue();
        if (notifies)
            toggle->onValueChanged(false);
    }
}

} // namespace engine
