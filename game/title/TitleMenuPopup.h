#pragma once

#include "client/ui/PopUp.h"

#include <functional>

namespace k7n {
class IDeleteUserUtil;
class IGameManager;
class SceneLoaderManager;
} // namespace k7n

namespace k7n::Title {

/// The title screen's menu: support, another account, and what can be deleted from this device.
class TitleMenuPopup : public PopUpBase
{
    COMPONENT(TitleMenuPopup)

public:
    using Action = Delegate<void()>;

    /// `updateTitleId` is called when the player's id may have changed, `closeAction` once, at the menu's
    /// end.
    void Open(k7n::PopUpContainer* popUpContainer, Action updateTitleId, Action closeAction);
    void CurtainCallBack() override { Close().Forget(); }
    Task<> Close();

private:
    Task<> Remove();
    Task<> RemoveAndFinish();

    void ClearCacheBtn_OnClick();
    Task<> ClearCache();
    void DeleteUserDataBtn_OnClick();
    void ConfirmDeletion();
    void DeleteUserData();
    Task<> EndDeletion();
    /// For a screen on top of the title; the menu is there again when that closes.
    void OpenOnTop(Action openScene);

    Inject<IDeleteUserUtil> deleteUserUtil;
    Inject<IGameManager> gameManager;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Ref<MainButton> deleteUserDataBtn;
    Ref<MainButton> inquiryBtn;
    Ref<MainButton> opinionBoxBtn;
    Ref<MainButton> clearCacheBtn;
    Ref<MainButton> dataLinkageBtn;
    Ref<MainButton> closeBtn;
    Ref<k7n::PopUpContainer> PopUpContainer;
    Action UpdateTitleId;
    Action FinishAction;
};

} // namespace k7n::Title
