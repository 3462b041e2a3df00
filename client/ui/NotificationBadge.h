#pragma once

#include "client/frame/Mvp.h"

namespace engine {
class Label;
}

namespace k7n {

/// How many new things wait behind a button: `<badge name="Badge"/>`. It sits on the button's corner.
class NotificationBadge : public engine::Component
{
    COMPONENT(NotificationBadge)

public:
    /// More than 99 are "99+". Nothing new hides nothing: that is up to the caller, or `Show`.
    void SetCount(int count);
    /// There only while something waits.
    void Show(int count);

private:
    Ref<engine::Node> baseRect;
    Ref<engine::Label> notificationText;
    engine::Vec2 defaultBaseSize{36, 36};
    engine::Vec2 longBaseSize{50, 36};
};

} // namespace k7n
