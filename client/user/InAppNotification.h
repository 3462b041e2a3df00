#pragma once

#include "client/frame/SingletonComponent.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"
#include "engine/ui/Pointer.h"

#include <string>
#include <vector>

namespace engine {
class BoxGraphic;
class CanvasGroup;
class Label;
} // namespace engine

namespace k7n {

namespace Notification {

enum class NotificationType : std::int32_t
{
    Default = 0,
    Mission = 1,
    Work = 2,
    News = 3
};

struct NotificationInfo
{
    NotificationType notificationType = NotificationType::Default;
    std::string text;
};

/// One banner: it slides in at the left, stays a while and slides out.
class NotificationPop final : public engine::Component, public engine::IDrag
{
    COMPONENT(NotificationPop)

public:
    using FadeOut = engine::Delegate<void(NotificationPop*)>;

    /// `index` counts the places above. The task ends once the banner begins to leave.
    engine::Task<> Open(NotificationInfo notificationInfo, FadeOut OnFadeOut, int index,
                        engine::Delegate<void()> OnForceClose, int intervalTime);
    /// Once; `OnFadeOut` is told when the banner is gone.
    void Close(FadeOut OnFadeOut);

protected:
    void OnBeginDrag(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent&) override {}
    void OnEndDrag(engine::PointerEvent& event) override;

private:
    void Init(int index);
    void Show(const NotificationInfo& info);
    /// While it is hidden, no time passes: whoever couldn't read it then can do so afterwards.
    engine::Task<> Stay(int milliseconds);

    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<engine::BoxGraphic> background;
    engine::Ref<engine::Label> typeText;
    engine::Ref<engine::Label> text;
    std::vector<engine::Ref<engine::Node>> marks; ///< Who brings the news, for each type.

    engine::Delegate<void()> onForceClose;
    engine::Vec2 startPos;
    double startTime = 0;
    bool isClosing = false;
};

} // namespace Notification

/// Where this is seen, the moment belongs to the player: banners are hidden until it is gone, and later ones
/// wait.
class QuietMoment final : public engine::Component
{
    COMPONENT(QuietMoment, engine::Component)

public:
    static bool IsNow() { return moments > 0; }

protected:
    void OnEnable() override { ++moments; }
    void OnDisable() override { --moments; }

private:
    static inline int moments = 0;
};

/// The place over all screens where the banners appear, below one another.
class InAppNotification final : public SingletonComponent<InAppNotification>
{
    COMPONENT(InAppNotification)

public:
    /// Ends when the next banner may come: soon, or once all have left if no more find room.
    engine::Task<> ShowInAppNotification(Notification::NotificationInfo notificationInfo);
    /// Sends all banners away, unless one is just coming in.
    void ForceClose();
    void DestroyAllPop();

    int most = 3;        ///< At the same time.
    bool hasRoom = true; ///< Otherwise they are hidden until they can be seen again.

private:
    struct Shown
    {
        engine::Ref<Notification::NotificationPop> pop;
        int place;
    };

    /// The highest place that no banner has.
    int FreePlace() const;
    void SetList(Notification::NotificationPop* pop);

    engine::Ref<Notification::NotificationPop> notificationPop;
    std::vector<Shown> list;
    bool canForceClose = false;
};

} // namespace k7n
