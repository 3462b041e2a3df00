#pragma once

#include "engine/scene/Node.h"

namespace k7n {

/// Fills its object with so many copies of the one child that the file gives it.
class Copies : public engine::Component
{
    COMPONENT(Copies)

protected:
    void Awake() override;

private:
    int count = 0;
};

} // namespace k7n
