/*
 * Sends a click on the MainButton beside it to the action from InitClick, or to
 * HistoryManager::Leave if none is set by then.
 */
#include "client/ui/HistoryBackButton.h"

#include "client/frame/HistoryManager.h"
#include "client/ui/MainButton.h"

namespace k7n {

REGISTER_COMPONENT(HistoryBackButton, engine::Component)

void HistoryBackButton::Start()
{
    Get<MainButton>()->OnClick.Set(Bind(this, &HistoryBackButton::Transition));
}

void HistoryBackButton::Transition()
{
    if (OnClickAction)
        OnClickAction();
    else
        HistoryManager::Leave(*this).Forget();
}

} // namespace k7n
