/*
 * Stores the two answers of a question, binds the buttons that lead to them, and opens the pop-up
 * without waiting for it.
 */
#include "client/ui/QuestionPopUp.h"

#include "client/ui/MainButton.h"

namespace k7n {

COMPONENT_FIELDS(QuestionPopUp, PopUpBase, okBtn, cancelBtn)

void QuestionPopUp::Open(Action okCallBack, Action cancelCallBack)
{
    SetAnswers(std::move(okCallBack), std::move(cancelCallBack));
    OpenWindow().Forget();
}

void QuestionPopUp::SetAnswers(Action okCallBack, Action cancelCallBack)
{
    OkCallBack = std::move(okCallBack);
    CancelCallBack = std::move(cancelCallBack);
    okBtn->OnClick.Set(Bind(this, &QuestionPopUp::OkBtn_OnClick));
    // With a single button there is nothing more to bind; a tap on the curtain then counts as OK.
    if (!cancelBtn)
        return;
    cancelBtn->OnClick.Set(Bind(this, &QuestionPopUp::Close));
}

} // namespace k7n
