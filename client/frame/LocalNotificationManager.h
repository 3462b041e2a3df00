#pragma once

#include "client/frame/AppParts.h"
#include "engine/device/Notifications.h"

#include <cstdint>
#include <map>
#include <string>

namespace k7n {

enum class LocalNotificationType : std::int32_t
{
    Stamina = 1,
    Work = 2,
    Birthday = 3
};

/// Messages that the phone shows at a time, whether the app runs or not, as far as the player wants them.
class ILocalNotificationManager : public engine::Object
{
public:
    virtual void Initialize() = 0;
    /// With the type's own text.
    virtual void SetLocalNotification(LocalNotificationType type, engine::DateTime fireTime,
                                      bool isRepeat) = 0;
    virtual void SetLocalNotification(std::string title, std::string text, LocalNotificationType type,
                                      engine::DateTime fireTime, bool isRepeat) = 0;
    /// For the moment at which the player's stamina will be full.
    virtual void SetFullStaminaRecoveryLocalNotification() = 0;
    virtual void CancelSpecificNotification(LocalNotificationType type) = 0;
    virtual void CancelScheduledNotifications() = 0;
    virtual void CancelDisplayedNotifications() = 0;
};

class LocalNotificationManager : public ILocalNotificationManager
{
public:
    void Initialize() override;
    void SetLocalNotification(LocalNotificationType type, engine::DateTime fireTime, bool isRepeat) override;
    void SetLocalNotification(std::string title, std::string text, LocalNotificationType type,
                              engine::DateTime fireTime, bool isRepeat) override;
    void SetFullStaminaRecoveryLocalNotification() override;
    void CancelSpecificNotification(LocalNotificationType type) override;
    void CancelScheduledNotifications() override;
    void CancelDisplayedNotifications() override;

private:
    /// Whether the player wants it at that time.
    bool IsWanted(LocalNotificationType type, engine::DateTime fireTime) const;

    Inject<IFramePlayer> player;
    Ref<engine::Notifications> localNotification; ///< None before `Initialize`.
    std::map<LocalNotificationType, int> identifierDic;
};

/// Messages that the makers send to the phone. The app listens, and logs that they came.
class PushNotification
{
public:
    static void Initialize();
};

} // namespace k7n
