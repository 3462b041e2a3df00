#pragma once

#include "client/frame/Mvp.h"

#include <functional>

namespace k7n {

/// Makes the button beside it lead back to the screen before, or do what it is told.
class HistoryBackButton : public engine::Component
{
    COMPONENT(HistoryBackButton)

public:
    void InitClick(Delegate<void()> onClickAction) { OnClickAction = std::move(onClickAction); }

protected:
    void Start() override;

private:
    void Transition();
    Delegate<void()> OnClickAction;
};

} // namespace k7n
