#pragma once

namespace engine {
class Container;
}

namespace k7n {

/// The services of the interface: blocked touches, and the lights under the finger.
void RegisterUi(engine::Container& builder);

} // namespace k7n
