#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The app's services, for its whole run: every screen's scope is a child of this one. Each is made when it
/// is first asked for. The app's frame starts with the first scene, before that scene's own objects do.
class RootLifetimeScope
{
public:
    RootLifetimeScope();
    ~RootLifetimeScope();
    RootLifetimeScope(const RootLifetimeScope&) = delete;
    RootLifetimeScope& operator=(const RootLifetimeScope&) = delete;

    engine::Container& GetContainer() { return *container; }

private:
    void Start();

    engine::Own<engine::Container> container;
    int firstSceneLoaded = 0; ///< The listener.
};

} // namespace k7n
