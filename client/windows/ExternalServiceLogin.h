#pragma once

#include "client/frame/Mvp.h"
#include "engine/device/Services.h"
#include "schema/enums/System.h"

#include <optional>

namespace k7n {

class IAccountUtil;
class IErrorManager;
class ITextUtil;
class IUserData;
class MainButton;

enum class LinkableExternalServiceType : std::int32_t
{
    Apple = 0,
    Line = 1,
    Google = 2
};

/// An account elsewhere, by which a player gets the game's account back.
class IExternalServiceLogin : public engine::Object
{
public:
    /// Signs in there and brings the linked account to this device. True only when the game server has
    /// accepted; a refusal has been shown.
    virtual Task<bool> TryLogin(CancellationToken token) = 0;
    /// Signs in there and links the account of this device.
    virtual Task<bool> TryLinking(CancellationToken token) = 0;
    /// Lets that account go.
    virtual Task<bool> Unlink() = 0;
    virtual bool IsLinked() = 0;
    virtual bool IsCurrentPlatformSupported() = 0;
};

class ExternalServiceLogin : public IExternalServiceLogin
{
public:
    Task<bool> TryLogin(CancellationToken token) override;
    Task<bool> TryLinking(CancellationToken token) override;
    Task<bool> Unlink() override;
    bool IsLinked() override;
    bool IsCurrentPlatformSupported() override;

protected:
    ExternalServiceLogin(engine::SignInService service, TransferType type,
                         std::vector<std::string> scopes = {})
        : service(service), type(type), scopes(std::move(scopes))
    {
    }

private:
    Task<std::optional<std::string>> Authenticate(CancellationToken token);
    void ShowRefusal(ErrorStatusCode status);

    Inject<IAccountUtil> accountUtil;
    Inject<IErrorManager> errorManager;
    Inject<ITextUtil> textUtil;
    Inject<IUserData> userData;
    const engine::SignInService service;
    const TransferType type;
    const std::vector<std::string> scopes;
};

class GoogleLogin : public ExternalServiceLogin
{
public:
    GoogleLogin() : ExternalServiceLogin(engine::SignInService::GameServices, TransferType::GoogleId) {}
};
class LineLogin : public ExternalServiceLogin
{
public:
    LineLogin()
        : ExternalServiceLogin(engine::SignInService::Messenger, TransferType::LineId, {"openid", "profile"})
    {
    }
};
class AppleLogin : public ExternalServiceLogin
{
public:
    AppleLogin() : ExternalServiceLogin(engine::SignInService::PhoneMaker, TransferType::AppleId) {}
};

/// Registers the three for a screen.
void RegisterExternalServices(Container& builder);
/// One of them, from a screen's scope.
IExternalServiceLogin& GetExternalService(Container& scope, LinkableExternalServiceType type);

/// The button that signs in with one service. It shows where the service is to be had.
class LoginExternalService : public engine::Component
{
    COMPONENT(LoginExternalService)

public:
    using Callback = Delegate<void(bool isLoggedIn)>;
    LinkableExternalServiceType ServiceType() const { return serviceType; }
    void Initialize(IExternalServiceLogin* service, Callback callBack);

private:
    Task<> SignIn(Ref<IExternalServiceLogin> service, Callback callBack);

    Ref<MainButton> signInButton;
    LinkableExternalServiceType serviceType{};
    bool isRunning = false;
};

} // namespace k7n
