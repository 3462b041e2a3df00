#pragma once

#include "engine/core/Object.h"
#include "engine/device/Diagnostics.h"
#include "engine/device/MusicPlayer.h"
#include "engine/device/Notifications.h"
#include "engine/device/PurchaseStore.h"
#include "engine/device/Services.h"
#include "engine/device/System.h"

#include <filesystem>

namespace engine {

/// What a phone gives beside screen, touch and sound, each behind an interface of its own. On a desktop it is
/// the desktop's own form of it, or a simulation that a person can try; tests have a `PhoneRecorder`.
class Phone : public Object
{
public:
    Phone();
    ~Phone() override;
    static Phone& Get();

    /// Called by the app in every frame, and from time to time while it is in the background.
    void Tick();

    Own<SystemServices> system;
    Own<ShareSheet> shareSheet;
    Own<SecretStore> secrets;
    Own<SignInServices> signIn;
    Own<Analytics> analytics;
    Own<Notifications> notifications;
    Own<PushMessaging> push;
    Own<PurchaseStore> purchases;
    Own<MusicPlayer> music;
    Own<Diagnostics> diagnostics;
};

/// The desktop's phone.
struct DesktopPhoneSettings
{
    std::filesystem::path data; ///< Where it keeps what it has to remember.
    std::string appVersion;
    bool isHeadless = false; ///< Then it asks the person nothing and takes the first answer.
};
Own<Phone> MakeDesktopPhone(const DesktopPhoneSettings& settings);

} // namespace engine
