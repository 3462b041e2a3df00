/*
 * Runs the title's menu, whose buttons open other scenes or lead through chains of question
 * pop-ups. Clearing the files and deleting the player's data take the menu away in the course of
 * their chain, and FinishAction tells the opener that the menu is done. Open stores the container
 * and both actions, so it has to come before the handlers can run.
 */
#include "game/title/TitleMenuPopup.h"

#include "client/downloads/ClearCachePopUps.h"
#include "client/frame/packs/Menu.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "game/title/QuestionPopUps.h"

namespace k7n::Title {

REGISTER_COMPONENT(TitleMenuPopup, PopUpBase, deleteUserDataBtn, inquiryBtn, opinionBoxBtn, clearCacheBtn,
                   dataLinkageBtn, closeBtn)

void TitleMenuPopup::Open(k7n::PopUpContainer* popUpContainer, Action updateTitleId, Action closeAction)
{
    using GlobalMenu::SupportPopUpOpentype;
    // This member hides the type of the same name, hence the k7n:: in the parameter list.
    PopUpContainer = popUpContainer;
    UpdateTitleId = std::move(updateTitleId);
    FinishAction = std::move(closeAction);
    const auto bind = [this](const Ref<MainButton>& button, Action action) {
        button->OnClick.Set({this, std::move(action)});
    };
    // Builds the same handler for both support buttons. The type is captured by value in both
    // lambdas, because they run after Open has returned.
    const auto support = [this](SupportPopUpOpentype type) {
        return Bind(this, [this, type] {
            OpenOnTop(Bind(this, [this, type] { sceneLoaderManager->OpenSupportPopUpScene(type); }));
        });
    };
    bind(deleteUserDataBtn, Bind(this, [this] { DeleteUserDataBtn_OnClick(); }));
    bind(clearCacheBtn, Bind(this, [this] { ClearCacheBtn_OnClick(); }));
    bind(inquiryBtn, support(SupportPopUpOpentype::Inquiry));
    bind(opinionBoxBtn, support(SupportPopUpOpentype::OpinionBox));
    bind(dataLinkageBtn, Bind(this, [this] {
             OpenOnTop(Bind(this, [this] {
                 sceneLoaderManager->OpenScene("AccountLoginScene", LoadSceneMode::Additive);
             }));
         }));
    bind(closeBtn, Bind(this, [this] { Close().Forget(); }));
    OpenWindow().Forget();
}

Task<> TitleMenuPopup::Remove()
{
    co_await Leave();
}

Task<> TitleMenuPopup::Close()
{
    // A further tap while the menu is leaving must not play the sound or finish a second time.
    if (IsLeaving())
        co_return;
    PlaySE(CommonSE::Close);
    co_await RemoveAndFinish();
}

Task<> TitleMenuPopup::RemoveAndFinish()
{
    // The opener hears of the end only after the menu has left.
    co_await Remove();
    FinishAction();
}

void TitleMenuPopup::OpenOnTop(Action openScene)
{
    PlaySE(CommonSE::Open);
    MakeRoom(std::move(openScene));
}

// The downloaded files

void TitleMenuPopup::ClearCacheBtn_OnClick()
{
    PlaySE(CommonSE::Open);
    PopUpContainer->CreatePopup<TitleClearCachePopUp>()->Open(Bind(this, [this] { ClearCache().Forget(); }));
}

Task<> TitleMenuPopup::ClearCache()
{
    PlaySE(CommonSE::Open);
    // The menu leaves before the progress pop-up is created. That one is awaited, so the notice of
    // completion appears only when the deletion is over.
    co_await Remove();
    co_await PopUpContainer->CreatePopup<TitleClearingCachePopUp>()->Open(CacheType::All);
    PopUpContainer->CreatePopup<TitleClearCacheCompletePopUp>()->Open();
    // Doesn't wait for the player to answer the notice.
    FinishAction();
}

// The player's data

void TitleMenuPopup::DeleteUserDataBtn_OnClick()
{
    PlaySE(CommonSE::Open);
    PopUpContainer->CreatePopup<TitleDeleteUserDataPopup>()->Open(Bind(this, [this] { ConfirmDeletion(); }));
}

void TitleMenuPopup::ConfirmDeletion()
{
    PlaySE(CommonSE::Open);
    // A no to this second question takes the whole menu away, not just the question.
    PopUpContainer->CreatePopup<TitleDeleteUserDataConfirmPopUp>()->Open(
        Bind(this, [this] { DeleteUserData(); }), Bind(this, [this] { RemoveAndFinish().Forget(); }));
}

void TitleMenuPopup::DeleteUserData()
{
    PlaySE(CommonSE::Open);
    deleteUserUtil->DeleteUser();
    // Comes after the deletion call, so that the title isn't brought up to date too early.
    UpdateTitleId();
    PopUpContainer->CreatePopup<TitleDeleteUserDataCompletePopUp>()->Open(
        Bind(this, [this] { EndDeletion().Forget(); }));
    // The opener is told while the notice is still open. EndDeletion removes the menu later and
    // therefore uses Remove, not RemoveAndFinish, which would call this again.
    FinishAction();
}

Task<> TitleMenuPopup::EndDeletion()
{
    co_await Remove();
    gameManager->DateChangeCheck();
}

} // namespace k7n::Title
