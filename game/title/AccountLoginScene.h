/*
 * Declares a login window split into model, view and presenter, and the scope that is set up with
 * the three. The model and the view don't name each other: the presenter fills two delegates on
 * each side, so input goes from view to model and the outcome comes back the same way. The view
 * also closes on its own when an external service reports a login.
 */
#pragma once

#include "client/ui/CommonPopUp.h"
#include "client/windows/ExternalServiceLogin.h"

#include <string>
#include <vector>

namespace engine {
class InputField;
}

namespace k7n {
class IAccountUtil;
class IErrorManager;
} // namespace k7n

/// Brings an account to this device: by its id and the password that the player has set for that, or by an
/// account elsewhere.
namespace k7n::Title {

struct AccountLoginSceneDataPack
{
};

/// Shown on the title screen afterwards.
class AccountLoginSuccessPopup : public Common::CommonPopUp
{
    COMPONENT(AccountLoginSuccessPopup, CommonPopUp)
};

class AccountLoginSceneModel : public Model
{
public:
    // At most one of these two is called for each request; a failure other than refused input
    // calls neither.
    engine::Delegate<void()> OnAPISuccess;
    engine::Delegate<void()> OnAPIFail;

    explicit AccountLoginSceneModel(Container& container) : container(container) {}
    void Initialize() override {}
    void TransferExecAPI(const std::string& userId, const std::string& password);
    IExternalServiceLogin* GetExternalService(LinkableExternalServiceType type);

private:
    Task<> TakeOver(std::string userId, std::string password);

    // Held by reference, so the container has to outlive the model.
    Container& container;
    Inject<IAccountUtil> accountUtil;
    Inject<IErrorManager> errorManager;
    // Guards TakeOver, so that two requests don't overlap.
    bool isRunning = false;
};

class AccountLoginSceneView : public PopUpBase
{
    COMPONENT(AccountLoginSceneView)

public:
    engine::Delegate<void(const std::string&, const std::string&)> OnTransferExecAPI;
    // Called from AfterBind already, so it has to be bound by then and not just before the first
    // tap.
    engine::Delegate<IExternalServiceLogin*(LinkableExternalServiceType)> OnGetExternalService;

    void Initialize() override;
    void AfterBind() override;
    void CurtainCallBack() override { Close(false).Forget(); }
    // Reached both from the model and from an external service that reports a login.
    void LoginSuccess() { Close(true).Forget(); }
    void LoginFail();

private:
    // Shows the button for sending only while both fields hold text.
    void CheckInput();
    void InitializeLinkableExternalServices();
    Task<> Close(bool isLoggedIn);

    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<engine::InputField> userIdInput;
    Ref<engine::InputField> passwordInput;
    Ref<engine::Node> errorObj;
    std::vector<Ref<LoginExternalService>> LoginExternalServices;
    Ref<MainButton> forgetPasswordBtn;
    Ref<MainButton> inputOkBtn;
    Ref<MainButton> OkBtn;
};

class AccountLoginScenePresenter : public Presenter<AccountLoginSceneView, AccountLoginSceneModel>
{
public:
    explicit AccountLoginScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override
    {
        model->OnAPISuccess = Bind(view, &AccountLoginSceneView::LoginSuccess);
        model->OnAPIFail = Bind(view, &AccountLoginSceneView::LoginFail);
    }
    void BindToView() override
    {
        view->OnTransferExecAPI = Bind(model, &AccountLoginSceneModel::TransferExecAPI);
        view->OnGetExternalService = Bind(model, &AccountLoginSceneModel::GetExternalService);
    }
};

class AccountLoginSceneLifeTimeScope
    : public MVPLifetimeScope<AccountLoginScenePresenter, AccountLoginSceneModel, AccountLoginSceneView>
{
    COMPONENT(AccountLoginSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::Title
