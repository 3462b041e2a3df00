#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// Adds a feature's services to the app. Each folder of `game/` has one, beside its services:
///
///     const Feature Title([](Container& container) { container.Register<TutorialUtil, ITutorialUtil>(...);
///     });
///
/// They come after those that all features share, and take the places of these.
class Feature
{
public:
    using Registration = void (*)(engine::Container&);
    explicit Feature(Registration registration);
    static void RegisterAll(engine::Container& container);
};

} // namespace k7n
