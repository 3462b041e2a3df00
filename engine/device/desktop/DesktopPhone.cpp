/*
 * Builds the phone from the desktop's services, one factory call each, and passes the settings on
 * to those factories that take them. The caller gets the finished phone, with no service left to
 * add here.
 */
#include "engine/device/desktop/DesktopPhone.h"

namespace engine {

Own<Phone> MakeDesktopPhone(const DesktopPhoneSettings& settings)
{
    auto phone = New<Phone>();
    phone->system = desktop::MakeSystem(settings);
    phone->shareSheet = desktop::MakeShareSheet(settings);
    phone->secrets = desktop::MakeSecretStore(settings);
    phone->signIn = desktop::MakeSignIn(settings);
    phone->analytics = desktop::MakeAnalytics();
    phone->notifications = desktop::MakeNotifications();
    phone->push = desktop::MakePush();
    phone->purchases = desktop::MakePurchaseStore(settings);
    phone->music = desktop::MakeMusicPlayer();
    phone->diagnostics = desktop::MakeDiagnostics(settings);
    return phone;
}

} // namespace engine
