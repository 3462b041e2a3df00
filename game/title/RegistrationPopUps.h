#pragma once

#include "client/ui/QuestionPopUp.h"

#include <string>

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace k7n {
class IAccountUtil;
class IGameManager;
class ITableDataManager;
class ITextUtil;
class ITutorialUtil;
class LongTextScrollView;
} // namespace k7n

/// What a new player goes through before the tutorial: the terms, the names, and once more the names.
namespace k7n::Title {

class TitleTermsConfirmationPopUp : public QuestionPopUp
{
    COMPONENT(TitleTermsConfirmationPopUp)

public:
    /// Opens with the newest text. If there is none to be had, it counts as declined.
    Task<> Open(Action okCallBack, Action cancelCallBack);

private:
    static constexpr int TermsText = 90300001;

    Task<bool> LoadTerms();

    Inject<IGameManager> gameManager;
    Inject<ITableDataManager> tableDataManager;
    Inject<ITextUtil> textUtil;
    Ref<LongTextScrollView> longTextScrollView;
};

class TitleUserRegisterPopUp : public QuestionPopUp
{
    COMPONENT(TitleUserRegisterPopUp)

public:
    using NamesAction = Delegate<void(std::string userName, std::string heroinName)>;
    void Open(NamesAction openUserRegisterPopUpConfirm, Action cancelAction);

private:
    void CheckName(engine::InputField& field);
    void Count(const engine::InputField& field, engine::Label& counter);
    void CheckOkBtn();

    Inject<ITextUtil> textUtil;
    Ref<engine::InputField> userNameText;
    Ref<engine::Label> userNameCountText;
    Ref<engine::InputField> heroinNameText;
    Ref<engine::Label> heroinNameCountText;
    Ref<engine::Label> heroinLastNameText;
};

/// Its yes registers the player.
class TitleUserRegisterConfirmPopUp : public QuestionPopUp
{
    COMPONENT(TitleUserRegisterConfirmPopUp)

public:
    struct Actions
    {
        Action Confirm;           ///< The player is registered.
        Action CancelAction;      ///< No, or the registration has failed.
        Action ReturnPopUpAction; ///< No: other names. Comes when the pop-up is gone.
    };
    void Open(std::string userName, std::string heroinName, Actions actions);

private:
    Task<> Register(std::string userName, std::string heroinName, Actions actions);

    Inject<IAccountUtil> accountUtil;
    Inject<ITutorialUtil> tutorialUtil;
    Ref<engine::Label> userNameText;
    Ref<engine::Label> heroinNameText;
    Ref<engine::Label> heroinLastNameText;
};

} // namespace k7n::Title
