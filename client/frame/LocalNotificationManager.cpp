/*
 * Schedules and cancels the phone's own notifications, and listens for push messages. Both ways of
 * setting a notification end in the longer SetLocalNotification, which asks IsWanted and then
 * keeps the id under the type, where CancelSpecificNotification looks it up. Initialize has to
 * come first: until then, setting and canceling do nothing. The push part is separate and shares
 * no state with the rest.
 */
#include "client/frame/LocalNotificationManager.h"

#include "engine/core/Log.h"
#include "engine/device/Phone.h"
#include "schema/messages/Settings.h"

namespace k7n {

using engine::DateTime;
using engine::Phone;
using engine::TimeSpan;

namespace {

constexpr std::string_view Channel = "k7n";

struct Kind
{
    std::string_view name;
    std::string_view text;
};

Kind KindOf(LocalNotificationType type)
{
    switch (type) {
    case LocalNotificationType::Stamina:
        return {"Stamina", "Staminaが全回復しました！"};
    case LocalNotificationType::Work:
        return {"Work", "ワークが完了しました！"};
    case LocalNotificationType::Birthday:
        return {"Birthday", "誕生日おめでとう！"};
    }
    return {};
}

bool IsAtNight(DateTime time)
{
    // Midnight itself counts as night, and so does 06:59:59, but 07:00 doesn't.
    return time.TimeOfDay() <= TimeSpan::FromSeconds(7 * 3600 - 1);
}

} // namespace

void LocalNotificationManager::Initialize()
{
    if (localNotification)
        return;
    localNotification = Phone::Get().notifications;
    localNotification->RegisterChannel(Channel, "K7N", "K7Nの通知");
}

bool LocalNotificationManager::IsWanted(LocalNotificationType type, DateTime fireTime) const
{
    const SettingSystemInfo* settings = player->GetSettingSystemInfo();
    // This holds for each type, also for messages with a text of the caller's.
    if (settings && settings->IsNoMidnightNotification && IsAtNight(fireTime))
        return false;
    // Without settings, stamina messages are dropped while the other types still pass.
    return type != LocalNotificationType::Stamina || (settings && settings->IsStaminaRecoverNotification);
}

void LocalNotificationManager::SetLocalNotification(LocalNotificationType type, DateTime fireTime,
                                                    bool isRepeat)
{
    SetLocalNotification({}, std::string(KindOf(type).text), type, fireTime, isRepeat);
}

void LocalNotificationManager::SetLocalNotification(std::string title, std::string text,
                                                    LocalNotificationType type, DateTime fireTime,
                                                    bool isRepeat)
{
    if (!localNotification || !IsWanted(type, fireTime))
        return;
    const int id = localNotification->Schedule(
        {.title = std::move(title), .text = std::move(text), .time = fireTime, .isDaily = isRepeat});
    engine::LogInfo("Notification Identifier : " + std::to_string(id));
    // One id is kept per type. Scheduling a type again replaces the id, and the earlier message
    // can then no longer be canceled by type, so cancel it first.
    identifierDic[type] = id;
}

void LocalNotificationManager::SetFullStaminaRecoveryLocalNotification()
{
    // This comes before the check below: with stamina already full nothing new is scheduled, and
    // the old message would still appear.
    CancelSpecificNotification(LocalNotificationType::Stamina);
    // With 5 hours left at 20:00 the message is set for 01:00, which IsWanted refuses if the
    // player wants no messages at night.
    if (const TimeSpan left = player->FullStaminaRecoveryTime(); left.ticks != 0)
        SetLocalNotification(LocalNotificationType::Stamina, {DateTime::LocalNow().ticks + left.ticks},
                             false);
}

void LocalNotificationManager::CancelSpecificNotification(LocalNotificationType type)
{
    if (!localNotification)
        return;
    const auto known = identifierDic.find(type);
    // The ids live in memory, so a message scheduled before the app was restarted isn't found
    // here. CancelScheduledNotifications needs no id.
    if (known == identifierDic.end()) {
        engine::LogInfo("No such Notification Type: " + std::string(KindOf(type).name));
        return;
    }
    engine::LogInfo("Cancel ScheduledNotification. Id: " + std::to_string(known->second));
    localNotification->Cancel(known->second);
}

void LocalNotificationManager::CancelScheduledNotifications()
{
    if (localNotification)
        localNotification->CancelScheduled();
}

void LocalNotificationManager::CancelDisplayedNotifications()
{
    if (localNotification)
        localNotification->CancelDisplayed();
}

namespace {

// Taking `push` by value keeps a reference in the coroutine while it waits for Start.
Task<> ListenForPushMessages(Own<engine::PushMessaging> push)
{
    if (co_await push->Start() != engine::PushMessaging::Status::Available) {
        engine::LogWarning("push messages are not available here");
        co_return;
    }
    // The log tells that a token came, but not the token itself.
    push->tokenReceived.Add([](std::string_view) { engine::LogInfo("Received a registration token"); });
    push->messageReceived.Add([](std::string_view sender) {
        engine::LogInfo("Received a new message from: " + std::string(sender));
    });
}

} // namespace

void PushNotification::Initialize()
{
    // Nobody waits for the result, so Initialize may return before the handlers are in place.
    ListenForPushMessages(Phone::Get().push).Forget();
}

} // namespace k7n
