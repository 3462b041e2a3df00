/*
 * Ties the toggles of a filter to the stored settings in both directions: a tap writes to the
 * settings, and the Set functions show a stored list on the toggles. The two kinds of filter store
 * opposite things. Card filters list the codes that are left out, so an empty list means
 * everything is on, while the event filter lists the events that are let in. The toggle for all is
 * kept in step with the single ones.
 */
#include "game/cardscreens/FilterToggles.h"

#include "client/frame/services/EventUtil.h"
#include "client/ui/SimpleToggle.h"

#include <algorithm>

namespace k7n::CardScreens {

namespace {

/// What a toggle says belongs into a list, or doesn't. The list stays sorted.
template <class T>
void Include(std::vector<T>& list, T value, bool isIncluded)
{
    // Erasing first keeps a value that is already in the list from being added twice.
    std::erase(list, value);
    if (isIncluded)
        list.insert(std::ranges::lower_bound(list, value), value);
}

} // namespace

void InitFilter(SimpleToggle* allToggle, std::vector<FilterToggle> options, Card::FilterType type,
                Own<SortFilterData> settings)
{
    const auto place = static_cast<std::size_t>(type);
    allToggle->Onclick = Bind(allToggle, [allToggle, options, settings, place](bool isOn) {
        auto& leftOut = settings->filterList[place].filterList;
        // Emptied first, so codes that none of these options stands for go too. Options 1, 2 and 3
        // switched off together leave {1, 2, 3}; switched on, they leave nothing.
        leftOut.clear();
        for (const FilterToggle& option : options)
            Include(leftOut, option.code, !isOn);
        SetFilterToggle(allToggle, options, leftOut);
    });
    for (const FilterToggle& option : options) {
        // The code is copied, because option refers to an element of a parameter that is gone by
        // the time of a tap.
        option.toggle->Onclick = Bind(allToggle, [allToggle, code = option.code, settings, place](bool isOn) {
            auto& leftOut = settings->filterList[place].filterList;
            Include(leftOut, code, !isOn);
            allToggle->SetIsOn(leftOut.empty());
        });
    }
}

void SetFilterToggle(SimpleToggle* allToggle, std::span<const FilterToggle> options,
                     std::span<const std::int32_t> filterList)
{
    allToggle->SetIsOn(filterList.empty());
    for (const FilterToggle& option : options)
        option.toggle->SetIsOn(std::ranges::find(filterList, option.code) == filterList.end());
}

namespace {

EventId EventOf(const CardEventFilterContent& toggle)
{
    return toggle.EventData()->EventId;
}

void SetAll(const EventToggles& toggles, bool value)
{
    for (const auto& toggle : toggles)
        toggle->FilterToggle()->SetIsOn(value);
}

bool AreAllOn(const EventToggles& toggles)
{
    return std::ranges::all_of(toggles, [](const auto& toggle) { return toggle->FilterToggle()->IsOn(); });
}

} // namespace

void InitEventsFilter(SimpleToggle* allToggle, EventToggles toggles, Own<SortFilterData> settings)
{
    std::vector<EventId> running;
    for (const auto& toggle : toggles)
        running.push_back(EventOf(*toggle));
    // Drops stored events that have no toggle here, since nothing on the screen could switch them
    // off.
    std::erase_if(settings->EventsFilter.filterEventIdList,
                  [&](EventId event) { return std::ranges::find(running, event) == running.end(); });
    // There is nothing to choose.
    if (running.size() < 2) {
        // One event or none leaves no choice, so it is let in and the toggles are hidden. They get
        // no Onclick, hence the early return.
        settings->EventsFilter = {true, running};
        SetAll(toggles, true);
        for (const auto& toggle : toggles)
            toggle->GetNode().SetActive(false);
        allToggle->GetNode().SetActive(false);
        return;
    }
    allToggle->Onclick = Bind(allToggle, [toggles, running, settings](bool isOn) {
        settings->EventsFilter = {isOn, isOn ? running : std::vector<EventId>{}};
        SetAll(toggles, isOn);
    });
    for (const auto& toggle : toggles) {
        toggle->FilterToggle()->Onclick =
            Bind(allToggle, [allToggle, toggles, event = EventOf(*toggle), settings](bool isOn) {
                Include(settings->EventsFilter.filterEventIdList, event, isOn);
                // Reads the toggles and not the list, so the tapped toggle must already hold its
                // new state.
                settings->EventsFilter.isAllFilter = AreAllOn(toggles);
                allToggle->SetIsOn(settings->EventsFilter.isAllFilter);
            });
    }
}

void SetEventsFilterToggle(SimpleToggle* allToggle, const EventToggles& toggles,
                           std::span<const EventId> filterEventIdList)
{
    // AreAllOn is true for no toggles, so without this the toggle for all would be switched on
    // here.
    if (toggles.empty())
        return;
    for (const auto& toggle : toggles)
        toggle->FilterToggle()->SetIsOn(std::ranges::find(filterEventIdList, EventOf(*toggle)) !=
                                        filterEventIdList.end());
    allToggle->SetIsOn(AreAllOn(toggles));
}

} // namespace k7n::CardScreens
