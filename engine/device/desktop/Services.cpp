/*
 * Provides sharing, secrets, sign-in, analytics and push for the desktop without any outside
 * service. Sharing and secrets end in files below settings.data, sign-in is a question put through
 * Ask, and analytics events go to the log. Callers get the classes through the Make functions, as
 * owned interfaces. Those functions hand over the one path or flag that a class needs, so the
 * settings are not looked at again.
 */
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/desktop/DesktopPhone.h"
#include "engine/device/desktop/Question.h"
#include "engine/io/Files.h"
#include "engine/io/Json.h"

namespace engine::desktop {

namespace fs = std::filesystem;

namespace {

/// Puts what is shared into a folder, from where the person can take it along.
class FolderShareSheet final : public ShareSheet
{
public:
    explicit FolderShareSheet(fs::path folder) : folder(std::move(folder)) {}

    void Share(std::string_view text, std::string_view address, const fs::path& image) override
    {
        // Text and picture get the same name, so they stay together in the folder. It is exact to
        // the second: for a second share within it, copying a picture of the same type would throw
        // without overwrite_existing.
        const std::string name = DateTime::LocalNow().Format("yyyy-MM-dd HH.mm.ss");
        WriteFile(folder / (name + ".txt"), std::string(text) + "\n" + std::string(address) + "\n");
        if (!image.empty())
            fs::copy_file(image, folder / (name + image.extension().string()),
                          fs::copy_options::overwrite_existing);
        LogInfo("shared: " + (folder / name).string());
    }

private:
    fs::path folder;
};

class FileSecretStore final : public SecretStore
{
public:
    // Reads the file once; Load is then answered from memory. A missing file leaves the empty
    // object, and so does a broken one, after a warning. The next Save then replaces that file.
    explicit FileSecretStore(fs::path path) : path(std::move(path))
    {
        if (!fs::exists(this->path))
            return;
        try {
            secrets = ParseJson(ReadTextFile(this->path), this->path.string());
        } catch (const std::exception& e) {
            LogWarning(std::string("the kept credentials are lost: ") + e.what());
        }
    }

    std::string Load(std::string_view key) const override { return JsonValue<std::string>(secrets, key); }
    void Save(std::string_view key, std::string_view secret) override
    {
        // An empty secret removes its key, so clearing a credential leaves no entry behind. The
        // whole object is written again after each change.
        if (secret.empty())
            secrets.erase(std::string(key));
        else
            secrets[std::string(key)] = secret;
        WriteFile(path, secrets.dump(), FileAccess::OwnerOnly);
    }

private:
    fs::path path;
    Json secrets = Json::object();
};

/// Accounts of nobody: each service knows one, which the local server accepts.
class SimulatedSignIn final : public SignInServices
{
public:
    explicit SimulatedSignIn(bool isHeadless) : isHeadless(isHeadless) {}

    bool IsSupported(SignInService service) const override { return service != SignInService::PhoneMaker; }
    Task<std::optional<std::string>> SignIn(SignInService service, std::vector<std::string>) override
    {
        co_await NextFrame();
        if (!IsSupported(service))
            co_return std::nullopt;
        const bool isMessenger = service == SignInService::Messenger;
        const std::string name = isMessenger ? "メッセンジャー" : "ゲームサービス";
        // Headless, Ask gives 0 without a window, so the sign-in succeeds. The second answer or a
        // closed window gives 1, and with it no credential.
        if (Ask(isHeadless, "ログイン", name + "のテスト用アカウントでログインしますか？",
                {"ログイン", "キャンセル"}) != 0)
            co_return std::nullopt;
        co_return isMessenger ? "desktop-messenger-token" : "desktop-games-code";
    }

private:
    bool isHeadless;
};

/// Nobody advertises the desktop version.
class NoAnalytics final : public Analytics
{
public:
    void Report(std::string_view event, const Values&) override
    {
        LogInfo("analytics: " + std::string(event));
    }
};

/// No server sends anything to a desktop.
class QuietPush final : public PushMessaging
{
public:
    Task<Status> Start() override { co_return Status::Available; }
};

} // namespace

Own<ShareSheet> MakeShareSheet(const DesktopPhoneSettings& settings)
{
    return New<FolderShareSheet>(settings.data / "shared");
}

Own<SecretStore> MakeSecretStore(const DesktopPhoneSettings& settings)
{
    return New<FileSecretStore>(settings.data / "secrets");
}

Own<SignInServices> MakeSignIn(const DesktopPhoneSettings& settings)
{
    return New<SimulatedSignIn>(settings.isHeadless);
}

Own<Analytics> MakeAnalytics()
{
    return New<NoAnalytics>();
}

Own<PushMessaging> MakePush()
{
    return New<QuietPush>();
}

} // namespace engine::desktop
