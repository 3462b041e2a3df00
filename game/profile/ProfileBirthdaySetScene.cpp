/*
 * Lets the player choose a birthday and confirm it before it is saved. OpenDrumRoll offers the
 * wheels, SetDate takes their text into chosen, and the save button leads to a question that is
 * given Save as its action. Save goes through SaveBirthdayAction, bound by the presenter, to the
 * model, which hands the date to the screen below. A chosen equal to Birthday() means that no date
 * has been picked yet.
 */
#include "game/profile/ProfileBirthdaySetScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/ui/MainButton.h"
#include "client/ui/lists/VirtualDrumRoll.h"
#include "client/user/UserData.h"
#include "game/profile/ProfileEditScene.h"

namespace k7n::Profile {

REGISTER_COMPONENT(ProfileBirthdaySetSceneView, PopUpBase, PopUpContainer, titleText,
                   setWindowDescriptionText, resultText, editButton, saveButton, closeButton)
REGISTER_COMPONENT(ProfileBirthdayConfirmWindow, QuestionPopUp, settingBirthdayText, confirmWindowConfirmText)
REGISTER_COMPONENT(ProfileBirthdaySetSceneLifeTimeScope, MVPLifetimeScope)

void ProfileBirthdaySetSceneModel::SaveBirthday(Birthday birthday)
{
    // Works only above a screen that is an IBirthdayUpdater; over another one the call does
    // nothing.
    if (auto* profile = dynamic_cast<IBirthdayUpdater*>(ScreenBelow().Get()))
        profile->SaveBirthday(birthday.month, birthday.day);
}

// The choice

void ProfileBirthdaySetSceneView::Initialize()
{
    PopUpBase::Initialize();
    PopUpContainer->CreatePopup<ProfileBirthdaySetSceneView>();
    SetText();
    // Stays hidden until SetDate gets a date that differs from the stored one.
    saveButton->HideButton();
    closeButton->OnClick.Set(Bind(this, &ProfileBirthdaySetSceneView::CurtainCallBack));
    editButton->OnClick.Set(Bind(this, &ProfileBirthdaySetSceneView::OpenDrumRoll));
    saveButton->OnClick.Set(Bind(this, [this] { OpenBirthdayConfirmPopUp(); }));
}

Birthday ProfileBirthdaySetSceneView::Stored() const
{
    return {userData->ProfileInfo->BirthMonth, userData->ProfileInfo->BirthDay};
}

void ProfileBirthdaySetSceneView::SetText()
{
    const bool isSet = Stored() != Birthday();
    textUtil->SetLabelText(titleText, isSet ? 10800048 : 10800047);
    textUtil->SetMainButtonText(saveButton.Get(), isSet ? 100037 : 100036);
    textUtil->SetLabelText(resultText, 10800049);
    setWindowDescriptionText->GetNode().SetActive(isSet);
}

void ProfileBirthdaySetSceneView::OpenDrumRoll()
{
    using Shop::Purchase::VirtualDrumRoll;
    // Set anew before each CreatePopup, because the value from the last one stays: here the window
    // has to remain open under the wheels.
    isCloseAtCreateNewPopUp = false;
    // Before the first choice the label holds text 10800049 and no date, so it must not reach the
    // wheels as input.
    const std::string input = chosen == Birthday() ? "" : resultText->Text();
    PopUpContainer->CreatePopup<VirtualDrumRoll>()
        ->SetUp(Bind(this, &ProfileBirthdaySetSceneView::SetDate), input, {}, true, {})
        .Forget();
}

void ProfileBirthdaySetSceneView::SetDate(const std::string& input)
{
    // Month first, then day; at throws if the text holds fewer than two numbers.
    const std::vector<int> date = Shop::Purchase::VirtualDrumRoll::NumbersIn(input);
    chosen = {static_cast<std::uint8_t>(date.at(0)), static_cast<std::uint8_t>(date.at(1))};
    resultText->SetText(input);
    chosen == Stored() ? saveButton->HideButton() : saveButton->ShowButton();
}

/// The question takes the window's place, the wheels only lie on it.
void ProfileBirthdaySetSceneView::OpenBirthdayConfirmPopUp()
{
    isCloseAtCreateNewPopUp = true;
    PopUpContainer->CreatePopup<ProfileBirthdayConfirmWindow>()->Init(
        chosen, Bind(this, &ProfileBirthdaySetSceneView::Save));
}

void ProfileBirthdaySetSceneView::Save()
{
    SaveBirthdayAction(chosen);
    CurtainCallBack();
}

// The question

int ProfileBirthdayConfirmWindow::SinceReleaseYear(engine::DateTime now)
{
    // A year begins on 9 May, since the comparison is strict: 8 May 2025 gives 1, 9 May 2025 gives
    // 2.
    const bool hasBegun = std::pair(now.Month(), now.Day()) > std::pair(5, 8);
    return now.Year() - 2024 + (hasBegun ? 1 : 0);
}

void ProfileBirthdayConfirmWindow::Init(Birthday birthday, Action save)
{
    const ProfileInfo& profile = *userData->ProfileInfo;
    const bool isSet = profile.BirthMonth != 0 || profile.BirthDay != 0;
    const int year = SinceReleaseYear(TimeManager::GetActualServerTime());
    const StringReplaceParam date[] = {{"{0}", std::to_string(birthday.month)},
                                       {"{1}", std::to_string(birthday.day)}};
    // Used only by the texts for a present that has been given out already. On 9 May 2025 they are
    // 2 and 3.
    const StringReplaceParam years[] = {{"{0}", std::to_string(year)}, {"{1}", std::to_string(year + 1)}};
    textUtil->SetLabelText(settingBirthdayText, 10800044, date);
    if (profile.HasDistributedBirthdayPresent)
        textUtil->SetLabelText(confirmWindowConfirmText, isSet ? 10800055 : 10800056, years);
    else
        textUtil->SetLabelText(confirmWindowConfirmText, isSet ? 10800053 : 10800054);
    Open(std::move(save));
}

void ProfileBirthdaySetScenePresenter::BindToView()
{
    view->SaveBirthdayAction = Bind(model, &ProfileBirthdaySetSceneModel::SaveBirthday);
}

} // namespace k7n::Profile
