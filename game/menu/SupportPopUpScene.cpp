#include "game/menu/SupportPopUpScene.h"

#include "client/frame/HistoryManager.h"
#include "client/frame/Settings.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilDevice.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilUrl.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/SimpleToggle.h"
#include "client/ui/TextWidgets.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "engine/device/Phone.h"
#include "engine/text/Label.h"
#include "engine/ui/InputField.h"
#include "schema/messages/Profile.h"

namespace k7n::GlobalMenu {

REGISTER_COMPONENT(InquiryPopUp, QuestionPopUp, userIdToggle, appVersionToggle, osVersionToggle,
                   terminalToggle)
REGISTER_COMPONENT(OpinionBoxPopUp, QuestionPopUp)
REGISTER_COMPONENT(SupportTextPopUp, QuestionPopUp, titleText, longTextScrollView)
REGISTER_COMPONENT(AccountDeletePopUp, QuestionPopUp, accountDeleteSampleText, inputField, errorMessage)
REGISTER_COMPONENT(AccountDeletedPopUp, QuestionPopUp)
REGISTER_COMPONENT(SupportPopUpSceneView, View, popUpContainer)
REGISTER_COMPONENT(SupportPopUpSceneLifeTimeScope, MVPLifetimeScope)

static void Browse(const std::string& page)
{
    engine::Phone::Get().system->OpenUrl(Settings::Get().supportUrl + page);
}

// Questions

void InquiryPopUp::Open(Action closed)
{
    SetAnswers({}, closed);
    okBtn->OnClick.Set(Bind(this, [this, closed] {
        Leave(Lasting([closed, page = Page()] {
            Browse(page);
            closed();
        })).Forget();
    }));
    OpenWindow().Forget();
}

std::string InquiryPopUp::Page() const
{
    const engine::SystemServices& system = *engine::Phone::Get().system;
    const auto chosen = [](const Ref<SimpleToggle>& toggle, std::string_view value) {
        return toggle->IsOn() ? Util::EscapeForUrl(value) : std::string();
    };
    const auto& profile = userData->ProfileInfo;
    return "contact/?playerid=" + chosen(userIdToggle, Util::LoadString("user_id")) +
           "&appver=" + chosen(appVersionToggle, system.AppVersion()) +
           "&osver=" + chosen(osVersionToggle, system.SystemText()) +
           "&model=" + chosen(terminalToggle, system.DeviceModel()) +
           "&env=" + chosen(terminalToggle, Util::Platform()) +
           "&username=" + (profile ? Util::EscapeForUrl(profile->UserName) : std::string());
}

// Texts

Task<> SupportTextPopUp::Open(int titleId, int textId, Action closed)
{
    SetAnswers(std::move(closed), {});
    textUtil->SetLabelText(titleText, titleId);
    co_await longTextScrollView->SetLongText(textUtil.Get(), textId);
    co_await OpenWindow();
}

// The end of an account

void AccountDeletePopUp::Open(Action deleted, Action closed)
{
    SetAnswers({}, std::move(closed));
    okBtn->OnClick.Set(Bind(this, [this, deleted] { DeleteAccount(deleted).Forget(); }));
    inputField->onValueChanged.Set({this, [this](const std::string&) { TextCheck(); }});
    TextCheck();
    OpenWindow().Forget();
}

void AccountDeletePopUp::TextCheck()
{
    const std::string& text = inputField->Text();
    const bool isMeant = !text.empty() && text == accountDeleteSampleText->Text();
    isMeant ? okBtn->ShowButton() : okBtn->HideButton();
    errorMessage->SetActive(!isMeant && !text.empty());
}

Task<> AccountDeletePopUp::DeleteAccount(Action deleted)
{
    const engine::Once turn(isDeleting);
    if (!turn)
        co_return;
    const ApiResult result = co_await accountUtil->Delete();
    if (result)
        co_await Leave(std::move(deleted));
}

// The screen

void SupportPopUpSceneView::AfterBind()
{
    using enum SupportPopUpOpentype;
    const Delegate<void()> leave = Bind(this, &SupportPopUpSceneView::Leave);
    switch (sceneDataPack->GetData<SupportPopUpSceneDataPack>().opentype) {
    case Inquiry:
        return popUpContainer->CreatePopup<InquiryPopUp>()->Open(leave);
    case OpinionBox:
        return popUpContainer->CreatePopup<OpinionBoxPopUp>()->Open(Bind(this,
                                                                         [this] {
                                                                             Browse("opinion/");
                                                                             Leave();
                                                                         }),
                                                                    leave);
    case ServiceTerms:
        return Begin(popUpContainer->CreatePopup<SupportTextPopUp>()->Open(11100021, 11100024, leave));
    case RightsNotation:
        return Begin(popUpContainer->CreatePopup<SupportTextPopUp>()->Open(11100022, 11100025, leave));
    case PrivacyPolicy:
        return Begin(popUpContainer->CreatePopup<SupportTextPopUp>()->Open(11100023, 11100026, leave));
    case AccountDelete:
        return popUpContainer->CreatePopup<AccountDeletePopUp>()->Open(
            Bind(this,
                 [this] {
                     popUpContainer->CreatePopup<AccountDeletedPopUp>()->Open(Lasting([] {
                         SceneLoaderManager::Instance->OpenScene("TitleScene", LoadSceneMode::Single);
                     }));
                 }),
            leave);
    case OccurringProblem:
        return leave(); // The news tell of them.
    }
}

void SupportPopUpSceneView::Leave()
{
    LeaveScreen(HistoryManager::RefreshFrontScreen).Forget();
}

} // namespace k7n::GlobalMenu
