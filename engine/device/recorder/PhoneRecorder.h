#pragma once

#include "engine/device/Phone.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

/// A phone for tests: it lists what it was asked, and answers what the test has told it.
class PhoneRecorder final : public Phone
{
public:
    PhoneRecorder();

    /// What was asked since the last call, as "Vibrate(30)" or "Share(text, https://..., picture.png)".
    /// Asking for a state, such as the battery's, is not listed.
    std::vector<std::string> Take() { return std::exchange(asked, {}); }
    void Note(std::string call) { asked.push_back(std::move(call)); }

    // Answers.
    std::string clipboard;
    bool canVibrate = true;
    float batteryLevel = 1;
    BatteryState battery = BatteryState::Discharging;
    NetworkKind network = NetworkKind::LocalArea;
    std::optional<DateTime> localTime; ///< Without one, this computer's.
    std::optional<std::int64_t> freeSpace = std::int64_t{64} << 30;
    ScreenInsets insets;
    std::string systemText = "TestOS 1.0";
    std::string deviceModel = "Test Phone";
    std::string appVersion = "1.0.0";

    /// What the player gets from an outside sign-in; none: gave up.
    std::optional<std::string> credential = "test-credential";
    PushMessaging::Status pushStatus = PushMessaging::Status::Available;

    /// What becomes of the next purchases.
    enum class Payment
    {
        Paid,
        Deferred,
        Failed
    };
    Payment payment = Payment::Paid;
    PurchaseFailure paymentFailure = PurchaseFailure::UserCancelled;
    PurchaseDelay paymentDelay = PurchaseDelay::Payment;
    bool isStoreReachable = true;
    /// Paid and not confirmed: delivered when the store is initialised.
    std::vector<StoreProduct> unconfirmed;
    std::optional<std::string> accountReceipt = "{}";

    std::vector<Diagnostics::CrashReport> crashReports;
    std::array<float, 3> attitude{};

    /// How long a music file is, by its address; others last three minutes.
    std::map<std::string, std::int64_t> musicLengths;

private:
    std::vector<std::string> asked;
};

} // namespace engine
