#pragma once

#include "client/ui/PopUp.h"

namespace k7n {

/// A screen's window that gives its place to other screens, and takes it again when they have gone.
class YieldingWindow : public PopUpBase
{
    COMPONENT_BASE(YieldingWindow)

public:
    /// The player has come back.
    void Refresh() override { ComeBack(); }

protected:
    /// In the screen's arguments: so it is still away when both screens are loaded anew.
    virtual bool& IsHiding() = 0;
    /// At the screen's start.
    Task<> OpenUnlessHiding();
    /// Opens what comes in its place, and hides it then. Only the first request counts until it is back.
    Task<> StepAside(Delegate<void()> open);
    /// False when it was there.
    bool ComeBack();

private:
    int requests = 0; ///< To step aside.
};

} // namespace k7n
