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
} // namespace k7n

/// Asks once for the date of birth, on which the game server's monthly limit depends.
namespace k7n::Shop::Purchase {

class AgeVerificationSceneModel : public Model
{
public:
    void Initialize() override {}
    /// Sends the date that the text tells, if the player agrees.
    void OnClickConfirmButton(const std::string& date);
    /// None for what is no day, or one to come.
    static std::optional<engine::DateTime> DateOfBirthCheck(const std::string& date);

    Ref<PopUpContainer> popUpContainer;

private:
    void DateOfBirthFailedPopUp(const std::string& date);
    Task<> OnAgeRegister(engine::DateTime date);

    Inject<IApiManager> api;
    Inject<IErrorManager> errorManager;
};

class AgeVerificationSceneView : public PopUpBase
{
    COMPONENT(AgeVerificationSceneView)

public:
    Delegate<void(const std::string&)> OnClickConfirmButton;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    void CurtainCallBack() override;
    PopUpContainer* Container() const { return popUpContainer; }

private:
    static constexpr const char* DEFAULT_STRING = "生年月日";

    void OpenPicker();
    void SetString(const std::string& input);

    Ref<PopUpContainer> popUpContainer;
    Ref<MainButton> okBtn;
    Ref<MainButton> cancelBtn;
    Ref<MainButton> click; ///< The field with the date.
    Ref<engine::Label> resultText;
    std::string date; ///< Empty until one is chosen.
    bool isDateOfBirthEdit = false;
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
