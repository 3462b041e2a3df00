/*
 * Declares the screen from which the player reaches the albums and the kept snapshots, along with
 * the cell for one album and the row that holds such cells. The model sends both lists together
 * through one delegate, and the view answers with an album number or a plain call. KeptSnapsOf
 * stands apart from the classes, so the screen for kept snapshots sorts its list the same way.
 */
#pragma once

#include "client/frame/packs/Spin.h"
#include "client/spinui/LobbyScreen.h"
#include "client/spinui/SnapCard.h"
#include "client/spinui/SnapList.h"

namespace k7n {
// This header names these classes only in Inject, in Ref or as a reference, so the full types are
// included in the .cpp.
class ITutorialUtil;
class IUserData;
class LabelReturnButton;
class PopUpContainer;
class SceneLoaderManager;
} // namespace k7n

/// All albums, and the newest of the snapshots that lie in none yet.
namespace k7n::Spin {

using Album = engine::Shared<SpinAlbumInfo>;

/// The newest first; of the same time, the lower number.
std::vector<KeptSnap> KeptSnapsOf(const IUserData& userData);

class AlbumTerminalSnapContent : public LoopContentBase<Album>
{
    COMPONENT(AlbumTerminalSnapContent)

public:
    void Init(const Callbacks& funcList) override;
    // Fills the whole cell from info and Entry(), so it has to set each part anew for whichever
    // album the cell now holds.
    void ShowData();

private:
    Inject<ISpinUtil> spinUtil;
    Ref<MainButton> albumButton;
    Ref<SpinSnapImageContent> snapImage;
    Ref<engine::Node> notSetFavoriteImage;
    // Stands in for the cover when the album has none, at full strength only together with the
    // invitation.
    Ref<engine::Image> samplePicture;
    Ref<engine::Node> invitation; ///< On the first album, as long as it is empty.
    Ref<engine::Label> albumTitleText;
    Ref<engine::Label> albumSnapCountText;
    Ref<engine::BoxGraphic> cover;
    // Starts with one colour and must not become empty, since ShowData divides by its size.
    std::vector<engine::Color> covers{engine::Color()}; ///< Their colours, one after another.
};

class AlbumTerminalSnapContnetLoop
    : public ShowingList<ContentLoopHorizontal<Album>, AlbumTerminalSnapContent>
{
    COMPONENT(AlbumTerminalSnapContnetLoop)

public:
    /// What shows that album.
    engine::Node* FindButton(const Album& album) const;
};

class SpinAlbumTerminalSceneModel : public LobbyModel
{
public:
    // Both lists travel together because the view asks for the pictures of both at once.
    Delegate<void(const std::vector<Album>&, const std::vector<KeptSnap>&)> RefreshInfoListAction;

    void Initialize() override {}
    void AfterBind() override;
    void UpdateInfoList();
    void OpenSpinAlbumKeepScene();
    void OpenSpinAlbumScene(AlbumNo albumNo);

private:
    Inject<IUserData> userData;
    Inject<SceneLoaderManager> sceneLoaderManager;
};

class SpinAlbumTerminalSceneView : public LobbyView
{
    COMPONENT(SpinAlbumTerminalSceneView)

public:
    Delegate<void()> UpdateInfoListAction;
    Delegate<void()> ReturnSceneAction;
    Delegate<void()> OpenSpinAlbumKeepSceneAction;
    Delegate<void(AlbumNo)> OpenSpinAlbumSceneAction;

    void Initialize() override;
    void AfterBind() override;
    void Refresh() override;
    void RefreshInfoList(const std::vector<Album>& albums, const std::vector<KeptSnap>& keeps);

protected:
    // The flag is kept in the screen's arguments, not in the view. Both methods need dataPack, so
    // they can't be called before Initialize has set it.
    bool IsHideUI() const override { return dataPack->IsHideUI; }
    void KeepIsHideUI(bool value) override { dataPack->IsHideUI = value; }

private:
    // A null button is allowed: the press is then left out and the action runs at once. Calls made
    // while another is running are dropped.
    Task<> OnClickButton(Ref<engine::Node> button, Delegate<void()> action);

    Inject<ISpinUtil> spinUtil;
    Inject<ITutorialUtil> tutorialUtil;

    Ref<LabelReturnButton> labelReturnButton;
    Ref<AlbumTerminalSnapContnetLoop> albumTerminalSnapContnetLoop;
    Ref<SpinSnapPhotographManager> spinSnapPhotographManager;
    Ref<MainButton> transitionKeepButton;
    // How many cards there are decides how many of the newest snapshots are shown; the count text
    // still gives the number of all.
    std::vector<Ref<SpinSnapContent>> keepSnapContents;
    Ref<engine::Label> keepCountText;
    Ref<PopUpContainer> popUpContainer;
    // Points into the screen's arguments, which the view doesn't own; null until Initialize.
    SpinAlbumTerminalSceneDataPack* dataPack = nullptr;
    // Held by OnClickButton from the tap until its action has run.
    bool isTransitioning = false;
};

class SpinAlbumTerminalScenePresenter
    : public Presenter<SpinAlbumTerminalSceneView, SpinAlbumTerminalSceneModel>
{
public:
    explicit SpinAlbumTerminalScenePresenter(Container& scope) : Presenter(scope) {}

protected:
    void BindToModel() override;
    void BindToView() override;
};

class SpinAlbumTerminalSceneLifeTimeScope
    : public MVPLifetimeScope<SpinAlbumTerminalScenePresenter, SpinAlbumTerminalSceneModel,
                              SpinAlbumTerminalSceneView>
{
    COMPONENT(SpinAlbumTerminalSceneLifeTimeScope)
};

} // namespace k7n::Spin
