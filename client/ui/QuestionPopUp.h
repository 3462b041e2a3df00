#pragma once

#include "client/ui/PopUp.h"

#include <functional>

namespace k7n {

/// A pop-up that wants an answer. The first tap counts: the pop-up goes, and only when it is gone comes what
/// follows from the answer. A tap beside it declines, or acknowledges where there is only one button;
/// templates that want a real answer switch that off with `curtainOption="None"`.
class QuestionPopUp : public PopUpBase
{
    COMPONENT_BASE(QuestionPopUp)

public:
    using Action = Delegate<void()>;

    void Open(Action okCallBack, Action cancelCallBack = {});
    void OkBtn_OnClick() { Leave(OkCallBack).Forget(); }
    void Close() { Leave(CancelCallBack).Forget(); }
    void CurtainCallBack() override { cancelBtn ? Close() : OkBtn_OnClick(); }

protected:
    void SetAnswers(Action okCallBack, Action cancelCallBack);

    Ref<MainButton> okBtn;
    engine::Optional<MainButton> cancelBtn;
    Action OkCallBack;
    Action CancelCallBack;
};

} // namespace k7n
