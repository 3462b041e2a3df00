#pragma once

#include "client/frame/packs/Spin.h"
#include "client/net/Api.h"
#include "client/spinui/LobbyScreen.h"
#include "client/ui/PopUp.h"
#include "game/album/AlbumGrid.h"

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace k7n {
class IGameManager;
class ITextUtil;
class IUserData;
class LabelReturnButton;
class SceneLoaderManager;
} // namespace k7n

/// One album: its name, its pictures and their order.
namespace k7n::Spin {

class SpinAlbumSceneModel : public LobbyModel
{
public:
    Delegate<void(const std::vector<AlbumSnap>&)> RefreshInfoListAction;
    Delegate<void(const std::string&)> ShowAlbumNameAction;
    Delegate<void(const std::string&)> CreateAlbumNameChangePopUpAction;
    Delegate<void()> ShowOrderAction;

    void Initialize() override;
    void AfterBind() override;
    /// From the player's data, whose pictures may be others now.
    void SetAlbumSnapList();
    void SetCurrentAlbumName(const std::string& name);
    void OpenAlbumNameChangePopUp() { CreateAlbumNameChangePopUpAction(shown->currentAlbumName); }
    void SetSnapshotFavorite(std::uint32_t posNo);
    void OpenSpinSnapPreviewScene(const AlbumSnap& snap);
    Task<> SpinSnapshotRearrangeAPI(std::vector<AlbumSnap> order);
    /// Tells the server of another name or cover; then the player may go.
    Task<> Leave();
    /// For whoever closes the screen without asking it.
    void KeepChanges();

private:
    k7n::AlbumNo AlbumNo() { return sceneDataPack->GetData<SpinAlbumSceneDataPack>().AlbumNo; }
    /// As the player wants it; the server learns of it later. Part of the screen's arguments.
    struct Album
    {
        std::string currentAlbumName;
        engine::Text savedName; ///< With which he began; and its cover.
        std::uint32_t savedCover = 0;
        std::vector<AlbumSnap> albumSnapDataList;
        bool isCoverChosen = false; ///< Since it was opened.
    };
    void KeepCover(const std::vector<AlbumSnap>& before);
    Task<ApiOutcome> SpinAlbumEditAPI();

    Inject<IUserData> userData;
    Inject<IApiManager> apiManager;
    Inject<SceneLoaderManager> sceneLoaderManager;
    Album* shown = nullptr;
    bool isBusy = false;
    bool isSettled = false;
};

class SpinAlbumSceneView : public LobbyView
{
    COMPONENT(SpinAlbumSceneView)

public:
    Delegate<void(const std::string&)> SetCurrentAlbumNameAction;
    Delegate<void()> OpenAlbumNameChangePopUpAction;
    Delegate<void(const AlbumSnap&)> OpenSpinSnapPreviewSceneAction;
    Delegate<void(std::vector<AlbumSnap>)> SpinSnapshotRearrangeAPIAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void()> KeepChangesAction;

    void Initialize() override;
    void AfterBind() override;
    void RefreshInfoList(const std::vector<AlbumSnap>& snaps);
    void ShowAlbumName(const std::string& name);
    void ShowOrder() { albumSnapContentLoop->UpdateContentList(); }
    void CreateAlbumNameChangePopUp(const std::string& name);

protected:
    void OnDestroy() override;

private:
    void SetSortLayout();
    void SaveSort();
    void ShowSortMode(bool value);

    Inject<IGameManager> gameManager;

    Ref<LabelReturnButton> labelReturnButton;
    Ref<engine::Label> albumNameText;
    Ref<engine::Label> snapCountText;
    Ref<AlbumSnapContentLoop> albumSnapContentLoop;
    Ref<AlbumSnapContent> sortedContent;
    Ref<SnapDrag> snapDrag;
    Ref<MainButton> albumNameChangeButton;
    Ref<MainButton> albumSortButton;
    Ref<MainButton> albumSortFinishButton;
    Ref<engine::Node> sortCurtain; ///< Over all that can't be used meanwhile.
    Ref<PopUpContainer> popUpContainer;
    Ref<engine::Node> noSnapObj;
    bool isSort = false;
};

class SpinAlbumScenePresenter : public Presenter<SpinAlbumSceneView, SpinAlbumSceneModel>,
                                public ISpinAlbumScenePresenter
{
public:
    explicit SpinAlbumScenePresenter(Container& scope) : Presenter(scope) {}
    void SetSnapshotFavorite(std::uint32_t positionNo) override { model->SetSnapshotFavorite(positionNo); }
    void Refresh() override
    {
        Presenter::Refresh();
        model->SetAlbumSnapList();
    }

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SpinAlbumSceneLifeTimeScope
    : public MVPLifetimeScope<SpinAlbumScenePresenter, SpinAlbumSceneModel, SpinAlbumSceneView>
{
    COMPONENT(SpinAlbumSceneLifeTimeScope)
};

/// An album gets another name.
class AlbumNameChangePopUp : public PopUpBase
{
    COMPONENT(AlbumNameChangePopUp)

public:
    void Init(const std::string& oldAlbumName, Delegate<void(const std::string&)> newOnSaveAlbumName);
    void CurtainCallBack() override { Leave().Forget(); }

private:
    /// False for a name that the game doesn't allow: the old one is back then.
    bool OnEndEditAlbumName();
    void ShowLength();
    void SaveAlbumName();

    Inject<ITextUtil> textUtil;
    Delegate<void(const std::string&)> onSaveAlbumName;
    Ref<engine::Label> oldAlbumNameText;
    Ref<engine::InputField> newAlbumNameInputField;
    Ref<engine::Label> newAlbumNameCountText;
    Ref<MainButton> cancelButton;
    Ref<MainButton> okButton;
    std::string currentAlbumName;
};

} // namespace k7n::Spin
