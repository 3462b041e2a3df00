/*
 * Handles the page on which a player sets a transfer password or links and unlinks outside sign-in
 * services. Initialize wires the buttons, and AfterBind fills the page from the user data and the
 * services before it opens the window. The three actions that wait for an answer share isBusy, so
 * a tap on one of them does nothing while another is running. Setting a password and linking a
 * service report the same mission.
 */
#include "game/menu/AccountSettingScene.h"

#include "client/frame/SmallUtils.h"
#include "client/frame/services/Missions.h"
#include "client/net/AccountUtil.h"
#include "client/ui/BlackRibbon.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "engine/scene/Palette.h"
#include "engine/text/Label.h"
#include "engine/ui/InputField.h"
#include "schema/messages/Account.h"

namespace k7n::GlobalMenu::AccountSetting {

REGISTER_COMPONENT(PasswordSetPopUp, QuestionPopUp, transferIdText, passwordText, copyTransferIdButton)
REGISTER_COMPONENT(ExternalServiceUnlinkedPopUp, QuestionPopUp)
REGISTER_COMPONENT(AccountSettingSceneView, PopUpBase, popUpContainer, transferIdText, copyTransferIdButton,
                   passwordInputField, registerPasswordButton, passwordFormatMessage, passwordFormatWarning,
                   services, closeButton)
REGISTER_COMPONENT(AccountSettingSceneLifeTimeScope, MVPLifetimeScope)

void AccountSettingSceneLifeTimeScope::Configure(Container& builder)
{
    MVPLifetimeScope::Configure(builder);
    // ShowServices fetches each login from this scope by its type, so they have to be registered
    // before the view is bound.
    RegisterExternalServices(builder);
}

/// Easier to write down in groups of four.
static std::string Grouped(std::string text)
{
    // The step is 5, four characters and the space just put in, and the size is read anew each
    // round. 123456789 gets spaces at 4 and 9 and becomes 1234 5678 9. With 12345678 the size is 9
    // after the first space, so the loop ends and no space is left at the end.
    for (std::size_t i = 4; i < text.size(); i += 5)
        text.insert(i, " ");
    return text;
}

void PasswordSetPopUp::Open(std::string_view transferId, std::string_view password, Action copy,
                            Action closed)
{
    // Only the label gets the grouped form. The copy action passed in by this page takes the id
    // without spaces.
    transferIdText->SetText(Grouped(std::string(transferId)));
    passwordText->SetPlainText(password);
    copyTransferIdButton->OnClick.Set(std::move(copy));
    PlaySE(CommonSE::BigDecision);
    QuestionPopUp::Open(std::move(closed));
}

void AccountSettingSceneView::Initialize()
{
    PopUpBase::Initialize();
    copyTransferIdButton->OnClick.Set(Bind(this, &AccountSettingSceneView::CopyTransferId));
    registerPasswordButton->OnClick.Set(Bind(this, [this] { RegisterPassword().Forget(); }));
    // Runs at each change of the text; the first check comes from AfterBind, since an untouched
    // field reports no change.
    passwordInputField->onValueChanged.Set({this, [this](const std::string&) { ValidatePassword(); }});
    closeButton->OnClick.Set(Bind(this, [this] { Leave().Forget(); }));
    // Paired with End in OnDestroy, so the music stays muffled for as long as the page lives.
    muffledMusic.Begin(*globalMenuUtil);
}

void AccountSettingSceneView::AfterBind()
{
    transferIdText->SetText(Grouped(TransferId()));
    ValidatePassword();
    ShowServices();
    popUpContainer->CreatePopup<AccountSettingSceneView>();
    Begin(OpenWindow());
}

void AccountSettingSceneView::OnDestroy()
{
    muffledMusic.End();
    PopUpBase::OnDestroy();
}

// By id and password

std::string AccountSettingSceneView::TransferId() const
{
    const auto& device = userData->DeviceInfo;
    // Without device info the id is empty, and the page opens all the same.
    return device ? device->InquiryUserId : std::string();
}

void AccountSettingSceneView::CopyTransferId()
{
    clipboardUtil->Copy(TransferId());
    popUpContainer->CreatePopup<BlackRibbon>()->Init(BlackRibbonTextCode::CopiedUserId);
}

void AccountSettingSceneView::ValidatePassword()
{
    // One check drives the button, the message and the warning, so they can't disagree about the
    // same text.
    const bool isValid = IAccountUtil::IsTransferPassword(passwordInputField->Text());
    isValid ? registerPasswordButton->ShowButton() : registerPasswordButton->HideButton();
    passwordFormatMessage->SetActive(isValid);
    passwordFormatWarning->GetNode().SetActive(!isValid);
    // Until something is typed, it only tells what to do.
    passwordFormatWarning->SetColor(
        engine::PaletteColor(passwordInputField->Text().empty() ? "dim" : "warn"));
}

Task<> AccountSettingSceneView::RegisterPassword()
{
    // The guard lives as long as the coroutine, so it covers the wait for the server too and is
    // given up on an early return.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    // Copied before the wait, because the field can change meanwhile and is emptied below, while
    // the pop-up has to show the password that was sent.
    const std::string password = passwordInputField->Text();
    const ApiResult result = co_await accountUtil->SetTransferPassword(password);
    // After a failure the typed text stays in the field for another try.
    if (!result)
        co_return;
    passwordInputField->SetText("");
    // The callback may run after this coroutine has ended, so it holds the password by value. The
    // pop-up with the id and password opens from there, not right after the server's answer.
    missionUtil->MissionCompleteAPI({{MissionType::FirstSetupOfTransfer}}, Bind(this, [this, password] {
                                        popUpContainer->CreatePopup<PasswordSetPopUp>()->Open(
                                            TransferId(), password,
                                            Bind(this, &AccountSettingSceneView::CopyTransferId), {});
                                    }));
}

// By an account elsewhere

void AccountSettingSceneView::ShowServices()
{
    for (const Service& service : services) {
        // A Ref that the handlers below can capture by value; capturing this loop variable by
        // reference would leave them dangling after the round.
        const Ref<IExternalServiceLogin> login = &GetExternalService(*Scope(), service.type);
        const bool isLinked = login->IsLinked();
        // A service that this platform doesn't support loses its whole row, but the parts inside
        // are set all the same.
        service.row->SetActive(login->IsCurrentPlatformSupported());
        service.linkedObject->SetActive(isLinked);
        service.deleteLinkButton->GetNode().SetActive(isLinked);
        service.notLinkedObject->SetActive(!isLinked);
        service.signInButton->GetNode().SetActive(!isLinked);
        service.signInButton->OnClick.Set(Bind(this, [this, login] { Link(login).Forget(); }));
        service.deleteLinkButton->OnClick.Set(Bind(this, [this, login] { Unlink(login).Forget(); }));
    }
}

Task<> AccountSettingSceneView::Link(Ref<IExternalServiceLogin> login)
{
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    // The token lets the sign-in be given up if the page is destroyed in the meantime.
    const bool isLinked = co_await login->TryLinking(DestroyToken());
    // Done whatever the result, so the rows show what the service itself says.
    ShowServices();
    if (isLinked)
        missionUtil->MissionCompleteAPI({{MissionType::FirstSetupOfTransfer}});
}

Task<> AccountSettingSceneView::Unlink(Ref<IExternalServiceLogin> login)
{
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const bool isUnlinked = co_await login->Unlink();
    ShowServices();
    // Shown only when the link is really gone; otherwise the refreshed rows are all that the
    // player sees.
    if (isUnlinked)
        popUpContainer->CreatePopup<ExternalServiceUnlinkedPopUp>()->Open({});
}

} // namespace k7n::GlobalMenu::AccountSetting
