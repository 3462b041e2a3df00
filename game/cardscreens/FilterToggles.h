#pragma once

#include "client/frame/SortFilterData.h"
#include "client/ui/icons/CardContent.h"

#include <span>
#include <vector>

namespace k7n {
class SimpleToggle;
} // namespace k7n

/// Binds the toggles of the sort and filter screen to its settings, and shows what these say.
namespace k7n::CardScreens {

/// One choice of a filter. Switched off, it leaves out the cards that its code means.
struct FilterToggle
{
    Ref<SimpleToggle> toggle;
    std::int32_t code = 0;
};

void InitFilter(SimpleToggle* allToggle, std::vector<FilterToggle> options, Card::FilterType type,
                Own<SortFilterData> settings);
void SetFilterToggle(SimpleToggle* allToggle, std::span<const FilterToggle> options,
                     std::span<const std::int32_t> filterList);

/// Of each event that runs.
using EventToggles = std::vector<Ref<CardEventFilterContent>>;
void InitEventsFilter(SimpleToggle* allToggle, EventToggles toggles, Own<SortFilterData> settings);
void SetEventsFilterToggle(SimpleToggle* allToggle, const EventToggles& toggles,
                           std::span<const EventId> filterEventIdList);

} // namespace k7n::CardScreens
