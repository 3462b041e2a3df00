/*
 * Shows one album and lets the player rename it, order its pictures and open them. Changes reach
 * the server at two different times: a new order as soon as sorting is finished, but a name or
 * cover only on Leave, or in KeepChanges if the view is destroyed before that. Until then they
 * live in shown, which belongs to the screen's arguments. The view's delegates, set in BindToView,
 * carry the player's actions to the model, which answers through those set in BindToModel.
 */
#include "game/album/SpinAlbumScene.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Buttons.h"
#include "client/ui/Curtains.h"
#include "client/ui/MainButton.h"
#include "client/ui/Sound.h"
#include "client/ui/TouchBlock.h"
#include "client/user/UserData.h"
#include "client/user/UserTables.h"
#include "engine/core/Once.h"
#include "engine/ui/InputField.h"
#include "schema/Constants.h"

#include <algorithm>
#include <utility>

namespace k7n::Spin {

REGISTER_COMPONENT(SpinAlbumSceneView, LobbyView, labelReturnButton, albumNameText, snapCountText,
                   albumSnapContentLoop, sortedContent, snapDrag, albumNameChangeButton, albumSortButton,
                   albumSortFinishButton, sortCurtain, popUpContainer, noSnapObj)
REGISTER_COMPONENT(SpinAlbumSceneLifeTimeScope, MVPLifetimeScope)
REGISTER_COMPONENT(AlbumNameChangePopUp, PopUpBase, oldAlbumNameText, newAlbumNameInputField,
                   newAlbumNameCountText, cancelButton, okButton)

// The model

void SpinAlbumSceneModel::Initialize()
{
    // Points into the screen's arguments rather than at a copy, so unsaved changes are written
    // where the arguments keep them.
    shown = &sceneDataPack->Kept<Album>();
    const auto album = userData->UserSpinSnapTable->FindByAlbumNo(AlbumNo());
    // What was saved since, on another screen of this kind, wins.
    if (shown->savedName != album->AlbumName || shown->savedCover != album->CoverSnapshotPositionNo)
        *shown = {.currentAlbumName = album->AlbumName,
                  .savedName = album->AlbumName,
                  .savedCover = album->CoverSnapshotPositionNo};
}

void SpinAlbumSceneModel::AfterBind()
{
    // The name comes from shown, not from the player's data, so one that hasn't been sent yet is
    // what the player sees.
    ShowAlbumNameAction(shown->currentAlbumName);
    SetAlbumSnapList();
    Model::AfterBind();
}

void SpinAlbumSceneModel::SetAlbumSnapList()
{
    // The album has to be in the player's table, as the result is used without a test.
    const auto album = userData->UserSpinSnapTable->FindByAlbumNo(AlbumNo());
    std::vector<std::pair<std::uint32_t, engine::Shared<SpinSnapshotDetail>>> pages(
        album->SpinSnapshotDetails.begin(), album->SpinSnapshotDetails.end());
    // The pictures are put in order of their position here, so nothing depends on the order in
    // which the table yields them.
    std::ranges::sort(pages, {}, [](const auto& page) { return page.first; });
    // The entries are made anew below, so the old ones are set aside: they alone still know which
    // picture the player marked as cover.
    const std::vector<AlbumSnap> before = std::exchange(shown->albumSnapDataList, {});
    for (const auto& [position, detail] : pages) {
        auto& snap = shown->albumSnapDataList.emplace_back(engine::New<AlbumSnapData>());
        snap->SpinSnapshotDetail = detail;
        snap->PositionNo = position;
        // This is the cover as the player's data has it. If no picture lies at that position, none
        // is marked.
        snap->IsFavorite = position == album->CoverSnapshotPositionNo;
    }
    if (shown->isCoverChosen)
        KeepCover(before);
    RefreshInfoListAction(shown->albumSnapDataList);
}

/// The server doesn't know yet which one the player has chosen; its place may be another now.
void SpinAlbumSceneModel::KeepCover(const std::vector<AlbumSnap>& before)
{
    // Positions can't be compared between the two lists, so the picture is found by its id and the
    // time it was got. If the marked one was at 4 and now lies at 3, the entry at 3 gets the mark.
    const auto chosen = std::ranges::find_if(before, [](const AlbumSnap& snap) { return snap->IsFavorite; });
    const auto cover = std::ranges::find_if(shown->albumSnapDataList, [&](const AlbumSnap& snap) {
        return chosen != before.end() &&
               snap->SpinSnapshotDetail->SnapshotId == (*chosen)->SpinSnapshotDetail->SnapshotId &&
               snap->SpinSnapshotDetail->GotDateTime == (*chosen)->SpinSnapshotDetail->GotDateTime;
    });
    // If nothing was marked before, or the marked picture is gone, all marks are cleared, and the
    // album counts as having no cover.
    for (const AlbumSnap& snap : shown->albumSnapDataList)
        snap->IsFavorite = cover != shown->albumSnapDataList.end() && snap == *cover;
}

void SpinAlbumSceneModel::SetCurrentAlbumName(const std::string& name)
{
    // Only the local state and the label change here; the name is sent with the next
    // SpinAlbumEditAPI.
    shown->currentAlbumName = name;
    ShowAlbumNameAction(name);
}

void SpinAlbumSceneModel::SetSnapshotFavorite(std::uint32_t posNo)
{
    // From now on SetAlbumSnapList carries this choice over instead of taking the cover from the
    // player's data.
    shown->isCoverChosen = true;
    // Setting the mark on each entry keeps it to the one at posNo. A number that no picture has
    // leaves the album without a cover.
    for (const AlbumSnap& snap : shown->albumSnapDataList)
        snap->IsFavorite = snap->PositionNo == posNo;
}

void SpinAlbumSceneModel::OpenSpinSnapPreviewScene(const AlbumSnap& snap)
{
    sceneLoaderManager->OpenSpinSnapPreviewScene(
        SpinSnapPreviewSceneDataPack{engine::New<AlbumSnapPreviewData>(snap->SpinSnapshotDetail, AlbumNo(),
                                                                       snap->PositionNo, snap->IsFavorite)});
}

Task<> SpinAlbumSceneModel::SpinSnapshotRearrangeAPI(std::vector<AlbumSnap> order)
{
    // The new order is taken over before the server answers, while each picture still has its old
    // number. With the third picture moved to the front of three, the request holds 3, 1, 2.
    shown->albumSnapDataList = std::move(order);
    SpinSnapshotRearrangeInParam request{.AlbumNo = AlbumNo()};
    for (const AlbumSnap& snap : shown->albumSnapDataList)
        request.OrderSnapshotPositionNos.push_back(snap->PositionNo);
    // Numbers that still rise mean that nothing was moved, so no request is needed. An empty album
    // ends here too.
    if (std::ranges::is_sorted(request.OrderSnapshotPositionNos))
        co_return;
    // Keeps touches out until this coroutine ends, so the order can't be changed again while the
    // request is on its way.
    const TouchBlock::Hold hold;
    // Refused, the pictures keep their old numbers: the next try tells the whole order again.
    const ApiResult result = co_await apiManager->Send(engine::New<k7n::SpinSnapshotRearrangeAPI>(request),
                                                       {.findsOutWhatIsLost = true});
    if (result.outcome == ApiOutcome::Lost)
        SetAlbumSnapList(); // The order may be the new one already, with new numbers.
    if (!result)
        co_return;
    // The server has accepted the order, so the numbers are made to follow it, counting from 1:
    // the pictures sent as 3, 1, 2 become 1, 2, 3. Without this the next request would name the
    // wrong pictures, and so would the cover.
    std::uint32_t position = 0;
    for (const AlbumSnap& snap : shown->albumSnapDataList)
        snap->PositionNo = ++position;
    ShowOrderAction();
}

Task<ApiOutcome> SpinAlbumSceneModel::SpinAlbumEditAPI()
{
    // The cover's position is looked up at the moment of sending, because a rearrangement may have
    // given the picture another number since it was chosen.
    const auto cover = std::ranges::find_if(shown->albumSnapDataList,
                                            [](const AlbumSnap& snap) { return snap->IsFavorite; });
    const SpinAlbumEditInParam request{.AlbumNo = AlbumNo(),
                                       .AlbumName = shown->currentAlbumName,
                                       .CoverSnapshotPositionNo = cover == shown->albumSnapDataList.end()
                                                                      ? SpinConstants::NotSetCoverValue
                                                                      : (*cover)->PositionNo};
    // Compared with the player's data rather than with savedName and savedCover. If neither name
    // nor cover differs, this counts as success without a request, and Leave goes on at once.
    const auto album = userData->UserSpinSnapTable->FindByAlbumNo(request.AlbumNo);
    if (album->AlbumName == request.AlbumName &&
        album->CoverSnapshotPositionNo == request.CoverSnapshotPositionNo)
        co_return ApiOutcome::Success;
    const ApiResult result = co_await apiManager->Send(engine::New<k7n::SpinAlbumEditAPI>(request), {});
    co_return result.outcome;
}

Task<> SpinAlbumSceneModel::Leave()
{
    // A second tap on the return button, while the first is still waiting for the server, ends
    // here instead of sending the edit again.
    const engine::Once turn(isBusy);
    if (!turn)
        co_return;
    const ApiOutcome outcome = co_await SpinAlbumEditAPI();
    // A name or cover that the server won't have holds nobody here.
    isSettled = outcome == ApiOutcome::Success || outcome == ApiOutcome::Refused;
    // With other outcomes, such as a lost answer, the player stays on the screen with the changes
    // still in shown and can try to leave again.
    if (isSettled)
        co_await ReturnScene();
}

void SpinAlbumSceneModel::KeepChanges()
{
    // Called as the view is destroyed. After a Leave that was settled there is nothing more to
    // tell; otherwise the edit is sent without anyone waiting for its outcome.
    if (!isSettled)
        engine::WithoutResult(SpinAlbumEditAPI()).Forget();
}

// The view

void SpinAlbumSceneView::Initialize()
{
    // Both the loop and sortedContent get these two callbacks. The first opens a picture and does
    // nothing while sorting; the second starts a drag and does nothing otherwise, so isSort alone
    // decides which of them has an effect.
    const AlbumSnapContentLoop::Callbacks actions{Bind(this,
                                                       [this](const AlbumSnap& snap) {
                                                           if (isSort)
                                                               return;
                                                           PlaySE(CommonSE::Select);
                                                           OpenSpinSnapPreviewSceneAction(snap);
                                                       }),
                                                  Bind(this, [this](const AlbumSnap& snap) {
                                                      if (isSort)
                                                          snapDrag->Begin(snap);
                                                  })};
    albumSnapContentLoop->Init({}, actions);
    sortedContent->Init(actions);
    // The lambdas read the delegates only when a button is used, so these may be bound after
    // Initialize.
    labelReturnButton->SetCallBack(Bind(this, [this] { ReturnSceneAction(); }));
    albumNameChangeButton->OnClick.Set(Bind(this, [this] { OpenAlbumNameChangePopUpAction(); }));
    albumSortButton->OnClick.Set(Bind(this, &SpinAlbumSceneView::SetSortLayout));
    albumSortFinishButton->OnClick.Set(Bind(this, &SpinAlbumSceneView::SaveSort));
    // Brings the buttons, the curtain and the loop to the state that isSort tells of, however the
    // scene was laid out.
    ShowSortMode(false);
    SetBg();
}

void SpinAlbumSceneView::AfterBind()
{
    LobbyView::AfterBind();
    defaultCanvasFadeController->Show().Forget();
}

void SpinAlbumSceneView::OnDestroy()
{
    // The setting belongs to the game manager, not to this view. If the screen closes in the
    // middle of sorting, the effect would otherwise stay off elsewhere.
    gameManager->SetIsShowableLongPressEffect(true);
    KeepChangesAction();
    LobbyView::OnDestroy();
}

void SpinAlbumSceneView::RefreshInfoList(const std::vector<AlbumSnap>& snaps)
{
    albumSnapContentLoop->RefreshInfoList(snaps);
    // The count stands in the label's normal style; the tags make the slash and the maximum after
    // it smaller and tinted.
    snapCountText->SetText(std::to_string(snaps.size()) + "<size=61%><color=#8F90C8>/" +
                           std::to_string(SpinConstants::AddToAlbumCountMaximum));
    noSnapObj->SetActive(snaps.empty());
    // One picture alone has no order to change, so sorting is offered from two on.
    albumSortButton->GetNode().SetActive(snaps.size() > 1);
}

void SpinAlbumSceneView::ShowAlbumName(const std::string& name)
{
    albumNameText->SetPlainText(name);
}

void SpinAlbumSceneView::CreateAlbumNameChangePopUp(const std::string& name)
{
    popUpContainer->CreatePopup<AlbumNameChangePopUp>()->Init(
        name, Bind(this, [this](const std::string& newName) { SetCurrentAlbumNameAction(newName); }));
}

// Putting in order

void SpinAlbumSceneView::ShowSortMode(bool value)
{
    // Everything that depends on sorting is switched here together, so that isSort, the two
    // buttons, the curtain, the loop and the long press effect can't disagree.
    isSort = value;
    albumSortButton->GetNode().SetActive(!value);
    albumSortFinishButton->GetNode().SetActive(value);
    sortCurtain->SetActive(value);
    albumSnapContentLoop->SetSorting(value);
    gameManager->SetIsShowableLongPressEffect(!value);
}

void SpinAlbumSceneView::SetSortLayout()
{
    if (!isSort)
        ShowSortMode(true);
}

void SpinAlbumSceneView::SaveSort()
{
    if (!isSort)
        return;
    // The drag is ended before the list is read, so no picture is still in hand when the order
    // goes to the model. Leaving sort mode also makes a second tap on the finish button do
    // nothing.
    snapDrag->End();
    ShowSortMode(false);
    SpinSnapshotRearrangeAPIAction(albumSnapContentLoop->InfoList());
}

// Connecting

void SpinAlbumScenePresenter::BindToModel()
{
    model->RefreshInfoListAction = Bind(view, &SpinAlbumSceneView::RefreshInfoList);
    model->ShowAlbumNameAction = Bind(view, &SpinAlbumSceneView::ShowAlbumName);
    model->CreateAlbumNameChangePopUpAction = Bind(view, &SpinAlbumSceneView::CreateAlbumNameChangePopUp);
    model->ShowOrderAction = Bind(view, &SpinAlbumSceneView::ShowOrder);
}

void SpinAlbumScenePresenter::BindToView()
{
    using Model = SpinAlbumSceneModel;
    view->SetCurrentAlbumNameAction = Bind(model, &Model::SetCurrentAlbumName);
    view->OpenAlbumNameChangePopUpAction = Bind(model, &Model::OpenAlbumNameChangePopUp);
    view->OpenSpinSnapPreviewSceneAction = Bind(model, &Model::OpenSpinSnapPreviewScene);
    view->SpinSnapshotRearrangeAPIAction = Bind(model, [model = model](std::vector<AlbumSnap> order) {
        model->SpinSnapshotRearrangeAPI(std::move(order)).Forget();
    });
    // The return button goes through Leave rather than straight to ReturnScene, so that a changed
    // name or cover is sent first.
    view->ReturnSceneAction = Bind(model, [model = model] { model->Leave().Forget(); });
    view->KeepChangesAction = Bind(model, &Model::KeepChanges);
}

// The name

void AlbumNameChangePopUp::Init(const std::string& oldAlbumName,
                                Delegate<void(const std::string&)> newOnSaveAlbumName)
{
    // Holds the last name that passed the check, which is also what the field falls back to. It
    // starts as the album's present name.
    currentAlbumName = oldAlbumName;
    onSaveAlbumName = std::move(newOnSaveAlbumName);
    oldAlbumNameText->SetPlainText(oldAlbumName);
    // The field is filled before the handlers are added, so they don't run for it; that is why
    // ShowLength is called by hand below.
    newAlbumNameInputField->SetText(oldAlbumName);
    newAlbumNameInputField->onValueChanged.Add(Bind(this, [this](const std::string&) { ShowLength(); }));
    newAlbumNameInputField->onEndEdit.Add(Bind(this, [this](const std::string&) { OnEndEditAlbumName(); }));
    // Cancelling closes the pop-up without calling onSaveAlbumName, so even a name that has passed
    // the check is dropped.
    cancelButton->OnClick.Set(Bind(this, &AlbumNameChangePopUp::CurtainCallBack));
    okButton->OnClick.Set(Bind(this, &AlbumNameChangePopUp::SaveAlbumName));
    ShowLength();
    OpenWindow().Forget();
}

void AlbumNameChangePopUp::ShowLength()
{
    newAlbumNameCountText->SetText(std::to_string(Util::TextLength(newAlbumNameInputField->Text())) + "/" +
                                   std::to_string(newAlbumNameInputField->CharacterLimit()));
}

bool AlbumNameChangePopUp::OnEndEditAlbumName()
{
    // A name equal to the last accepted one isn't checked again. This matters because
    // SaveAlbumName calls this method too, often for text that was already checked when editing
    // ended.
    const std::string name = newAlbumNameInputField->Text();
    if (IsLeaving() || name == currentAlbumName)
        return true;
    if (textUtil->CheckAlertWords(std::span(&name, 1), TextType::AlbumName)) {
        newAlbumNameInputField->SetText(currentAlbumName);
        return false;
    }
    currentAlbumName = name;
    return true;
}

void AlbumNameChangePopUp::SaveAlbumName()
{
    // The check runs here as well, in case the text hasn't been through it yet. If it is refused,
    // the pop-up stays open with the last accepted name; the test for leaving keeps a second tap
    // from saving twice.
    if (IsLeaving() || !OnEndEditAlbumName())
        return;
    onSaveAlbumName(currentAlbumName);
    Leave().Forget();
}

} // namespace k7n::Spin
