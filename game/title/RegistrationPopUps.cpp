/*
 * Shows the terms, takes two names and has them confirmed, after which the player is signed up and
 * the names are sent. Each pop-up receives its callbacks in Open and answers through them, so the
 * caller decides what comes next. Names travel by value from one pop-up to the other, because the
 * first is leaving when the second needs them.
 */
#include "game/title/RegistrationPopUps.h"

#include "client/assets/TableDataManager.h"
#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/AccountUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/TextWidgets.h"
#include "client/user/ParamUtil.h"
#include "engine/ui/InputField.h"

namespace k7n::Title {

REGISTER_COMPONENT(TitleTermsConfirmationPopUp, QuestionPopUp, longTextScrollView)
REGISTER_COMPONENT(TitleUserRegisterPopUp, QuestionPopUp, userNameText, userNameCountText, heroinNameText,
                   heroinNameCountText, heroinLastNameText)
REGISTER_COMPONENT(TitleUserRegisterConfirmPopUp, QuestionPopUp, userNameText, heroinNameText,
                   heroinLastNameText)

// The terms

Task<> TitleTermsConfirmationPopUp::Open(Action okCallBack, Action cancelCallBack)
{
    // Set before the load, so that Close already has an answer to give when the load fails.
    SetAnswers(std::move(okCallBack), std::move(cancelCallBack));
    if (co_await LoadTerms())
        OpenWindow().Forget();
    else
        Close();
}

Task<bool> TitleTermsConfirmationPopUp::LoadTerms()
{
    // Lives as long as this coroutine's body, so it goes away on success, failure and cancellation
    // alike.
    const LoadingIndicator indicator(*gameManager);
    // Ordinary errors become false, which Open treats as a refusal. A cancellation passes through
    // instead, so that Open doesn't go on to Close.
    try {
        if (!co_await tableDataManager->LoadMasterData(true, DestroyToken()))
            co_return false;
        co_await longTextScrollView->SetLongText(textUtil.Get(), TermsText);
        co_return true;
    } catch (const engine::OperationCanceled&) {
        throw; // The title has been left.
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("the terms can't be shown: ") + e.what());
        co_return false;
    }
}

// The names

void TitleUserRegisterPopUp::Open(NamesAction openUserRegisterPopUpConfirm, Action cancelAction)
{
    // The yes stays empty here, because okBtn gets its own handler below, which reads the fields
    // at the moment of the tap.
    SetAnswers({}, std::move(cancelAction));
    okBtn->OnClick.Set({this, [this, confirm = std::move(openUserRegisterPopUpConfirm)] {
                            // Both texts and the callback are copied into the answer, so it needs
                            // nothing from the fields when Leave runs it.
                            const auto answer =
                                Lasting([=, user = userNameText->Text(), heroin = heroinNameText->Text()] {
                                    confirm(user, heroin);
                                });
                            Leave(answer).Forget();
                        }});
    // Ties a field to its counter. The handlers keep copies of both references, as they are called
    // long after this function has ended. The direct Count gives the counter its first text before
    // anything is typed.
    const auto check = [this](const Ref<engine::InputField>& field, const Ref<engine::Label>& counter) {
        field->onValueChanged.Add(
            {this, [this, field, counter](const std::string&) { Count(*field, *counter); }});
        field->onEndEdit.Add({this, [this, field](const std::string&) { CheckName(*field); }});
        Count(*field, *counter);
    };
    check(userNameText, userNameCountText);
    check(heroinNameText, heroinNameCountText);
    heroinNameText->SetText(IParamUtil::DefaultHeroineFirstName);
    heroinLastNameText->SetText(IParamUtil::DefaultHeroineLastName);
    OpenWindow().Forget();
    // The player's name may still be empty, and then the button starts hidden in spite of the
    // default heroine name.
    CheckOkBtn();
}

/// A name that won't do is taken out; the player has been told why.
void TitleUserRegisterPopUp::CheckName(engine::InputField& field)
{
    const std::string words[] = {field.Text()};
    if (textUtil->CheckAlertWords(words, TextType::UserNameAndHeroineName))
        field.SetText("");
}

void TitleUserRegisterPopUp::Count(const engine::InputField& field, engine::Label& counter)
{
    // A text of length 3 in a field with limit 10 gives 3/10. Each recount also checks the button,
    // which depends on both fields.
    counter.SetText(std::to_string(Util::TextLength(field.Text())) + "/" +
                    std::to_string(field.CharacterLimit()));
    CheckOkBtn();
}

void TitleUserRegisterPopUp::CheckOkBtn()
{
    if (userNameText->Text().empty() || heroinNameText->Text().empty())
        okBtn->HideButton();
    else
        okBtn->ShowButton();
}

// The registration

void TitleUserRegisterConfirmPopUp::Open(std::string userName, std::string heroinName, Actions actions)
{
    userNameText->SetPlainText(userName);
    heroinNameText->SetPlainText(heroinName);
    heroinLastNameText->SetText(IParamUtil::DefaultHeroineLastName);
    // It comes after this pop-up has closed, while `Leave` still holds its memory.
    QuestionPopUp::Open(Lasting([=, this] { Register(userName, heroinName, actions).Forget(); }),
                        Lasting([=] {
                            // A no runs both actions, while a failed registration runs only
                            // CancelAction, so other names are asked for only after a no.
                            actions.CancelAction();
                            actions.ReturnPopUpAction();
                        }));
}

/// The game server may have lost its answer, or the app may have ended in the middle: then the account is
/// there already, and only the names are still to be told.
Task<> TitleUserRegisterConfirmPopUp::Register(std::string userName, std::string heroinName, Actions actions)
{
    // The names are sent only after a successful sign-up. Another attempt begins with SignUp
    // again, even if the last one failed at the names.
    if (co_await accountUtil->SignUp() && co_await tutorialUtil->SetPlayerName(userName, heroinName))
        actions.Confirm();
    else
        actions.CancelAction();
}

} // namespace k7n::Title
