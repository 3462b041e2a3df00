/*
 * Implements a phone's services so that a test can steer them: requests such as Share or Buy are
 * noted as lines, and answers come from the recorder's public fields. The services hold a
 * reference to the one PhoneRecorder, so a field changed by the test counts from the next question
 * on. Sign-in, push and purchases wait a frame after the note and only then read their answer.
 * Paid and deferred purchases stay in recorder.unconfirmed until Confirm names them. Music goes
 * through a PlaylistPlayer, above an output that merely watches the loop's clock.
 */
#include "engine/device/recorder/PhoneRecorder.h"

#include "engine/core/Loop.h"
#include "engine/device/PlaylistPlayer.h"

#include <algorithm>
#include <sstream>

namespace engine {

namespace {

/// Writes a call as a line: Call("Share", "a text", 3) gives "Share(a text, 3)".
template <class... A>
std::string Call(std::string_view name, const A&... arguments)
{
    std::ostringstream line;
    line << name << '(';
    // Empty for the first argument and a comma for the later ones, as std::exchange returns the
    // old value. An empty argument keeps its place between the commas, and a bool is written as 1
    // or 0.
    const char* separator = "";
    ((line << std::exchange(separator, ", ") << arguments), ...);
    line << ')';
    return line.str();
}

/// The part that all recording services share.
template <class Service>
class Recording : public Service
{
public:
    explicit Recording(PhoneRecorder& recorder) : recorder(recorder) {}

protected:
    PhoneRecorder& recorder;
};

class SystemRecorder final : public Recording<SystemServices>
{
public:
    using Recording::Recording;

    void CopyText(std::string_view text) override
    {
        recorder.clipboard = text;
        recorder.Note(Call("CopyText", text));
    }
    std::string PasteText() override { return recorder.clipboard; }
    bool CanVibrate() const override { return recorder.canVibrate; }
    void Vibrate(int milliseconds) override { recorder.Note(Call("Vibrate", milliseconds)); }
    float BatteryLevel() const override { return recorder.batteryLevel; }
    BatteryState Battery() const override { return recorder.battery; }
    NetworkKind Network() const override { return recorder.network; }
    DateTime LocalTime() const override { return recorder.localTime.value_or(DateTime::LocalNow()); }
    std::optional<std::int64_t> FreeSpace() const override { return recorder.freeSpace; }
    void SetScreenSleep(bool isAllowed) override { recorder.Note(Call("SetScreenSleep", isAllowed)); }
    ScreenInsets Insets() const override { return recorder.insets; }
    std::string SystemText() const override { return recorder.systemText; }
    std::string DeviceModel() const override { return recorder.deviceModel; }
    std::string AppVersion() const override { return recorder.appVersion; }

protected:
    void OpenBrowser(const std::string& address) override { recorder.Note(Call("OpenUrl", address)); }
};

class ShareRecorder final : public Recording<ShareSheet>
{
public:
    using Recording::Recording;
    void Share(std::string_view text, std::string_view address, const std::filesystem::path& image) override
    {
        // Only the file name is noted, so the line doesn't depend on the folder in which the
        // picture lies.
        recorder.Note(Call("Share", text, address, image.filename().string()));
    }
};

class SecretRecorder final : public Recording<SecretStore>
{
public:
    using Recording::Recording;
    std::string Load(std::string_view key) const override
    {
        // The map's std::less<> allows a search by string_view without making a string. An unknown
        // key gives the same empty string as one that was saved empty.
        const auto found = secrets.find(key);
        return found == secrets.end() ? "" : found->second;
    }
    void Save(std::string_view key, std::string_view secret) override
    {
        secrets.insert_or_assign(std::string(key), std::string(secret));
        // The secret itself stays out of the list; Load gives it back.
        recorder.Note(Call("SaveSecret", key));
    }

private:
    std::map<std::string, std::string, std::less<>> secrets;
};

class SignInRecorder final : public Recording<SignInServices>
{
public:
    using Recording::Recording;
    bool IsSupported(SignInService service) const override { return service != SignInService::PhoneMaker; }
    Task<std::optional<std::string>> SignIn(SignInService service, std::vector<std::string> scopes) override
    {
        // The scopes follow the bracket, as in "SignIn(Messenger) a b". Whatever isn't Messenger
        // is written as GameServices, as IsSupported isn't asked here.
        std::string line = Call("SignIn", service == SignInService::Messenger ? "Messenger" : "GameServices");
        for (const std::string& scope : scopes)
            line += " " + scope;
        recorder.Note(std::move(line));
        co_await NextFrame();
        co_return recorder.credential;
    }
};

class AnalyticsRecorder final : public Recording<Analytics>
{
public:
    using Recording::Recording;
    void Report(std::string_view event, const Values& values) override
    {
        std::string line = Call("Report", event);
        for (const auto& [name, value] : values)
            line += " " + name + "=" + value;
        recorder.Note(std::move(line));
    }
};

class NotificationRecorder final : public Recording<Notifications>
{
public:
    using Recording::Recording;
    void RegisterChannel(std::string_view id, std::string_view name, std::string_view) override
    {
        recorder.Note(Call("RegisterChannel", id, name));
    }
    int Schedule(const Notification& notification) override
    {
        recorder.Note(Call("Schedule", notification.title, notification.text,
                           notification.time.Format("yyyy-MM-dd HH:mm:ss"), notification.isDaily));
        // Ids count up from 1 and are not part of the line. A later "Cancel(2)" therefore belongs
        // to the second "Schedule" line of this object.
        return nextId++;
    }
    void Cancel(int id) override { recorder.Note(Call("Cancel", id)); }
    void CancelScheduled() override { recorder.Note(Call("CancelScheduled")); }
    void CancelDisplayed() override { recorder.Note(Call("CancelDisplayed")); }

private:
    int nextId = 1;
};

class PushRecorder final : public Recording<PushMessaging>
{
public:
    using Recording::Recording;
    Task<Status> Start() override
    {
        recorder.Note(Call("StartPush"));
        co_await NextFrame();
        co_return recorder.pushStatus;
    }
};

class PurchaseRecorder final : public Recording<PurchaseStore>
{
public:
    using Recording::Recording;

