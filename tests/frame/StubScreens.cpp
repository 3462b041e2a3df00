/*
 * Registers the stub view and scope as engine components.
 */
#include "tests/frame/StubScreens.h"

namespace k7n {

REGISTER_COMPONENT(StubView, View)
REGISTER_COMPONENT(StubScope, MVPLifetimeScope)

} // namespace k7n
