/*
 * Lets the player pick a date of birth, checks it, asks for agreement and sends it to the server.
 * The picker's text reaches the view through SetString, and the OK button hands it to the model,
 * which parses it. Text that fails the check opens an error window; a good day goes to the
 * confirmation popup, and OnAgeRegister sends it from there and leaves the screen on success.
 */
#include "game/shops/AgeVerificationScene.h"

#include "client/frame/ErrorManager.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilText.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/ui/lists/VirtualDrumRoll.h"
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "game/shops/Notices.h"
#include "schema/messages/Shops.h"

namespace k7n::Shop::Purchase {

REGISTER_COMPONENT(AgeVerificationSceneView, PopUpBase, popUpContainer, okBtn, cancelBtn, click, resultText)
REGISTER_COMPONENT(AgeVerificationSceneLifetimeScope, MVPLifetimeScope)

// The model

std::optional<engine::DateTime> AgeVerificationSceneModel::DateOfBirthCheck(const std::string& date)
{
    std::string numbers = date;
    // The units become separators and the last one goes: 2001年4月9日 is parsed as 2001/4/9.
    for (const char* unit : {"年", "月"})
        numbers = Util::ReplaceAll(numbers, unit, "/");
    const auto day = engine::DateTime::Parse(Util::ReplaceAll(numbers, "日", ""));
    return day && *day <= TimeManager::GetActualServerTime() ? day : std::nullopt;
}

void AgeVerificationSceneModel::OnClickConfirmButton(const std::string& date)
{
    engine::LogInfo("確認ボタンが推されました。");
    const auto day = DateOfBirthCheck(date);
    if (!day)
        return DateOfBirthFailedPopUp(date);
    // The day is captured by value, because the popup calls back after this method has returned.
    popUpContainer->CreatePopup<AgeVerificationConfirmPopUp>()->SetUp(
        Bind(this, [this, day = *day] { OnAgeRegister(day).Forget(); }), *day);
}

void AgeVerificationSceneModel::DateOfBirthFailedPopUp(const std::string& date)
{
    errorManager->ShowWindow(
        PopUpType::Default,
        {.wintext = "無効な生年月日が入力されました！ \n<color=#ffff00>" + date + "</color>",
         .Button1Text = "OK"});
}

/// After a failure, of which the player has been told, the window is still there for another try.
Task<> AgeVerificationSceneModel::OnAgeRegister(engine::DateTime date)
{
    // Read before the request, so the scene's data pack isn't needed after the wait.
    const Delegate<void()> next =
        sceneDataPack->GetData<AgeVerificationSceneDataPack>().CrystalShopSceneTransition;
    const PurchaseBirthdaySetInParam birthday{.PurchaseBirthday = date};
    if (co_await api->Send(engine::New<PurchaseBirthdaySetAPI>(birthday), {}))
        co_await LeaveScreen(next);
}

// The view

void AgeVerificationSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<AgeVerificationSceneView>();
    cancelBtn->OnClick.Set(Bind(this, &AgeVerificationSceneView::CurtainCallBack));
    okBtn->OnClick.Set(Bind(this, [this] { OnClickConfirmButton(date); }));
    // Stays hidden until SetString has stored a date.
    okBtn->HideButton();
    click->OnClick.Set(Bind(this, &AgeVerificationSceneView::OpenPicker));
    resultText->SetText(DEFAULT_STRING);
}

void AgeVerificationSceneView::OpenPicker()
{
    // A second press while the picker is open does nothing. The flag falls again when the picker
    // reports through its last callback that it isn't open; without that report the field would
    // stay dead.
    if (std::exchange(isDateOfBirthEdit, true))
        return;
    popUpContainer->CreatePopup<VirtualDrumRoll>()
        ->SetUp(Bind(this, &AgeVerificationSceneView::SetString), date, {}, false,
                Bind(this, [this](bool isOpen) { isDateOfBirthEdit = isOpen; }))
        .Forget();
}

void AgeVerificationSceneView::SetString(const std::string& input)
{
    date = input;
    resultText->SetText(date);
    resultText->SetColor({});
    okBtn->ShowButton();
}

void AgeVerificationSceneView::CurtainCallBack()
{
    Leave(sceneDataPack->GetData<AgeVerificationSceneDataPack>().OnClickedCancelButtonAction).Forget();
}

} // namespace k7n::Shop::Purchase
