// How a play ends: with its result, given up, or with the next one.
#include "client/frame/SceneLoader.h"
#include "client/frame/screens/GameManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Bonuses.h"
#include "client/frame/services/Spin.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/user/ParamUtil.h"
#include "client/user/ResultUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "game/spin/SpinSceneModel.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/messages/Cards.h"
#include "schema/messages/GameInfo.h"
#include "schema/messages/Items.h"
#include "schema/messages/Player.h"
#include "schema/messages/Spin.h"
#include "schema/messages/Teams.h"

#include <algorithm>

namespace k7n::Spin {

namespace {

/// Several of one item are one line, where the first of them stood.
DropItems Merge(const DropItems& items)
{
    // Items 5, 7, 5 with counts 2, 1, 3 become item 5 with 5 and item 7 with 1.
    DropItems merged;
    for (const auto& item : items) {
        const auto known =
            std::ranges::find(merged, item->itemId, [](const auto& other) { return other->itemId; });
        if (known != merged.end()) {
            (*known)->rewardCount += item->rewardCount;
            continue;
        }
        // A new object is made, so that adding to the count leaves the given items as they were.
        merged.push_back(engine::New<RewardItemData>(item->itemId));
        merged.back()->rewardCount = item->rewardCount;
    }
    return merged;
}

} // namespace

// Has to run before the play is reported, because afterwards the user data may already hold the
// new values.
void SpinSceneModel::NoteWhatWasBefore()
{
    results = {};
    if (const auto& team = userData->TeamSpinInfo) {
        for (const CharacterCardId id : {team->TeamMember1, team->TeamMember2, team->TeamMember3,
                                         team->TeamMember4, team->TeamMember5}) {
            const auto card = userData->UserCharacterCardTable->FindById(id);
            const auto* row = table->MstCharacterCardTable->TryFindByCharacterCardId(id);
            const auto character = row ? userData->UserCharacterTable->FindById(row->CharacterId) : nullptr;
            // Each of the five places adds an entry to both lists, with 0 where the card or
            // character isn't found. A place therefore has the same index in both.
            results.OldCardStoryLevelTotalExpList.push_back(card ? card->CardStoryLevelTotalExp : 0);
            results.OldClientCountList.push_back(character ? character->NiceCount : 0);
        }
    }
    results.OldCoinCount = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    results.OldRank = paramUtil->GetRank();
    resultUtil->CacheParameter();
}

// Reports the play and opens its results. The record on the device is deleted only when the server
// is known to have the report, so that a play that failed to arrive can still be told later.
Task<> SpinSceneModel::SpinClearAPI()
{
    NoteWhatWasBefore();
    // Notifications are held back until Leave or LeaveUnreported lets them through again.
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    // The curtain stays closed over this screen until the presenter's OnOpenSpinResult lifts it.
    co_await Shown(screen->ShowTransitionCurtain(true));
    // Made once, outside the loop: another try sends the same call, and its outParam is read at
    // the end.
    const auto call = engine::New<k7n::SpinClearAPI>(
        SpinClearInParam{.UsualSpinSelectResults = Play().HitFilmSelectResultList,
                         .FeverSpinSelectResults = Play().HitFeverFilmSelectResultList});
    constexpr IApiManager::Options options{
        .ignoreErrorPopUp = true, .checksDateChange = false, .findsOutWhatIsLost = true};
    // The loop ends on success, on a lost answer, on a failure without a status, or when the
    // player declines another try. Otherwise it sends again.
    while (true) {
        const ApiResult result = co_await apiManager->Send(call, options);
        if (result)
            break;
        if (result.outcome == ApiOutcome::Lost) { // It has arrived, and only the results can't be shown.
            // Were the record kept, a play the server has already counted would be taken up again.
            DeleteSpinIntermediateData();
            co_return co_await Leave();
        }
        if (!result.status)
            co_return; // A window leads to the title.
        if (!co_await screen->AskToReportAgain())
            co_return co_await LeaveUnreported();
    }
    // Deleted before the next call, so that a break during that call can't bring back a finished
    // play.
    DeleteSpinIntermediateData();
    // Without it only the new snapshots are missing from the results.
    const GameInfoInParam news{.GameInfoCodes = {GameInfoCode::SpinInfo}};
    co_await apiManager->Send(engine::New<GameInfoAPI>(news), options);
    // The gauge is taken from this play's own count, and held to Full before it is narrowed to 8
    // bits.
    if (userData->TeamSpinInfo)
        userData->TeamSpinInfo->FeverGauge =
            static_cast<std::uint8_t>(std::min(fever.gauge, SpinFever::Full));
    LoadSpinResultScene(call->outParam);
}

/// What was played stays on the device: the next start from the title tells the server.
Task<> SpinSceneModel::LeaveUnreported()
{
    // Ends the waits on the play's token before the title is loaded. The record is deliberately
    // not deleted here.
    game.Cancel();
    userData->InAppNotificationTable->SetShouldDisplayNotification(true);
    return sceneLoader->LoadSceneAsync("TitleScene", LoadSceneMode::Single);
}

void SpinSceneModel::LoadSpinResultScene(const SpinClearOutParam& result)
{
    for (const auto& content : result.RewardContents) {
        if (!content)
            continue;
        auto item = engine::New<RewardItemData>(static_cast<ItemId>(content->RewardTargetId));
        item->rewardCount = static_cast<std::int32_t>(content->RewardCount);
        results.PartialDropItemDataList.push_back(std::move(item));
    }
    // The partial list keeps the rewards as they came, while the total gets one merged list for
    // each play. It grows from play to play until OnCloseLoopResult empties it.
    totalDropItems.push_back(Merge(results.PartialDropItemDataList));
    results.TotalDropItemDataList = totalDropItems;

    const auto keeps = userData->UserSpinSnapTable->GetAllSpinKeepInfoData();
    for (const SnapshotId id : Play().KeptSnapshotIdList) {
        // The last entry with this id is taken, which relies on the list running from old to new.
        // An id without an entry is left out of the results.
        engine::Shared<SpinSnapshotDetail> newest;
        for (const auto& keep : keeps) {
            if (keep->SpinSnapshotDetail && keep->SpinSnapshotDetail->SnapshotId == id)
                newest = keep->SpinSnapshotDetail;
        }
        if (newest)
            results.SnapshotDetailList.push_back(newest);
    }
    // Read only now, so a loop switched off during the last turn already counts.
    results.IsLoopContinue = isLoop;
    sceneLoaderManager->OpenSpinResultScene(results);
}

// Plays in a row.

Task<> SpinSceneModel::Restart()
{
    // Shares isSending with SpinGiveUpAPI, so that giving up and starting the next play can't
    // overlap. A second request returns without doing anything.
    const engine::Once turn(isSending);
    if (!turn)
        co_return;
    const auto call = engine::New<SpinStartAPI>();
    const ApiResult result = co_await apiManager->Send(call, {.findsOutWhatIsLost = true});
    if (!result) {
        // The results have gone already: what the row has brought is the last thing to see.
        if (result.outcome != ApiOutcome::Dropped)
            LoadSpinLoopResultScene(Bind(this, &SpinSceneModel::OpenSpinSelectScene));
        co_return;
    }
    // A fresh pack, so that the hits and pictures of the last play are not sent again with the
    // next. Only the gauge is carried over. It is filled completely before it replaces the old
    // one, since PlayGame reads it from there.
    SpinSceneDataPack next;
    next.SpinUsualLotteryResult = call->outParam.SpinUsualLotteryResult;
    next.SpinFeverLotteryResult = call->outParam.SpinFeverLotteryResult;
    next.RemainingFeverTurn = call->outParam.RemainingFeverTurn;
    next.ContinuationFeverTurn = call->outParam.ContinuationFeverTurn;
    next.CurrentFeverGauge = fever.gauge;
    Play() = std::move(next);
    PlayGame().Forget();
}

void SpinSceneModel::LoadSpinLoopResultScene(Delegate<void()> afterResult)
{
    if (totalDropItems.empty())
        return afterResult();
    // Held until the results are closed; OnCloseLoopResult then calls it.
    afterLoopResult = std::move(afterResult);
    sceneLoaderManager->OpenSpinLoopResultScene(
        SpinLoopResultSceneDataPack{.DropItemDataList = totalDropItems,
                                    .LoopResultScenePauseType = LoopResultScenePauseType::Pause,
                                    .LoopResultSceneLayoutType = LoopResultSceneLayoutType::Interruption,
                                    .LoopResultLoadSceneType = LoopResultLoadSceneType::Spin});
}

void SpinSceneModel::OnCloseLoopResult()
{
    totalDropItems.clear();
    // The field is emptied before the call. A callback may thus store a new one by opening results
    // again, and a second close calls nothing.
    if (const auto then = std::exchange(afterLoopResult, {}))
        then();
}

// Leaving.

void SpinSceneModel::SpinGiveUpAPI(Delegate<void()> afterApi)
{
    const auto giveUp = [](SpinSceneModel* self, Delegate<void()> then) -> Task<> {
        if (std::exchange(self->isSending, true))
            co_return;
        // The model may go away during the call. This reference tells afterwards whether it is
        // still there, and self is not used after the wait.
        const Ref<SpinSceneModel> model = self;
        const ApiResult result =
            co_await self->apiManager->Send(engine::New<k7n::SpinGiveUpAPI>(), {.findsOutWhatIsLost = true});
        if (!model)
            co_return;
        model->isSending = false;
        // A lost answer counts as done, because the call has arrived. After any other failure the
        // record stays and the callback is not run, but isSending is already free for another try.
        if (!result && result.outcome != ApiOutcome::Lost)
            co_return;
        // The play is stopped and its record deleted before the callback, which may leave the
        // scene.
        model->game.Cancel();
        DeleteSpinIntermediateData();
        then();
    };
    giveUp(this, std::move(afterApi)).Forget();
}

Task<> SpinSceneModel::Leave()
{
    game.Cancel();
    gameManager->SetShortDownLoadTypeBySceneLoad(ShortDownLoadType::SpinTips);
    const Ref<IUserData> player = userData.Get();
    // With a login bonus waiting, only the home scene is opened; otherwise the select scene comes
    // with it.
    if (loginUtil->IsExistLoginBonus())
        co_await sceneLoader->LoadSceneAsync("HomeScene", LoadSceneMode::Single);
    else
        co_await sceneLoaderManager->OpenHomeSceneWithSpinSelectScene();
    audio->RemoveCueSheet(ISpinUtil::SpinSeCueSheetName, true);
    if (player)
        player->InAppNotificationTable->SetShouldDisplayNotification(true);
}

} // namespace k7n::Spin
