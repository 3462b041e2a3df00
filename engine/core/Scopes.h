#pragma once

namespace engine {

class Container;

/// The containers whose memory is there. An object may outlive the one in whose scope it was made.
void AddScope(const Container* container);
void RemoveScope(const Container* container);
bool IsScope(const Container* container);

} // namespace engine
