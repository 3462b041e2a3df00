/*
 * Lets a player recover or link the game's account through Apple, LINE or Google.
 * ExternalServiceLogin first gets a code from the phone's sign-in and then hands it to
 * accountUtil, which takes over or links the account; unlinking and the check for a link need no
 * sign-in. LoginExternalService puts the login behind a button and reports the outcome to a
 * callback.
 */
#include "client/windows/ExternalServiceLogin.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TextUtil.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Once.h"
#include "engine/device/Phone.h"
#include "schema/messages/Account.h"

#include <stdexcept>

namespace k7n {

REGISTER_COMPONENT(LoginExternalService, engine::Component, signInButton, serviceType)

bool ExternalServiceLogin::IsCurrentPlatformSupported()
{
    return engine::Phone::Get().signIn->IsSupported(service);
}

// An empty result stands both for a service this phone lacks and for a sign-in that brought no
// code.
Task<std::optional<std::string>> ExternalServiceLogin::Authenticate(CancellationToken token)
{
    if (!IsCurrentPlatformSupported())
        co_return std::nullopt;
    const auto signIn = engine::Phone::Get().signIn->SignIn(service, scopes);
    // The first wait drops the result and watches the token; the second picks up the code from the
    // same sign-in once it is done.
    co_await engine::WithCancellation(engine::WithoutResult(signIn), token);
    const std::optional<std::string> code = co_await signIn;
    engine::LogInfo(code ? "signed in with another service" : "no sign-in with another service");
    co_return code;
}

Task<bool> ExternalServiceLogin::TryLogin(CancellationToken token)
{
    const auto code = co_await Authenticate(token);
    if (!code)
        co_return false;
    const ApiResult result = co_await accountUtil->TakeOver(type, *code);
    if (result.status)
        ShowRefusal(*result.status);
    // TakeOver isn't given the token, so a refusal is shown even if the caller has cancelled
    // meanwhile; after that, the caller gets the exception instead of a result.
    token.ThrowIfCancellationRequested();
    co_return static_cast<bool>(result);
}

void ExternalServiceLogin::ShowRefusal(ErrorStatusCode status)
{
    // These two get a plain notice from here; other refusals go to the error manager's own
    // handling.
    const bool isUnknown =
        status == ErrorStatusCode::NotRecordFound || status == ErrorStatusCode::AccountLinkage;
    if (!isUnknown)
        return errorManager->CheckApiStatusCode(status);
    errorManager->ShowWindow(PopUpType::Default, {.titleText = textUtil->GetText(2'000'100'031),
                                                  .wintext = textUtil->GetText(2'000'100'032),
                                                  .Button1Text = textUtil->GetText(100032)});
}

Task<bool> ExternalServiceLogin::TryLinking(CancellationToken token)
{
    const auto code = co_await Authenticate(token);
    if (!code)
        co_return false;
    // Unlike TryLogin, this shows no refusal itself and doesn't look at the token again: the
    // caller gets true or false.
    co_return static_cast<bool>(co_await accountUtil->Link(type, *code));
}

Task<bool> ExternalServiceLogin::Unlink()
{
    co_return static_cast<bool>(co_await accountUtil->Unlink(type));
}

bool ExternalServiceLogin::IsLinked()
{
    const auto& device = userData->DeviceInfo;
    if (!device)
        return false;
    // A type that is neither Apple nor Google reads LINE's flag, so a fourth type would need a
    // branch of its own.
    return type == TransferType::AppleId    ? device->HasSetInquiryUserIdApple
           : type == TransferType::GoogleId ? device->HasSetInquiryUserIdGoogle
                                            : device->HasSetInquiryUserIdLine;
}

void RegisterExternalServices(Container& builder)
{
    using engine::Lifetime;
    builder.Register<AppleLogin>(Lifetime::Scoped);
    builder.Register<LineLogin>(Lifetime::Scoped);
    builder.Register<GoogleLogin>(Lifetime::Scoped);
}

// The scope must know the three classes, which is what RegisterExternalServices sees to.
IExternalServiceLogin& GetExternalService(Container& scope, LinkableExternalServiceType type)
{
    switch (type) {
    case LinkableExternalServiceType::Apple:
        return scope.Resolve<AppleLogin>();
    case LinkableExternalServiceType::Line:
        return scope.Resolve<LineLogin>();
    case LinkableExternalServiceType::Google:
        return scope.Resolve<GoogleLogin>();
    }
    // A number outside the enum, such as 3, ends up here.
    throw std::out_of_range("no sign-in service " + std::to_string(static_cast<int>(type)));
}

void LoginExternalService::Initialize(IExternalServiceLogin* service, Callback callBack)
{
    GetNode().SetActive(service->IsCurrentPlatformSupported());
    signInButton->OnClick.Set({this, [this, service = Ref<IExternalServiceLogin>(service), callBack] {
                                   SignIn(service, callBack).Forget();
                               }});
}

Task<> LoginExternalService::SignIn(Ref<IExternalServiceLogin> service, Callback callBack)
{
    // A second press during a running sign-in stops here, and its callback isn't called.
    const engine::Once turn(isRunning);
    if (!turn)
        co_return;
    // The token ties the login to the life of this component. If TryLogin throws, callBack isn't
    // reached.
    const bool isLoggedIn = co_await service->TryLogin(DestroyToken());
    callBack(isLoggedIn);
}

} // namespace k7n
