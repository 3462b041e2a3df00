/*
 * Collects the functions handed to Feature objects and later runs them on a container, in the
 * order they came.
 */
#include "client/frame/Feature.h"

#include <vector>

namespace k7n {

static std::vector<Feature::Registration>& Registrations()
{
    // Built on first use, so a Feature constructed during static initialisation in another file
    // finds it ready.
    static std::vector<Feature::Registration> registrations;
    return registrations;
}

Feature::Feature(Registration registration)
{
    Registrations().push_back(registration);
}

void Feature::RegisterAll(engine::Container& container)
{
    for (const Registration registration : Registrations())
        registration(container);
}

} // namespace k7n
