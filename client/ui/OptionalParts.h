#pragma once

#include "engine/scene/Node.h"

namespace k7n {

// For parts that scene files may leave out: what isn't there stays as it is.

inline void ShowPart(engine::Node* part, bool isShown)
{
    if (part)
        part->SetActive(isShown);
}
inline void ShowPart(const engine::Component* part, bool isShown)
{
    if (part)
        part->GetNode().SetActive(isShown);
}

} // namespace k7n
