/*
 * Lists what a character's Nice count unlocks: cast songs, story sections and rewards. AfterBind
 * collects the three kinds into one vector, each entry started by Make, then sorts it and hands it
 * to the view. A press comes back to BtnClick, which either closes the screen and opens the stage
 * or the stories, or stays and claims the reward through Receive. Both the claim and the closing
 * report outward: Receive updates the pressed entry, and Close refreshes the staff data screen.
 */
#include "game/encyclopedia/StaffDataNiceBonusScene.h"

#include "client/frame/SceneLoader.h"
#include "client/frame/TextUtil.h"
#include "client/frame/TimeManager.h"
#include "client/frame/UtilStore.h"
#include "client/frame/UtilText.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/MusicUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/MainButton.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "client/user/UserStoryTable.h"
#include "client/user/UserTables.h"
#include "engine/core/Log.h"
#include "engine/core/Once.h"
#include "game/encyclopedia/StaffDataScene.h"
#include "schema/ITable.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/PuzzleStages.h"
#include "schema/master/Stories.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Player.h"
#include "schema/messages/Stories.h"

#include <algorithm>

namespace k7n::StaffData {

REGISTER_COMPONENT(StaffDataNiceBonusSceneView, PopUpBase, popUpContainer, bonusList, closeBtn)
REGISTER_COMPONENT(StaffDataNiceBonusSceneLifeTimeScope, MVPLifetimeScope)

namespace {

/// Which songs are still new.
constexpr std::string_view SongsKey = "staff_data_nicebonus_castsong_new";
using Stage = std::pair<PuzzleMapId, PuzzleStageNo>;

// The only chapter whose sections are listed; AddStories uses it for the master data and for the
// player's record alike.
constexpr CharacterStoryChapterNo FirstChapter{1};

} // namespace

// The model

void StaffDataNiceBonusSceneModel::AfterBind()
{
    std::vector<NiceBonus> list;
    AddCastSongs(list);
    AddStories(list);
    AddRewards(list);
    // Groups by type, then by the Nice needed, so rewards at 100 and 50 come out as 50, 100.
    // Entries equal in both stay in the order in which they were added.
    std::ranges::stable_sort(
        list, {}, [](const NiceBonus& bonus) { return std::pair(bonus->type, bonus->KeyNiceCount); });
    OnInitScroll(std::move(list));
    Model::AfterBind();
}

NiceBonus StaffDataNiceBonusSceneModel::Make(NiceBonusType type, std::uint32_t key)
{
    const auto character = userData->UserCharacterTable->FindById(Who());
    auto bonus = engine::New<NiceBonusInfo>();
    bonus->type = type;
    bonus->KeyNiceCount = key;
    // Reaching the threshold is enough: at a key of 30, a count of 30 is complete and 29 isn't.
    // Without a record for the character the count is 0, so only a key of 0 would be complete.
    bonus->IsComplete = (character ? character->NiceCount : 0) >= key;
    return bonus;
}

void StaffDataNiceBonusSceneModel::AddCastSongs(std::vector<NiceBonus>& list)
{
    for (const auto& [condition, stages] : characterUtil->GetCastSongStagesDic(Who())) {
        for (const MstPuzzleStage* stage : stages) {
            // The threshold of a song comes from its condition's Value2, shared by all the stages
            // listed under that condition.
            NiceBonus bonus = Make(NiceBonusType::CastSong, static_cast<std::uint32_t>(condition->Value2));
            bonus->PuzzleMapId = stage->PuzzleMapId;
            bonus->PuzzleStageNo = stage->PuzzleStageNo;
            bonus->CastSongPuzzleType = stage->PuzzleType;
            bonus->Text = musicUtil->GetMusicDisplayName(stage->MusicPuzzleStageId).first + " " +
                          textUtil->GetText(20400105) + EnumText(stage->PuzzleType);
            // Stages never opened from here count as new, since the default is true; BtnClick
            // stores false under the same pair of map and stage. Unlike the other two kinds, this
            // doesn't depend on IsComplete.
            bonus->isNew =
                Util::LoadDictValue(SongsKey, Stage{stage->PuzzleMapId, stage->PuzzleStageNo}, true);
            list.push_back(std::move(bonus));
        }
    }
}

void StaffDataNiceBonusSceneModel::AddStories(std::vector<NiceBonus>& list)
{
    for (const MstCharacterStorySection& section :
         table->MstCharacterStorySectionTable->FindByCharacterIdAndCharacterStoryChapterNo(Who(),
                                                                                           FirstChapter)) {
        // Sections with a later release time are left out altogether, not shown as locked.
        if (section.ReleaseDateTime > TimeManager::GetActualServerTime())
            continue;
        const auto story =
            userData->UserStoryTable->FindByCharacterIdAndCharacterStoryChapterNoAndCharacterStorySectionNo(
                Who(), FirstChapter, section.CharacterStorySectionNo);
        NiceBonus bonus = Make(NiceBonusType::Story, section.KeyNiceCount);
        // For a story, received means read. A missing record counts as unread, so a section is new
        // once its threshold is reached and until it has been read.
        bonus->IsReceived = story && story->HasRead;
        bonus->isNew = bonus->IsComplete && !bonus->IsReceived;
        bonus->Text = Util::ReplaceAll(textUtil->GetText(11200038), "{0}",
                                       std::to_string(static_cast<int>(section.CharacterStorySectionNo)));
        list.push_back(std::move(bonus));
    }
}

void StaffDataNiceBonusSceneModel::AddRewards(std::vector<NiceBonus>& list)
{
    const auto character = userData->UserCharacterTable->FindById(Who());
    for (const MstCharacterNiceBonus& step : table->MstCharacterNiceBonusTable->All()) {
        if (step.CharacterId != Who())
            continue;
        const auto rewards = table->MstDirectRewardTable->FindByDirectRewardGroupId(step.DirectRewardGroupId);
        // Tested before the first reward is read below, since an empty group has none. The step is
        // logged and skipped, and the rest of the list still appears.
        if (rewards.begin() == rewards.end()) {
            engine::LogWarning("a Nice bonus has no reward: group " +
                               std::to_string(static_cast<int>(step.DirectRewardGroupId)));
            continue;
        }
        // The entry's name, kind and count come from the group's first reward only; Receive later
        // asks for the rewards of the whole group.
        const MstDirectReward& reward = *rewards.begin();
        NiceBonus bonus = Make(NiceBonusType::Reward, step.KeyNiceCount);
        bonus->NiceBonusSequenceNo = step.NiceBonusSequenceNo;
        bonus->DirectRewardGroupId = step.DirectRewardGroupId;
        // Needs both a character record and this step's number among those received, so without a
        // record nothing counts as received.
        bonus->IsReceived = character && std::ranges::count(character->ReceivedNiceBonusSequenceNos,
                                                            step.NiceBonusSequenceNo) > 0;
        bonus->isNew = bonus->IsComplete && !bonus->IsReceived;
        bonus->Text = rewardUtil->GetRewardName(reward.RewardTypeCode, reward.RewardTargetId);
        bonus->reward.RewardTypeCode = reward.RewardTypeCode;
        bonus->reward.RewardTargetId = reward.RewardTargetId;
        bonus->reward.RewardCount = reward.RewardCount;
        list.push_back(std::move(bonus));
    }
}

void StaffDataNiceBonusSceneModel::BtnClick(const NiceBonus& bonus)
{
    switch (bonus->type) {
    case NiceBonusType::CastSong:
        // Stored and written out before closing starts, so the song is no longer new the next time
        // the list is built.
        Util::SaveDictValue(SongsKey, Stage{bonus->PuzzleMapId, bonus->PuzzleStageNo}, false);
        Util::Save();
        // The lambda runs after the screen has been left, so it captures the loader and the bonus
        // and doesn't touch the model.
        return Close(Bind(sceneLoaderManager.Get(), [loader = sceneLoaderManager.Get(), bonus] {
            loader
                ->OpenPuzzleMapStagesScene(bonus->PuzzleMapId, bonus->PuzzleStageNo,
                                           bonus->CastSongPuzzleType, true)
                .Forget();
        }));
    case NiceBonusType::Story:
        // Who() is read now, while the data pack is at hand, and only the id travels into the
        // lambda.
        return Close(Bind(sceneLoaderManager.Get(), [loader = sceneLoaderManager.Get(), id = Who()] {
            loader->OpenCharacterStoryScene(id).Forget();
        }));
    case NiceBonusType::Reward:
        return Receive(bonus).Forget();
    }
}

// Takes the bonus by value because the coroutine goes on using it after the wait, when a caller's
// reference might no longer hold.
Task<> StaffDataNiceBonusSceneModel::Receive(NiceBonus bonus)
{
    // isReceiving is shared between calls, so a second press during a running request ends here
    // and sends nothing.
    const engine::Once turn(isReceiving);
    if (!turn)
        co_return;
    const NiceBonusGetRewardInParam request{.CharacterId = Who(),
                                            .NiceBonusSequenceNo = bonus->NiceBonusSequenceNo};
    // A failed request leaves before any flag changes, so the entry stays unreceived and can be
    // pressed again.
    if (!co_await apiManager->Send(engine::New<NiceBonusGetRewardAPI>(request), {}))
        co_return;
    bonus->IsReceived = true;
    bonus->isNew = false;
    // The flags are set first, so the list redraws the entry as received before the window with
    // the items opens.
    OnUpdateInfo(bonus);
    Item::ItemReceiveSceneDataPack pack;
    pack.ItemReceiveWindowTextType = Item::ItemReceiveWindowTextType::NiceBonus;
    pack.ReceiveDataList = rewardUtil->ReceivedRewards(bonus->DirectRewardGroupId);
    sceneLoaderManager->OpenItemReceiveScene(std::move(pack));
}

void StaffDataNiceBonusSceneModel::Close(Delegate<void()> next)
{
    // Looked up before leaving and carried into the callback. Once this screen has gone, the staff
    // data screen, if found, is refreshed first and then next runs.
    const Ref<StaffDataScenePresenter> top = sceneLoader->FindScreen<StaffDataScenePresenter>();
    LeaveScreen(Lasting([top, next = std::move(next)] {
        if (top)
            top->RefreshNiceBonus();
        next();
    })).Forget();
}

// The view

void StaffDataNiceBonusSceneView::Initialize()
{
    PopUpBase::Initialize();
    popUpContainer->CreatePopup<StaffDataNiceBonusSceneView>();
    closeBtn->OnClick.Set(Bind(this, &StaffDataNiceBonusSceneView::CurtainCallBack));
}

void StaffDataNiceBonusSceneView::ShowScrollView(std::vector<NiceBonus> list)
{
    // The list gets the delegate itself, not a lambda that reads it later, so BindToView should
    // have filled it by now.
    bonusList->Init(std::move(list), {OnBtnClick});
}

} // namespace k7n::StaffData
