/*
 * Logs a player in by id and password or through an external service, and closes the window once
 * either has worked. The typed text goes through a delegate to the model, which sends it and
 * answers through OnAPISuccess or OnAPIFail, bound to the view by the presenter. Both ways of
 * logging in end in Close(true), a plain dismissal in Close(false), and the screen below is told
 * or refreshed accordingly.
 */
#include "game/title/AccountLoginScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/UtilText.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "engine/core/Once.h"
#include "engine/ui/InputField.h"
#include "game/title/TitleScene.h"

namespace k7n::Title {

REGISTER_COMPONENT(AccountLoginSuccessPopup)
REGISTER_COMPONENT(AccountLoginSceneView, PopUpBase, PopUpContainer, userIdInput, passwordInput, errorObj,
                   LoginExternalServices, forgetPasswordBtn, inputOkBtn, OkBtn)
REGISTER_COMPONENT(AccountLoginSceneLifeTimeScope, MVPLifetimeScope)

void AccountLoginSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    RegisterExternalServices(builder);
}

// The model

void AccountLoginSceneModel::TransferExecAPI(const std::string& userId, const std::string& password)
{
    // The coroutine takes both strings by value, so it keeps its own copies after the caller's
    // references have ended.
    TakeOver(Util::TypedId(userId), password).Forget();
}

Task<> AccountLoginSceneModel::TakeOver(std::string userId, std::string password)
{
    const engine::Once turn(isRunning);
    // A second press while a request is still under way ends here, without another request.
    if (!turn)
        co_return;
    const ApiResult result = co_await accountUtil->TakeOver(std::move(userId), std::move(password));
    if (result) {
        OnAPISuccess();
    } else if (result.status == ErrorStatusCode::InvalidPostParameter) {
        // Refused input is reported in the window itself, which stays open for another try; other
        // error codes go to the common handling below.
        OnAPIFail();
    } else if (result.status) {
        errorManager->CheckApiStatusCode(*result.status);
    }
}

IExternalServiceLogin* AccountLoginSceneModel::GetExternalService(LinkableExternalServiceType type)
{
    return &k7n::GetExternalService(container, type);
}

// The view

void AccountLoginSceneView::Initialize()
{
    PopUpBase::Initialize();
    errorObj->SetActive(false);
    const auto bind = [this](const Ref<MainButton>& button, Delegate<void()> action) {
        button->OnClick.Set({this, std::move(action)});
    };
    bind(inputOkBtn, Bind(this, [this] { OnTransferExecAPI(userIdInput->Text(), passwordInput->Text()); }));
    bind(OkBtn, Bind(this, &AccountLoginSceneView::CurtainCallBack));
    bind(forgetPasswordBtn, [] {});
    for (const auto& input : {userIdInput, passwordInput})
        input->onValueChanged.Add({this, [this](const std::string&) { CheckInput(); }});
    // No change has been reported yet, so the button gets its first state here.
    CheckInput();
}

void AccountLoginSceneView::CheckInput()
{
    if (userIdInput->Text().empty() || passwordInput->Text().empty())
        inputOkBtn->HideButton();
    else
        inputOkBtn->ShowButton();
}

void AccountLoginSceneView::AfterBind()
{
    PopUpContainer->CreatePopup<AccountLoginSceneView>();
    Begin(OpenWindow());
    InitializeLinkableExternalServices();
}

void AccountLoginSceneView::InitializeLinkableExternalServices()
{
    for (const auto& entry : LoginExternalServices) {
        entry->Initialize(OnGetExternalService(entry->ServiceType()), Bind(this, [this](bool isLoggedIn) {
                              if (isLoggedIn)
                                  LoginSuccess();
                          }));
    }
}

void AccountLoginSceneView::LoginFail()
{
    errorObj->SetActive(true);
}

Task<> AccountLoginSceneView::Close(bool isLoggedIn)
{
    // Looked up before leaving, while this screen still stands above it, and held across the wait.
    const Ref<IPresenter> title = ScreenBelow();
    if (!co_await Leave())
        co_return;
    // Only a screen that implements IAccountLoginResult hears of a login; any other, and a plain
    // close, gets a refresh.
    if (auto* result = dynamic_cast<IAccountLoginResult*>(title.Get()); result && isLoggedIn)
        result->OnSuccess();
    else
        title->Refresh();
}

} // namespace k7n::Title
