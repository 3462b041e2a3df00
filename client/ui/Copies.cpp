/*
 * Copies the first child under this object until there are `count` children; without a child it
 * makes none.
 */
#include "client/ui/Copies.h"

#include "engine/scene/Templates.h"

#include <iterator>

namespace k7n {

REGISTER_COMPONENT(Copies, Component, count)

void Copies::Awake()
{
    const auto& children = GetNode().Children();
    while (!children.empty() && std::ssize(children) < count)
        engine::Instantiate(*children.front(), &GetNode());
}

} // namespace k7n
