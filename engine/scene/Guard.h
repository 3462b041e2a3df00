#pragma once

#include "engine/core/Log.h"
#include "engine/scene/Node.h"

#include <string>

namespace engine {

/// Calls a component's own code, in which it may end. What fails there is logged and stops nobody else; gives
/// whether all went well.
template <class F>
bool Guard(Component& component, F&& call)
{
    const KeepAlive keep(&component);
    try {
        call();
        return true;
    } catch (const std::exception& e) {
        if (!component.IsDestroyed())
            LogError(std::string(component.TypeName()) + " of " + component.GetNode().Name() + ": " +
                     e.what());
        else if (!dynamic_cast<const OperationCanceled*>(&e))
            LogError(std::string(component.TypeName()) + ": " + e.what());
        return false;
    }
}

} // namespace engine
