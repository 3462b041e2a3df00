#pragma once

#include "client/frame/Sounds.h"
#include "client/ui/PopUp.h"

namespace k7n::Common {

/// The base of simple pop-ups: a button closes them, and so does a tap beside them.
class CommonPopUp : public PopUpBase
{
    COMPONENT_BASE(CommonPopUp)

public:
    using Action = Delegate<void()>;
    Task<> Open(Action close = {}, CommonSE openSe = CommonSE::None);
    Task<> Close(Action close);

protected:
    Ref<MainButton> closeButton;
};

} // namespace k7n::Common