    void Buy(std::string_view id, std::string_view payload) override
    {
        recorder.Note(Call("Buy", id, payload));
        // Sell goes on a frame later, when the views may have ended, so it gets strings of its
        // own. Its outcome reaches the caller through the listener, not through the task.
        Sell(std::string(id), std::string(payload)).Forget();
    }
    void Confirm(std::string_view transactionId) override
    {
        recorder.Note(Call("Confirm", transactionId));
        // An unknown id is noted all the same, but removes nothing.
        std::erase_if(recorder.unconfirmed, [&](const auto& p) { return p.transactionId == transactionId; });
    }
    Task<std::optional<std::string>> RefreshReceipt() override
    {
        recorder.Note(Call("RefreshReceipt"));
        co_await NextFrame();
        co_return recorder.accountReceipt;
    }

protected:
    Task<> Start() override;

private:
    Task<> Sell(std::string id, std::string payload);

    int sold = 0;
};

Task<> PurchaseRecorder::Start()
{
    recorder.Note(Call("InitializeStore", catalogue.size()));
    co_await NextFrame(DestroyToken());
    isInitialized = recorder.isStoreReachable;
    if (!isInitialized) {
        listener->OnInitializeFailed("the store does not answer");
        co_return;
    }
    for (StoreProduct& product : catalogue)
        product.isAvailable = true;
    listener->OnInitialized();
    // A copy, because the listener may call Confirm from within OnPurchased, which erases from
    // recorder.unconfirmed and would break a loop over it. It is taken after OnInitialized, so
    // whatever is confirmed in there isn't delivered again.
    const auto waiting = recorder.unconfirmed;
    for (const StoreProduct& product : waiting)
        listener->OnPurchased(product);
}

Task<> PurchaseRecorder::Sell(std::string id, std::string payload)
{
    co_await NextFrame(DestroyToken());
    // Until a start has succeeded no product is looked up, and each purchase fails as unavailable.
    // The listener then gets a product that has just its id.
    const StoreProduct* found = isInitialized ? Find(id) : nullptr;
    StoreProduct product = found ? *found : StoreProduct{.id = id};
    if (!found) {
        listener->OnPurchaseFailed(product, PurchaseFailure::ProductUnavailable, "no such product");
    } else if (recorder.payment == PhoneRecorder::Payment::Failed) {
        listener->OnPurchaseFailed(product, recorder.paymentFailure, "as the test wants it");
    } else {
        // Failed purchases don't take a number: paid, failed, paid gives transaction-1 and
        // transaction-2.
        product.transactionId = "transaction-" + std::to_string(++sold);
        product.payload = payload;
        product.receipt = MakeReceipt("test", product.transactionId, id, payload);
        // Listed before the listener hears of it: if it confirms within OnPurchased, Confirm has
        // to find the entry, which would otherwise stay and be delivered again. A deferred
        // purchase is listed too, so the next successful start reports it as purchased unless it
        // is confirmed before.
        recorder.unconfirmed.push_back(product);
        if (recorder.payment == PhoneRecorder::Payment::Paid)
            listener->OnPurchased(product);
        else
            listener->OnPurchaseDeferred(product, recorder.paymentDelay);
    }
}

/// Plays nothing, for as long as the music would last.
class ClockOutput final : public MusicOutput
{
public:
    explicit ClockOutput(PhoneRecorder& recorder) : recorder(recorder) {}

