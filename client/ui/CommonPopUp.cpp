/*
 * Opens the pop-up with a sound and gives the close button and the curtain the same way out,
 * whichever of them exist.
 */
#include "client/ui/CommonPopUp.h"

#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/Window.h"

namespace k7n::Common {

COMPONENT_FIELDS(CommonPopUp, PopUpBase, closeButton)

Task<> CommonPopUp::Open(Action close, CommonSE openSe)
{
    PlaySE(openSe);
    for (MainButton* button : {closeButton.Get(), curtain.Get()}) {
        if (button)
            button->OnClick.Set({this, [this, close] { Close(close).Forget(); }});
    }
    return OpenWindow();
}

Task<> CommonPopUp::Close(Action close)
{
    // Once it is leaving, `close` isn't called again.
    if (!IsLeaving())
        close();
    co_await Leave();
}

} // namespace k7n::Common
