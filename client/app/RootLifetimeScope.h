#pragma once

#include "engine/core/Container.h"

namespace k7n {

/// The app's services, for its whole run: every screen's scope is a child of this one.
class RootLifetimeScope
{
public:
    /// Registers all of them; each is made when it is first asked for.
    RootLifetimeScope();
    ~RootLifetimeScope();

    /// Starts the app's frame. The first scene has to be there already.
    void Start();

    engine::Container& GetContainer() { return *container; }

private:
    engine::Own<engine::Container> container;
};

} // namespace k7n
