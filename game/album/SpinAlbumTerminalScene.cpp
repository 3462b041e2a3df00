/*
 * Shows the row of albums and a few of the kept snapshots, and leads on to the screen for either.
 * The model sorts both lists and passes them to the view, which fills the cells and orders all the
 * pictures they need in one go. A tap runs through OnClickButton, which plays a short press and
 * only then calls the delegate that opens the next screen. Refresh reads everything again.
 */
#include "game/album/SpinAlbumTerminalScene.h"

#include "client/frame/ColorUtil.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/spinsets/SpinSnapPhotographManager.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/PopUp.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/anim/Tween.h"
#include "engine/core/Once.h"
#include "schema/Constants.h"

#include <algorithm>
#include <tuple>
#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(AlbumTerminalSnapContent, LoopContent, albumButton, snapImage, notSetFavoriteImage,
                   samplePicture, invitation, albumTitleText, albumSnapCountText, cover, covers)
REGISTER_COMPONENT(AlbumTerminalSnapContnetLoop, BasicLoopList)
REGISTER_COMPONENT(SpinAlbumTerminalSceneView, LobbyView, labelReturnButton, albumTerminalSnapContnetLoop,
                   spinSnapPhotographManager, transitionKeepButton, keepSnapContents, keepCountText,
                   popUpContainer)
REGISTER_COMPONENT(SpinAlbumTerminalSceneLifeTimeScope, MVPLifetimeScope)

std::vector<KeptSnap> KeptSnapsOf(const IUserData& userData)
{
    const auto all = userData.UserSpinSnapTable->GetAllSpinKeepInfoData();
    std::vector<KeptSnap> keeps(all.begin(), all.end());
    // The times are swapped between the two sides and the numbers are not, so one comparison sorts
    // times downwards and numbers upwards. Keeps 1, 4 and 2 with times 5, 9 and 9 come out as 2,
    // 4, 1.
    std::ranges::sort(keeps, [](const KeptSnap& a, const KeptSnap& b) {
        return std::tuple(b->SpinSnapshotDetail->GotDateTime, a->KeepNo) <
               std::tuple(a->SpinSnapshotDetail->GotDateTime, b->KeepNo);
    });
    return keeps;
}

/// The picture on an album's front, or none.
static engine::Shared<SpinSnapshotDetail> CoverOf(const SpinAlbumInfo& album)
{
    // The cover number may name a position where no picture lies. Find then gives null, and
    // callers have to be ready for that.
    const auto* cover = album.SpinSnapshotDetails.Find(album.CoverSnapshotPositionNo);
    return cover ? *cover : nullptr;
}

/// Of the pictures on albums that have none of their own.
constexpr engine::Color FaintSample{1, 1, 1, 0.7F};

/// What could be on the front of an empty album; neighbours show different things.
static std::string SampleFor(AlbumNo album)
{
    constexpr std::string_view Samples[] = {"panda", "coaster", "gift", "fly", "cabin", "ice", "roulette"};
    // The remainder keeps the index within the seven names and gives an album the same sample each
    // time: album 8 gets index 1, the coaster. Adding or removing a name changes the sample of
    // existing albums.
    const auto index = static_cast<std::size_t>(album) % std::size(Samples);
    return "snapshots/sample-" + std::string(Samples[index]);
}

// An album

void AlbumTerminalSnapContent::Init(const Callbacks& funcList)
{
    // Needs at least one callback in the list. The album is read from info at the time of the tap,
    // so a cell that has been given another album opens that one.
    albumButton->OnClick.Set(Bind(this, [this, open = funcList.front()] { open(info); }));
}

void AlbumTerminalSnapContent::ShowData()
{
    // Colours repeat once the list is used up: with four of them, albums 1 and 5 look alike.
    cover->SetColor(covers.at(static_cast<std::size_t>(info->AlbumNo) % covers.size()));
    const auto front = CoverOf(*info);
    // Cells are filled again and again, so both branches set what is visible; otherwise traces of
    // the album before would remain.
    snapImage->GetNode().SetActive(front != nullptr);
    notSetFavoriteImage->SetActive(!front);
    if (front)
        snapImage->SetInfo(spinUtil->SnapshotDetailToSnapshotCreateData(*front));
    else
        samplePicture->SetSprite(SampleFor(info->AlbumNo));
    // Only the first cell invites, and only while its album has no pictures; its sample is then
    // drawn in full white. An album that has pictures but no cover shows the faint sample.
    const bool isInviting = Entry() == 0 && info->SpinSnapshotDetails.empty();
    invitation->SetActive(isInviting);
    samplePicture->SetColor(isInviting ? ColorUtil::WhiteColor : FaintSample);
    albumTitleText->SetPlainText(info->AlbumName);
    albumSnapCountText->SetText(std::to_string(info->SpinSnapshotDetails.size()) + " / " +
                                std::to_string(SpinConstants::AddToAlbumCountMaximum));
}

engine::Node* AlbumTerminalSnapContnetLoop::FindButton(const Album& album) const
{
    // Cells whose entry is negative are passed over before their info is looked at. If no cell
    // shows the album, the result is null, and OnClickButton then leaves out the press.
    const auto shown = std::ranges::find_if(Contents(), [&](const Ref<LoopContent>& item) {
        return item->Entry() >= 0 && static_cast<const AlbumTerminalSnapContent&>(*item).info == album;
    });
    return shown == Contents().end() ? nullptr : &(*shown)->GetNode();
}

// The model

void SpinAlbumTerminalSceneModel::AfterBind()
{
    UpdateInfoList();
    Model::AfterBind();
}

