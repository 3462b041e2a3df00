/*
 * Loads one long text into a scroll view and then opens the window. Open keeps the callback and
 * starts the load; the close button goes through CurtainCallBack, and BeforeLeaving closes the
 * window before it runs the callback.
 */
#include "client/ui/ImportantSubjectsPopUp.h"

#include "client/frame/TextUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "engine/draw/Canvas.h"

namespace k7n {

REGISTER_COMPONENT(ImportantSubjectsPopUp, PopUpBase, close, rootCanvasGroup, longTextScrollView)

void ImportantSubjectsPopUp::Initialize()
{
    PopUpBase::Initialize();
    if (rootCanvasGroup)
        rootCanvasGroup->SetAlpha(0); // The window's own: its opening fades it in.
    close->OnClick.Set(Bind(this, &ImportantSubjectsPopUp::CurtainCallBack));
}

void ImportantSubjectsPopUp::Open(Delegate<void()> closeCallBack)
{
    closeCurtainCallBack = std::move(closeCallBack);
    OpenWindowAndSetLongText().Forget();
}

Task<> ImportantSubjectsPopUp::OpenWindowAndSetLongText()
{
    constexpr int TextId = 90300000;
    // The text is awaited before the window opens, so that the player doesn't see it empty.
    co_await longTextScrollView->SetLongText(textUtil.Get(), TextId);
    OpenWindow().Forget();
}

/// What follows comes before the pop-up below is given back.
Task<> ImportantSubjectsPopUp::BeforeLeaving()
{
    if (!closeCurtainCallBack)
        co_return;
    co_await CloseWindow();
    closeCurtainCallBack();
}

} // namespace k7n