    Task<std::int64_t> Load(std::string address) override
    {
        recorder.Note(Call("LoadMusic", address));
        const auto found = recorder.musicLengths.find(address);
        // In milliseconds. A test can give a negative length to make the file count as missing:
        // loading it then throws after the frame.
        length = found == recorder.musicLengths.end() ? 180'000 : found->second;
        isPlaying = false;
        place = 0;
        co_await NextFrame();
        if (length < 0)
            throw std::runtime_error("no such file: " + address);
        co_return length;
    }
    void SetPlaying(bool value) override
    {
        // Keeps the place reached before the state changes. Music started at second 10 and paused
        // at 12.5 has the position 2500, which becomes the new place; with isPlaying already false
        // it would fall back to 0. On resuming, the clock starts from now, so the pause isn't
        // counted.
        SeekTo(Position());
        isPlaying = value;
    }
    void SeekTo(std::int64_t milliseconds) override
    {
        place = milliseconds;
        since = Loop::Get().UnscaledTime();
    }
    std::int64_t Position() const override
    {
        // The clock counts only while playing. The sum stops at the length, which HasEnded
        // compares with; before the first Load both are 0, so the music counts as ended.
        const double played = isPlaying ? Loop::Get().UnscaledTime() - since : 0;
        return std::min(length, place + static_cast<std::int64_t>(played * 1000));
    }
    bool HasEnded() const override { return Position() >= length; }
    void SetVolume(float) override {}

private:
    PhoneRecorder& recorder;
    std::int64_t length = 0;
    std::int64_t place = 0;
    double since = 0;
    bool isPlaying = false;
};

class DiagnosticsRecorder final : public Recording<Diagnostics>
{
public:
    using Recording::Recording;
    std::vector<CrashReport> CrashReports() const override { return recorder.crashReports; }
    void RemoveCrashReports() override { recorder.crashReports.clear(); }
    void ForceCrash(Crash kind) override
    {
        // Notes the kind as its number, and the process goes on.
        recorder.Note("ForceCrash(" + std::to_string(static_cast<int>(kind)) + ")");
    }
    Memory MemoryInUse() const override { return {64 << 20, 96 << 20}; }
    std::array<float, 3> Attitude() const override { return recorder.attitude; }
};

} // namespace

// The services keep a reference to this object, so it must stay at its address for as long as they
// are used.
PhoneRecorder::PhoneRecorder()
{
    system = New<SystemRecorder>(*this);
    shareSheet = New<ShareRecorder>(*this);
    secrets = New<SecretRecorder>(*this);
    signIn = New<SignInRecorder>(*this);
    analytics = New<AnalyticsRecorder>(*this);
    notifications = New<NotificationRecorder>(*this);
    push = New<PushRecorder>(*this);
    purchases = New<PurchaseRecorder>(*this);
    music = New<PlaylistPlayer>(New<ClockOutput>(*this));
    diagnostics = New<DiagnosticsRecorder>(*this);
}

} // namespace engine