void SpinAlbumTerminalSceneModel::UpdateInfoList()
{
    const auto all = userData->UserSpinSnapTable->GetAllSpinAlbumInfoData();
    std::vector<Album> albums(all.begin(), all.end());
    // Sorted by number, so the row keeps its order whatever order the table yields.
    std::ranges::sort(albums, {}, [](const Album& album) { return album->AlbumNo; });
    RefreshInfoListAction(albums, KeptSnapsOf(*userData));
}

void SpinAlbumTerminalSceneModel::OpenSpinAlbumKeepScene()
{
    sceneLoaderManager->OpenSpinAlbumKeepScene();
}

void SpinAlbumTerminalSceneModel::OpenSpinAlbumScene(AlbumNo albumNo)
{
    sceneLoaderManager->OpenSpinAlbumScene(SpinAlbumSceneDataPack{albumNo});
}

// The view

void SpinAlbumTerminalSceneView::Initialize()
{
    dataPack = &sceneDataPack->GetData<SpinAlbumTerminalSceneDataPack>();
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    // The delegate is read at the tap, not here, as it may be bound after Initialize.
    transitionKeepButton->OnClick.Set(Bind(this, [this] {
        OnClickButton(&transitionKeepButton->GetNode(), OpenSpinAlbumKeepSceneAction).Forget();
    }));
    albumTerminalSnapContnetLoop->Init(
        {}, {Bind(this, [this](const Album& album) {
            // The album number is copied into the action, because that runs only after the press
            // animation, when the reference to the album may no longer hold.
            OnClickButton(albumTerminalSnapContnetLoop->FindButton(album),
                          Bind(this, [this, no = album->AlbumNo] { OpenSpinAlbumSceneAction(no); }))
                .Forget();
        })});
    SetBg();
}

void SpinAlbumTerminalSceneView::AfterBind()
{
    LobbyView::AfterBind();
    defaultCanvasFadeController->Show().Forget();
    tutorialUtil->OpenTutorialSlide(TutorialSlideCode::SpinAlbum, popUpContainer);
}

void SpinAlbumTerminalSceneView::Refresh()
{
    UpdateInfoListAction();
    SetBg();
}

void SpinAlbumTerminalSceneView::RefreshInfoList(const std::vector<Album>& albums,
                                                 const std::vector<KeptSnap>& keeps)
{
    auto& list = *albumTerminalSnapContnetLoop;
    // Only a list without entries is filled from scratch; one that already shows albums goes
    // through Follow when the screen is refreshed.
    list.InfoList().empty() ? list.RefreshInfoList(albums) : list.Follow(albums);
    keepCountText->SetText(std::to_string(keeps.size()));
    std::vector<ISpinUtil::Snapshot> wanted;
    // Albums without a cover and cards without a snapshot add nothing, so the photograph manager
    // gets only pictures that exist.
    const auto want = [&](const engine::Shared<SpinSnapshotDetail>& detail) {
        if (detail)
            wanted.push_back(spinUtil->SnapshotDetailToSnapshotCreateData(*detail));
    };
    for (const Album& album : albums)
        want(CoverOf(*album));
    // Runs over the cards, not the snapshots, so that cards left over are emptied. With three
    // cards and one snapshot, the first shows it and the other two get null.
    for (std::size_t i = 0; i < keepSnapContents.size(); ++i) {
        const auto detail = i < keeps.size() ? keeps[i]->SpinSnapshotDetail : nullptr;
        keepSnapContents[i]->SetInfo({detail, SnapContentLayout::RemoveTagText});
        want(detail);
    }
    // Covers and kept snapshots go out in a single call, the covers first.
    spinSnapPhotographManager->CaptureSnap(std::move(wanted)).Forget();
}

Task<> SpinAlbumTerminalSceneView::OnClickButton(Ref<engine::Node> button, Delegate<void()> action)
{
    // The album cells and the keep button share this flag, so tapping two of them in quick
    // succession opens just one screen.
    const engine::Once turn(isTransitioning);
    if (!turn)
        co_return;
    const TouchBlock::Hold hold;
    PlaySE(CommonSE::Select);
    if (button) {
        // The press is measured from the button's own scale and ends there. At scale 1 it shrinks
        // to 0.96 in 1/15 second and grows back in 0.1, so the action follows after about 0.17
        // seconds.
        const float scale = button->Scale().x;
        engine::Sequence press;
        press.Append(engine::Tweens::Scale(button, 0.96F * scale, 1.0F / 15).SetEase(engine::Ease::Linear))
            .Append(engine::Tweens::Scale(button, scale, 0.1F).SetEase(engine::Ease::Linear))
            .SetTarget(this);
        co_await press.Wait();
    }
    action();
}

// Connecting

void SpinAlbumTerminalScenePresenter::BindToModel()
{
    model->RefreshInfoListAction = Bind(view, &SpinAlbumTerminalSceneView::RefreshInfoList);
}

void SpinAlbumTerminalScenePresenter::BindToView()
{
    using Model = SpinAlbumTerminalSceneModel;
    view->UpdateInfoListAction = Bind(model, &Model::UpdateInfoList);
    view->OpenSpinAlbumKeepSceneAction = Bind(model, &Model::OpenSpinAlbumKeepScene);
    view->OpenSpinAlbumSceneAction = Bind(model, &Model::OpenSpinAlbumScene);
    view->ReturnSceneAction = Bind(model, [model = model] { model->ReturnScene().Forget(); });
}

} // namespace k7n::Spin
