#pragma once

#include "client/frame/packs/Menu.h"
#include "client/ui/QuestionPopUp.h"

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace k7n {
class IAccountUtil;
class ITextUtil;
class IUserData;
class LongTextScrollView;
class SimpleToggle;
} // namespace k7n

/// What the support screen and the title's menu open: one window each.
namespace k7n::GlobalMenu {

/// A question to the support, on its own page. Whoever asks may send along what helps with the answer.
class InquiryPopUp : public QuestionPopUp
{
    COMPONENT(InquiryPopUp)

public:
    void Open(Action closed);

private:
    /// With what was chosen.
    std::string Page() const;

    Inject<IUserData> userData;
    Ref<SimpleToggle> userIdToggle;
    Ref<SimpleToggle> appVersionToggle;
    Ref<SimpleToggle> osVersionToggle;
    Ref<SimpleToggle> terminalToggle;
};

class OpinionBoxPopUp : public QuestionPopUp
{
    COMPONENT(OpinionBoxPopUp)
};

/// Terms, rights, and what becomes of the players' data.
class SupportTextPopUp : public QuestionPopUp
{
    COMPONENT(SupportTextPopUp)

public:
    Task<> Open(int titleId, int textId, Action closed);

private:
    Inject<ITextUtil> textUtil;
    Ref<engine::Label> titleText;
    Ref<LongTextScrollView> longTextScrollView;
};

/// Ends the account, once the player has written that he means it.
class AccountDeletePopUp : public QuestionPopUp
{
    COMPONENT(AccountDeletePopUp)

public:
    void Open(Action deleted, Action closed);

private:
    void TextCheck();
    Task<> DeleteAccount(Action deleted);

    Inject<IAccountUtil> accountUtil;
    Ref<engine::Label> accountDeleteSampleText; ///< What has to be written.
    Ref<engine::InputField> inputField;
    Ref<engine::Node> errorMessage;
    bool isDeleting = false;
};
class AccountDeletedPopUp : public QuestionPopUp
{
    COMPONENT(AccountDeletedPopUp)
};

class SupportPopUpSceneModel : public Model
{
public:
    void Initialize() override {}
};

class SupportPopUpSceneView : public View
{
    COMPONENT(SupportPopUpSceneView)

public:
    void Initialize() override {}
    void AfterBind() override;

private:
    void Leave();

    Ref<PopUpContainer> popUpContainer;
};

class SupportPopUpScenePresenter : public Presenter<SupportPopUpSceneView, SupportPopUpSceneModel>
{
public:
    explicit SupportPopUpScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override {}
    void BindToView() override {}
};
class SupportPopUpSceneLifeTimeScope
    : public MVPLifetimeScope<SupportPopUpScenePresenter, SupportPopUpSceneModel, SupportPopUpSceneView>
{
    COMPONENT(SupportPopUpSceneLifeTimeScope)
};

} // namespace k7n::GlobalMenu
