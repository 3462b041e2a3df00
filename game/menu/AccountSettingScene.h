/*
 * Declares the account page as a view with an empty model and presenter: the view injects the
 * services it needs and talks to them directly. It works with the text in the password field, a
 * list of rows for the outside services and one busy flag. Two question pop-ups follow a
 * successful action, one after a password is set and one after a service is unlinked. The scope
 * adds the login services that the rows look up.
 */
#pragma once

#include "client/ui/PopUp.h"
#include "client/ui/QuestionPopUp.h"
#include "client/windows/ExternalServiceLogin.h"
#include "game/menu/GlobalMenuUtil.h"

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace k7n {
class IClipboardUtil;
class IMissionUtil;
class IUserData;
} // namespace k7n

/// Makes an account ready for another phone: by its id and a password, or by an account elsewhere.
namespace k7n::GlobalMenu::AccountSetting {

/// The id and the password once more, to be written down.
class PasswordSetPopUp : public QuestionPopUp
{
    COMPONENT(PasswordSetPopUp)

public:
    // copy runs at each press of the copy button; closed is handed on to the question pop-up and
    // may be empty.
    void Open(std::string_view transferId, std::string_view password, Action copy, Action closed);

private:
    Ref<engine::Label> transferIdText;
    Ref<engine::Label> passwordText;
    Ref<MainButton> copyTransferIdButton;
};
class ExternalServiceUnlinkedPopUp : public QuestionPopUp
{
    COMPONENT(ExternalServiceUnlinkedPopUp)
};

class AccountSettingSceneView : public PopUpBase
{
    COMPONENT(AccountSettingSceneView)

public:
    void Initialize() override;
    void AfterBind() override;

protected:
    void OnDestroy() override;

private:
    // The type picks the login that the row's buttons work on. linkedObject and deleteLinkButton
    // belong to the linked state, notLinkedObject and signInButton to the other.
    struct Service
    {
        LinkableExternalServiceType type{};
        Ref<engine::Node> row;
        Ref<MainButton> signInButton;
        Ref<engine::Node> linkedObject;
        Ref<engine::Node> notLinkedObject;
        Ref<MainButton> deleteLinkButton;
        FIELDS(type, row, signInButton, linkedObject, notLinkedObject, deleteLinkButton)
    };
    // Read anew at each call and not kept, so the label and the copy both follow the user data.
    std::string TransferId() const;
    void ValidatePassword();
    Task<> RegisterPassword();
    void CopyTransferId();
    // Runs on opening and again after each link or unlink, so it has to work on rows that are
    // already set.
    void ShowServices();
    Task<> Link(Ref<IExternalServiceLogin> login);
    Task<> Unlink(Ref<IExternalServiceLogin> login);

    Inject<IAccountUtil> accountUtil;
    Inject<IClipboardUtil> clipboardUtil;
    Inject<IGlobalMenuUtil> globalMenuUtil;
    Inject<IMissionUtil> missionUtil;
    Inject<IUserData> userData;

    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Label> transferIdText;
    Ref<MainButton> copyTransferIdButton;
    Ref<engine::InputField> passwordInputField;
    Ref<MainButton> registerPasswordButton;
    Ref<engine::Node> passwordFormatMessage;
    Ref<engine::Label> passwordFormatWarning;
    std::vector<Service> services;
    Ref<MainButton> closeButton;
    MuffledMusic muffledMusic;
    bool isBusy = false; ///< With the server, or a sign-in.
};

class AccountSettingSceneModel : public Model
{
public:
    // Nothing to prepare: the view reads the user data and the logins itself.
    void Initialize() override {}
};
class AccountSettingScenePresenter : public Presenter<AccountSettingSceneView, AccountSettingSceneModel>
{
public:
    explicit AccountSettingScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class AccountSettingSceneLifeTimeScope
    : public MVPLifetimeScope<AccountSettingScenePresenter, AccountSettingSceneModel, AccountSettingSceneView>
{
    COMPONENT(AccountSettingSceneLifeTimeScope)

protected:
    void Configure(Container& builder) override;
};

} // namespace k7n::GlobalMenu::AccountSetting
