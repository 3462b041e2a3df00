#pragma once

namespace engine {

/// Lets answers come up to so much later. A stepped loop stands still while a request is under way: only so
/// do tests see what happens meanwhile.
void SetHttpLatency(double seconds);

} // namespace engine
