/*
 * Declares the factories from which `MakeDesktopPhone` puts the phone together. Each returns its
 * service as the general type and hands over ownership, so callers needn't know the class that
 * does the work on the desktop.
 */
#pragma once

#include "engine/device/Phone.h"

/// One function for each of the desktop's services.
namespace engine::desktop {

Own<SystemServices> MakeSystem(const DesktopPhoneSettings& settings);
Own<ShareSheet> MakeShareSheet(const DesktopPhoneSettings& settings);
Own<SecretStore> MakeSecretStore(const DesktopPhoneSettings& settings);
Own<SignInServices> MakeSignIn(const DesktopPhoneSettings& settings);
Own<Analytics> MakeAnalytics();
Own<Notifications> MakeNotifications();
Own<PushMessaging> MakePush();
Own<PurchaseStore> MakePurchaseStore(const DesktopPhoneSettings& settings);
Own<MusicPlayer> MakeMusicPlayer();
Own<Diagnostics> MakeDiagnostics(const DesktopPhoneSettings& settings);

} // namespace engine::desktop
