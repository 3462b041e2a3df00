#pragma once

#include "client/frame/packs/Shops.h"
#include "client/ui/PopUp.h"
#include "engine/core/DateTime.h"

#include <optional>

namespace engine {
class Label;
}
namespace k7n {
class IApiManager;
class IErrorManager;
class ITextUtil;
} // namespace k7n

/// Asks once for the date of birth, on which the game server's monthly limit depends.
namespace k7n::Shop::Purchase {

class AgeVerificationSceneModel : public Model
{
public:
    void Initialize() override {}
    /// Sends the date that the text tells, if the player agrees. `reopen` brings the window back otherwise.
    void OnClickConfirmButton(const std::string& date, Delegate<void()> reopen);
    /// None for what is no day, or one to come.
    static std::optional<engine::DateTime> DateOfBirthCheck(const std::string& date);

    Ref<PopUpContainer> popUpContainer;

private:
    void DateOfBirthFailedPopUp(const std::string& date, Delegate<void()> reopen);
    Task<> OnAgeRegister(engine::DateTime date, Delegate<void()> reopen);

    Inject<IApiManager> api;
    Inject<IErrorManager> errorManager;
};

class AgeVerificationSceneView : public PopUpBase
{
    COMPONENT(AgeVerificationSceneView)

public:
    Delegate<void(const std::string&, Delegate<void()>)> OnClickConfirmButton;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void CurtainCallBack() override;
    PopUpContainer* Container() const { return popUpContainer; }

private:
    static constexpr int DEFAULT_LAYER = 10010;
    static constexpr const char* DEFAULT_STRING = "生年月日";

    void OpenPicker();
    void SetString(const std::string& input);
    Task<> Confirm();

    Ref<PopUpContainer> popUpContainer;
    Ref<MainButton> okBtn;
    Ref<MainButton> cancelBtn;
    Ref<MainButton> click; ///< The field with the date.
    Ref<engine::Label> resultText;
    std::string date; ///< Empty until one is chosen.
    bool isDateOfBirthEdit = false;
    bool isConfirming = false;
};

class AgeVerificationScenePresenter : public Presenter<AgeVerificationSceneView, AgeVerificationSceneModel>
{
public:
    explicit AgeVerificationScenePresenter(engine::Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override { model->popUpContainer = view->Container(); }
    void BindToView() override
    {
        view->OnClickConfirmButton = Bind(model, &AgeVerificationSceneModel::OnClickConfirmButton);
    }
};

class AgeVerificationSceneLifetimeScope
    : public MVPLifetimeScope<AgeVerificationScenePresenter, AgeVerificationSceneModel,
                              AgeVerificationSceneView>
{
    COMPONENT(AgeVerificationSceneLifetimeScope)
};

} // namespace k7n::Shop::Purchase
