/*
 * Writes a count on a badge and fits its base to the text; Show also hides the badge at zero or
 * below.
 */
#include "client/ui/NotificationBadge.h"

#include "engine/text/Label.h"

namespace k7n {

REGISTER_COMPONENT(NotificationBadge, Component, baseRect, notificationText, defaultBaseSize, longBaseSize)

void NotificationBadge::SetCount(int count)
{
    // 99 is still written out; 100 becomes "99+".
    const bool isLong = count >= 100;
    notificationText->SetText(isLong ? "99+" : std::to_string(count));
    baseRect->SetSize(isLong ? longBaseSize : defaultBaseSize);
}

void NotificationBadge::Show(int count)
{
    GetNode().SetActive(count > 0);
    SetCount(count);
}

} // namespace k7n
