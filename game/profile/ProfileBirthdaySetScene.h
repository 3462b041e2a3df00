/*
 * Declares the popup in which the player picks his birthday, the window that asks him to confirm
 * it, and the model, presenter and scope around them. The view holds the picked date and gives it
 * out through SaveBirthdayAction, whose signature fits the model's SaveBirthday, so the view needs
 * no reference to the model.
 */
#pragma once

#include "client/ui/QuestionPopUp.h"

namespace engine {
class Label;
}

namespace k7n {
class ITextUtil;
class IUserData;
} // namespace k7n

namespace k7n::Profile {

struct Birthday
{
    std::uint8_t month = 0; ///< 0: not told.
    std::uint8_t day = 0;
    // Month and day are compared together, so two birthdays that are not told count as equal.
    bool operator==(const Birthday&) const = default;
};

class ProfileBirthdaySetSceneModel : public Model
{
public:
    void Initialize() override {}
    void SaveBirthday(Birthday birthday);
};

/// The player chooses his birthday, and is asked whether he means it: he can't change it often.
class ProfileBirthdaySetSceneView : public PopUpBase
{
    COMPONENT(ProfileBirthdaySetSceneView)

public:
    Delegate<void(Birthday)> SaveBirthdayAction;

    void Initialize() override;
    void AfterBind() override { Begin(OpenWindow()); }
    // Nothing here waits for the leaving to end, as its task is let go.
    void CurtainCallBack() override { Leave().Forget(); }

private:
    void SetText();
    void OpenDrumRoll();
    void SetDate(const std::string& input);
    void OpenBirthdayConfirmPopUp();
    void Save();
    Birthday Stored() const;

    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Ref<engine::Label> titleText;
    Ref<engine::Label> setWindowDescriptionText;
    Ref<engine::Label> resultText;
    Ref<MainButton> editButton;
    Ref<MainButton> saveButton;
    Ref<MainButton> closeButton;
    // Starts as month 0 and day 0, the same value as a birthday that is not told.
    Birthday chosen;
};

class ProfileBirthdayConfirmWindow : public QuestionPopUp
{
    COMPONENT(ProfileBirthdayConfirmWindow)

public:
    // The caller decides what saving means and passes it in, so this window needs no way to the
    // model.
    void Init(Birthday birthday, Action save);
    /// Presents are counted in years of service, which begin on 9 May.
    static int SinceReleaseYear(engine::DateTime now);

private:
    Inject<IUserData> userData;
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> settingBirthdayText;
    Ref<engine::Label> confirmWindowConfirmText;
};

class ProfileBirthdaySetScenePresenter
    : public Presenter<ProfileBirthdaySetSceneView, ProfileBirthdaySetSceneModel>
{
public:
    explicit ProfileBirthdaySetScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    // The model above declares no delegates, so there is nothing to give it.
    void BindToModel() override {}
    void BindToView() override;
};
class ProfileBirthdaySetSceneLifeTimeScope
    : public MVPLifetimeScope<ProfileBirthdaySetScenePresenter, ProfileBirthdaySetSceneModel,
                              ProfileBirthdaySetSceneView>
{
    COMPONENT(ProfileBirthdaySetSceneLifeTimeScope)
};

} // namespace k7n::Profile
