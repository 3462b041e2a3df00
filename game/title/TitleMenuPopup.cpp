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
    PopUpContainer = popUpContainer;
    UpdateTitleId = std::move(updateTitleId);
    FinishAction = std::move(closeAction);
    const auto bind = [this](const Ref<MainButton>& button, Action action) {
        button->OnClick.Set({this, std::move(action)});
    };
    const auto support = [this](SupportPopUpOpentype type) {
        return Bind(this, [this, type] {
            OpenOnTop(Bind(this, [this, type] { sceneLoaderManager->OpenSupportPopUpScene(type); })).Forget();
        });
    };
    bind(deleteUserDataBtn, Bind(this, [this] { DeleteUserDataBtn_OnClick().Forget(); }));
    bind(clearCacheBtn, Bind(this, [this] { ClearCacheBtn_OnClick().Forget(); }));
    bind(inquiryBtn, support(SupportPopUpOpentype::Inquiry));
    bind(opinionBoxBtn, support(SupportPopUpOpentype::OpinionBox));
    bind(dataLinkageBtn, Bind(this, [this] {
             OpenOnTop(Bind(this, [this] {
                 sceneLoaderManager->OpenScene("AccountLoginScene", LoadSceneMode::Additive);
             })).Forget();
         }));
    bind(closeBtn, Bind(this, [this] { Close().Forget(); }));
    Open();
}

void TitleMenuPopup::Open()
{
    isHidden = false;
    OpenWindow().Forget();
}

/// False when the menu is on its way out already. Otherwise it waits, unseen, below the pop-ups to come.
Task<bool> TitleMenuPopup::Hide()
{
    if (IsLeaving() || std::exchange(isHidden, true))
        co_return false;
    PlaySE(CommonSE::Open);
    co_await CloseWindow();
    co_return true;
}

Task<> TitleMenuPopup::Remove()
{
    co_await Leave();
}

template <class T>
T* TitleMenuPopup::CreatePopup()
{
    return PopUpContainer->CreatePopup<T>(PopUpLayer);
}

Task<> TitleMenuPopup::Close()
{
    if (IsLeaving() || isHidden)
        co_return;
    PlaySE(CommonSE::Close);
    co_await RemoveAndFinish();
}

Task<> TitleMenuPopup::RemoveAndFinish()
{
    co_await Remove();
    FinishAction();
}

Task<> TitleMenuPopup::OpenOnTop(Action openScene)
{
    PlaySE(CommonSE::Open);
    co_await PopUpContainer->ApplyCurrentRootPopupBlur(false, false);
    openScene();
}

// The downloaded files

Task<> TitleMenuPopup::ClearCacheBtn_OnClick()
{
    if (co_await Hide())
        CreatePopup<TitleClearCachePopUp>()->Open(Bind(this, [this] { ClearCache().Forget(); }),
                                                  Bind(this, [this] { Open(); }));
}

Task<> TitleMenuPopup::ClearCache()
{
    PlaySE(CommonSE::Open);
    co_await Remove();
    co_await CreatePopup<TitleClearingCachePopUp>()->Open(CacheType::All);
    CreatePopup<TitleClearCacheCompletePopUp>()->Open();
    FinishAction();
}

// The player's data

Task<> TitleMenuPopup::DeleteUserDataBtn_OnClick()
{
    if (co_await Hide())
        CreatePopup<TitleDeleteUserDataPopup>()->Open(Bind(this, [this] { ConfirmDeletion(); }),
                                                      Bind(this, [this] { Open(); }));
}

void TitleMenuPopup::ConfirmDeletion()
{
    PlaySE(CommonSE::Open);
    CreatePopup<TitleDeleteUserDataConfirmPopUp>()->Open(Bind(this, [this] { DeleteUserData(); }),
                                                         Bind(this, [this] { RemoveAndFinish().Forget(); }));
}

void TitleMenuPopup::DeleteUserData()
{
    PlaySE(CommonSE::Open);
    deleteUserUtil->DeleteUser();
    UpdateTitleId();
    CreatePopup<TitleDeleteUserDataCompletePopUp>()->Open(Bind(this, [this] { EndDeletion().Forget(); }));
    FinishAction();
}

Task<> TitleMenuPopup::EndDeletion()
{
    co_await Remove();
    gameManager->DateChangeCheck();
}

} // namespace k7n::Title
