#pragma once

#include "engine/models/PuppetAsset.h"
#include "tools/cast/Poses.h"

namespace cast {

/// What all of the cast can do: body motions, and the expressions, whose names begin with "exp_".
void AddMotions(engine::PuppetData& asset, const Manner& manner);

} // namespace cast
