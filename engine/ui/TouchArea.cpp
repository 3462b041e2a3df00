#include "engine/ui/TouchArea.h"

namespace engine {

REGISTER_COMPONENT(TouchArea)

} // namespace engine
