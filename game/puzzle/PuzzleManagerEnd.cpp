#include "client/assets/LoadFiles.h"
#include "client/frame/ErrorPopUps.h"
#include "client/frame/packs/Puzzle.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/frame/services/Missions.h"
#include "client/frame/services/Puzzle.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/media/AudioManager.h"
#include "client/net/Endpoints.h"
#include "client/user/ParamUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/scene/Templates.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/PuzzleMusic.h"
#include "game/puzzle/StoryPuzzleController.h"
#include "game/puzzle/TutorialPuzzleController.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "game/puzzle/result/PuzzleResultAnimation.h"
#include "game/puzzle/result/PuzzleResultAnimationInfo.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/PieceManager.h"
#include "game/puzzle/rules/play/PuzzleLifeController.h"
#include "game/puzzle/rules/play/PuzzleScreen.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "game/puzzle/rules/play/SessionManager.h"
#include "game/puzzle/rules/play/SpSkillController.h"
#include "game/puzzle/screen/PuzzlePuppetCharacter.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Characters.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"

#include <algorithm>

// How a play comes to its end, won or lost, and what is told of it.

namespace k7n::Puzzle {

namespace {

constexpr int LoopChapterMs = 3000;
constexpr int ClearMs = 1400;
constexpr float MusicFade = 0.7F;

template <class List>
void RemoveEmpty(List& contents)
{
    std::erase_if(contents, [](const auto& content) { return !content || content->RewardCount == 0; });
}

void RemoveEmptyRewardContents(PuzzleRewardDropInfo& drops)
{
    RemoveEmpty(drops.LotteryRewardContents);
    RemoveEmpty(drops.BasicRewardContents);
    RemoveEmpty(drops.FirstRewardContents);
    RemoveEmpty(drops.EventItemLotteryRewardContents);
    RemoveEmpty(drops.EventItemRewardContents);
    RemoveEmpty(drops.EventStaminaRewardContents);
    if (drops.RankRewardContent && drops.RankRewardContent->RewardCount == 0)
        drops.RankRewardContent = nullptr;
}

std::string SideName(PuzzleType type)
{
    const auto letter = static_cast<char>('A' + static_cast<int>(type) - 1);
    return letter >= 'A' && letter <= 'E' ? std::string("SIDE ") + letter : "";
}

} // namespace

/// What a play changes, at one moment.
struct PuzzleManager::PlayerState
{
    PuzzleResultAnimationInfo::Cards cards;
    std::uint32_t rankExp = 0;
    std::uint32_t coins = 0;
    std::vector<std::uint32_t> niceCounts;
    EventInfo event;
};

PuzzleManager::PlayerState PuzzleManager::StateOfPlayer(bool isTutorialDone) const
{
    PlayerState state;
    for (const PuzzleParty::Card& card : play->party.cards) {
        if (!card.info)
            continue;
        const auto character = userData->UserCharacterTable->FindById(card.CharacterId);
        state.niceCounts.push_back(character && isTutorialDone ? character->NiceCount : 0);
        if (&card == &play->party.cards[PuzzleParty::SupportPlace])
            continue;
        const auto own = userData->UserCharacterCardTable->FindById(card.info->CharacterCardId);
        CharacterCardInfo copy = own ? *own : *card.info;
        if (!isTutorialDone)
            copy.CardLevelTotalExp = 0;
        state.cards.push_back(std::move(copy));
    }
    const auto& param = userData->ParamInfoUserTable->ParamInfo;
    state.rankExp = param && isTutorialDone ? param->RankTotalExp : 0;
    state.coins = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    if (const auto event = isEventPuzzle ? eventUtil->GetActiveEventData() : nullptr) {
        if (const auto info = userData->UserEventTable->TryFindEventByEventId(event->EventId))
            state.event = *info;
    }
    return state;
}

Task<> PuzzleManager::Guard(Task<> way)
{
    std::exception_ptr fault;
    try {
        co_await way;
    } catch (const engine::OperationCanceled&) {
        throw;
    } catch (const std::exception& e) {
        engine::LogWarning(std::string("a play ended with a fault: ") + e.what());
        fault = std::current_exception();
    }
    if (!fault)
        co_return;
    co_await errorPopUps->ShowError(fault);
    StopSounds();
    LeavePuzzleScene(false);
}

void PuzzleManager::FinishPuzzle()
{
    if (play->score->isCompleted)
        Guard(CompletePuzzle(false)).Forget();
    else
        Guard(FailPuzzle(GameOverType::Target)).Forget();
}

// Won.

Task<> PuzzleManager::CompletePuzzle(bool isLoopChapter)
{
    if (std::exchange(isCompleting, true) || hasFailed)
        co_return;
    play->session->Clear();
    play->board->FinishGame().Forget();
    if (IsCoinStage)
        play->combo->status = ComboCounter::ComboCounterStatus::Disabled;
    if (isLoopChapter)
        co_await engine::Delay(LoopChapterMs, DestroyToken());
    // The last heart may go in the very moment in which the last turn ends.
    co_await engine::DelayFrames(2, DestroyToken());
    if (play->life->Life < 1)
        co_return co_await FailPuzzle(GameOverType::Life);
    co_await WaitForEndOfStory();
    play->life->Finish();
    co_await play->screen->PlayFinishAnimation();
    co_await engine::Delay(ClearMs, DestroyToken());
    co_await engine::WaitUntil([this] { return play->board->IsFinished(); }, DestroyToken());
    co_await play->board->DeleteAllRemains();
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Tutorial)
        co_return co_await EndTutorial();

    const int maxCombo = play->combo->MaxComboCount;
    PlayerState before = StateOfPlayer(tutorialUtil->HasSecondPuzzleTutorialClear());
    if (!co_await ReportClear(maxCombo))
        co_return;
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story)
        co_return PuzzleEnd(true);
    co_await LoadRewardSprites(before);
    if (!isLoopChapter)
        co_await WaitForEndOfMusic();
    co_await ShowResult(co_await MakeResult(std::move(before), maxCombo));
}

Task<> PuzzleManager::EndTutorial()
{
    co_await tutorialPuzzleController->WaitLastTutorialSlide();
    audio->PlaySoundControlActions({"bgm_tutorial_puzzle_action_off", "voice_tutorial_puzzle_action_off"});
    StopSounds();
    LeavePuzzleScene(true);
}

/// False when the result couldn't be told and the player has had enough: then the screen is left.
Task<bool> PuzzleManager::ReportClear(int maxCombo)
{
    const bool isStory = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story;
    const bool isNormal = PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal;
    if (Pack().isDebug || (!isStory && !isNormal))
        co_return true;
    userData->InAppNotificationTable->SetShouldDisplayNotification(false);
    paramUtil->CacheRank();
    if (!tutorialUtil->HasSecondPuzzleTutorialClear() || (isStory && Pack().HasReadStory))
        co_return true;
    while (!co_await CallPuzzleClearAPI(maxCombo)) {
        if (co_await puzzleMenuController->ShowReportFailedPopup())
            continue;
        StopSounds();
        LeavePuzzleScene(false);
        co_return false;
    }
    co_return true;
}

Task<bool> PuzzleManager::CallPuzzleClearAPI(int maxCombo)
{
    const PuzzleDeletedPieceCounter& pieces = play->board->PuzzleDeletedPieceCounter;
    const std::uint32_t skills = play->spSkill->skillActivatedCount;
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story) {
        const auto call = engine::New<PuzzleWithStoryClearAPI>(PuzzleWithStoryClearInParam{
            .PuzzlePlayPieceInfos = pieces.GetPuzzlePlayPieceInfoList(), .SpSkillActivatedCount = skills});
        const bool isTold = static_cast<bool>(co_await apiManager->Send(call, {}));
        if (isTold)
            ChangeCostumeMissionCompleteAPI();
        co_return isTold;
    }
    const auto call = engine::New<PuzzleClearAPI>(
        PuzzleClearInParam{.PuzzleScore = static_cast<std::uint32_t>(play->score->score),
                           .MaxCombo = static_cast<std::uint32_t>(maxCombo),
                           .PuzzleScoreRank = play->score->GetPuzzleScoreRank(),
                           .PuzzlePlayPieceInfos = pieces.GetPuzzlePlayPieceInfoList(),
                           .PuzzlePlayWaitingPieceInfos = pieces.GetPuzzlePlayWaitingPieceInfoList(),
                           .SpSkillActivatedCount = skills});
    if (!co_await apiManager->Send(call, {}))
        co_return false;
    AfterPuzzleClearAPI(call->outParam);
    co_return true;
}

void PuzzleManager::AfterPuzzleClearAPI(const PuzzleClearOutParam& outParam)
{
    ChangeCostumeMissionCompleteAPI();
    const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    if (stage && outParam.PuzzleStageInfo)
        userData->UserPuzzleMapTable->ReplacePuzzleStageInfo(stage->PuzzleMapId, outParam.PuzzleStageInfo);
    ResultPuzzleStageInfo = outParam.PuzzleStageInfo;
    PuzzleRewardAchievementInfo = outParam.PuzzleRewardAchievementInfo;
    PuzzleRewardDropInfo = outParam.PuzzleRewardDropInfo;
    if (!PuzzleRewardDropInfo)
        return;
    RemoveEmptyRewardContents(*PuzzleRewardDropInfo);
    if (isLoop)
        Pack().PuzzleRewardDropInfoList.push_back(PuzzleRewardDropInfo);
}

/// The first play in other clothes is a mission that only the client sees.
void PuzzleManager::ChangeCostumeMissionCompleteAPI()
{
    const k7n::CharacterId leader = play->party.cards[0].CharacterId;
    const auto character = userData->UserCharacterTable->FindById(leader);
    const CostumeModelId* worn =
        character ? character->CostumeModelSettings.Find(CostumeModelSettingLocationCode::Puzzle) : nullptr;
    const MstCostumeModel* first = costumeUtil->GetMstFirstCostumeModel(leader);
    if (worn && first && *worn != CostumeModelId{} && *worn != first->CostumeModelId)
        missionUtil->MissionCompleteAPI({{.missionType = MissionType::FirstChangeOfCostumeModel}});
}

Task<> PuzzleManager::LoadRewardSprites(const PlayerState& before)
{
    std::vector<std::string> names;
    const auto add = [&](const engine::Shared<RewardContent>& content) {
        if (!content)
            return;
        if (content->RewardTypeCode == RewardTypeCode::Item) {
            if (const auto* item =
                    table->MstItemTable->TryFindByItemId(static_cast<ItemId>(content->RewardTargetId)))
                names.push_back(item->ItemFileName);
            else
                engine::LogError("ItemId is not found");
        } else if (content->RewardTypeCode == RewardTypeCode::CharacterCard) {
            if (const auto* card = table->MstCharacterCardTable->TryFindByCharacterCardId(
                    static_cast<CharacterCardId>(content->RewardTargetId)))
                names.push_back(card->CharacterCardFileName);
            else
                engine::LogError("CharacterCardId is not found");
        }
    };
    if (!PuzzleRewardDropInfo)
        engine::LogInfo("PuzzleRewardDropInfo is null");
    if (const auto& drops = PuzzleRewardDropInfo) {
        std::ranges::for_each(drops->LotteryRewardContents, add);
        std::ranges::for_each(drops->BasicRewardContents, add);
        std::ranges::for_each(drops->FirstRewardContents, add);
        add(drops->RankRewardContent);
        for (const auto& card : before.cards)
            names.push_back(PuzzleUtil::GetResultCardIconName(card->CharacterCardId));
    }
    if (!names.empty())
        co_await LoadFiles<engine::Sprite>(std::move(names), LoadingSign::Overlay, DestroyToken());
}

/// One that is still being told when the music ends.
Task<> PuzzleManager::WaitForEndOfStory()
{
    return engine::WaitUntil([this] { return !storyPuzzleController->IsPlaying(); }, DestroyToken());
}

/// The music tells its end, or is simply over.
Task<> PuzzleManager::WaitForEndOfMusic()
{
    co_await engine::WaitUntil([this] { return play->session->ReachedEndTag || music->HasEnded(); },
                               DestroyToken());
}

std::uint32_t PuzzleManager::GetObtainedCoinCountFromPuzzleRewardAchievementInfo() const
{
    std::uint32_t coins = 0;
    if (!PuzzleRewardAchievementInfo)
        return coins;
    for (const auto* list : {&PuzzleRewardAchievementInfo->ScoreRewardContents,
                             &PuzzleRewardAchievementInfo->ComboRewardContents,
                             &PuzzleRewardAchievementInfo->AchievementExtraRewardContents}) {
        for (const auto& reward : *list) {
            if (reward->RewardTypeCode == RewardTypeCode::Item &&
                static_cast<ItemId>(reward->RewardTargetId) == ItemId::Coin)
                coins += reward->RewardCount;
        }
    }
    return coins;
}

Task<Own<PuzzleResultAnimationInfo>> PuzzleManager::MakeResult(PlayerState before, int maxCombo)
{
    PlayerState now = StateOfPlayer(true);
    const auto info = engine::New<PuzzleResultAnimationInfo>();
    info->OldCharacterCardInfos = std::move(before.cards);
    info->NewCharacterCardInfos = std::move(now.cards);
    info->Score = play->score->score;
    info->OldHighScore = oldHighScore;
    info->HighScore =
        ResultPuzzleStageInfo ? static_cast<std::int32_t>(ResultPuzzleStageInfo->HighScore) : info->Score;
    info->Combo = maxCombo;
    info->Rank = play->score->GetPuzzleScoreRank();
    info->OldRankExp = before.rankExp;
    info->NewRankExp = now.rankExp;
    info->TotalCoin =
        static_cast<std::int32_t>(now.coins - GetObtainedCoinCountFromPuzzleRewardAchievementInfo());
    info->EarnedCoin = info->TotalCoin - static_cast<std::int32_t>(before.coins);
    info->OldNiceCounts = std::move(before.niceCounts);
    info->NewNiceCounts = std::move(now.niceCounts);
    info->CharacterColor = characterUtil->GetCharacterColor(play->party.cards[0].CharacterId);
    info->RewardDropInfo = PuzzleRewardDropInfo;
    info->RewardAchievementInfo = PuzzleRewardAchievementInfo;
    info->IsCoinStage = IsCoinStage;
    info->IsEventPuzzle = isEventPuzzle;
    info->IsDebug = Pack().isDebug;
    if (const auto& team = Pack().PuzzleStagePartyData) {
        info->BoostStaminaCount = std::max(static_cast<int>(team->BoostStaminaCount), 1);
        info->LevelIsBoosted = team->IsBringInItem1;
        info->CoinIsBoosted = team->IsBringInItem2;
        info->ItemIsBoosted = team->IsBringInItem3;
    }
    TellStage(*info);
    BindResult(*info);
    co_await TellEvent(*info, before.event, now.event);
    co_return info;
}

void PuzzleManager::TellStage(PuzzleResultAnimationInfo& info) const
{
    info.MstPuzzleStage = GetMstPuzzleStage();
    if (!info.MstPuzzleStage)
        return;
    const MstMusicPuzzleStage* record =
        table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(info.MstPuzzleStage->MusicPuzzleStageId);
    const MstMusic* song = record ? table->MstMusicTable->TryFindByMusicId(record->MusicId) : nullptr;
    info.MusicTitle = song ? song->DisplayName : "";
    info.MusicSide = SideName(info.MstPuzzleStage->PuzzleType);
}

/// What the result's buttons and its model do.
void PuzzleManager::BindResult(PuzzleResultAnimationInfo& info)
{
    info.PlayAgainAction = Bind(this, [this] { Guard(PlayAgain()).Forget(); });
    info.CheckPlayAgainAction = Bind(this, [this] { Guard(AskToPlayAgain()).Forget(); });
    info.PuppetAnimationAction =
        Bind(this, [this, rank = info.Rank](engine::Node* parent, Delegate<void()> callback) {
            puppetCharacter->PlayResultAnimation(rank, parent, std::move(callback)).Forget();
        });
    info.PuppetAnimationSkipAction = Bind(puppetCharacter, &PuzzlePuppetCharacter::SkipResultAnimation);
    info.PuppetParentChangeAction = Bind(puppetCharacter, &PuzzlePuppetCharacter::ChangePuppetParent);
    info.OkButtonAction = Bind(this, [this] {
        if (!isDecided)
            PuzzleEnd(true);
    });
    info.OpenAchievementSceneAnimationAction = Bind(this, [this](Delegate<void()> closeCallback) {
        OpenPuzzleMapAchievementScene(std::move(closeCallback), true);
    });
    info.OpenAchievementSceneAction = Bind(this, [this] { OpenPuzzleMapAchievementScene({}, false); });
    info.CheckStaminaIsEnoughFunc = Bind(this, &PuzzleManager::CheckStaminaIsEnough);
    info.CheckDateIsChangedFunc = CheckDateIsChangedFunc;
    info.IsLoop = Bind(this, [this] { return isLoop; });
    info.FinishLoopAction = Bind(this, [this](LoopFinishType type) { ForceFinishLoopMode(type).Forget(); });
}

Task<> PuzzleManager::TellEvent(PuzzleResultAnimationInfo& info, const EventInfo& before,
                                const EventInfo& now) const
{
    const auto event = isEventPuzzle ? eventUtil->GetActiveEventData() : nullptr;
    if (!event)
        co_return;
    info.OldEventItemCount = before.EventItemPossessionCount;
    info.OldEventStaminaCount = before.EventStaminaPossessionCount;
    info.NewEventItemCount = now.EventItemPossessionCount;
    info.NewEventStaminaCount = now.EventStaminaPossessionCount;
    info.EventItemTotalCount = now.EventItemTotalGetCount;
    info.ItemCountForNextEventStory = eventUtil->GetNextStoryUnlockPoints(*event);
    std::vector<CharacterCardId> cards;
    for (const PuzzleParty::Card& card : play->party.cards) {
        if (card.info)
            cards.push_back(card.info->CharacterCardId);
    }
    info.EventBonus = cardUtil->CalcEventBonus(event->EventId, cards);
    info.EventItemSprite = co_await eventUtil->GetEventItemSprite(event->EventId);
    info.EventStaminaSprite = co_await eventUtil->GetStaminaIconSprite(event->EventId);
}

Task<> PuzzleManager::ShowResult(Own<PuzzleResultAnimationInfo> info)
{
    audio->SwitchVolumeType(VolumeType::System);
    autoLabel->SetActive(isLoop);
    loopOffButton->GetNode().SetActive(isLoop);
    loopOffButton->GetNode().Find("Lamp")->SetActive(true);
    engine::Instantiate("puzzleResultAnimation", resultParent.Get())
        ->Get<PuzzleResultAnimation>()
        ->Initialize(std::move(info));
    const CancellationToken token = DestroyToken();
    co_await audio->AddCueSheet({"puzzle_result", "puzzle_result.acb", "puzzle_result.awb"}, true, true,
                                token);
    // Whoever has gone on meanwhile hears other music.
    token.ThrowIfCancellationRequested();
    audio->PlayBGM({.cueSheetName = "puzzle_result", .cueName = "puzzle_result_bgm"}).Forget();
}

Task<> PuzzleManager::AskToPlayAgain()
{
    if (co_await puzzleMenuController->AskResultRetry())
        co_await PlayAgain();
}

void PuzzleManager::OpenPuzzleMapAchievementScene(Delegate<void()> closeCallback, bool withAnimation)
{
    const auto* played = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get());
    if (!played)
        return;
    std::vector<const MstPuzzleStage*> sides;
    for (const MstPuzzleStage& stage : table->MstPuzzleStageTable->FindByPuzzleMapId(played->PuzzleMapId)) {
        if (stage.PuzzleStageNo == played->PuzzleStageNo)
            sides.push_back(&stage);
    }
    std::ranges::sort(sides, {}, &MstPuzzleStage::PuzzleType);
    const auto data = engine::New<PuzzleMap::PuzzleMapStageData>();
    data->PuzzleMapId = played->PuzzleMapId;
    data->PuzzleStageNo = played->PuzzleStageNo;
    data->MusicPuzzleStageId = sides.empty() ? MusicPuzzleStageId{} : sides[0]->MusicPuzzleStageId;
    for (const MstPuzzleStage* side : sides) {
        if (!side->IsHidden ||
            puzzleMapUtil->IsUnlockStage(side->PuzzleMapId, side->PuzzleStageNo, side->PuzzleType))
            data->PuzzleTypeList.push_back(side->PuzzleType);
    }
    if (withAnimation)
        sceneLoaderManager->OpenPuzzleMapAchievementScene(data, played->PuzzleType, oldStageInfo,
                                                          ResultPuzzleStageInfo, PuzzleRewardAchievementInfo,
                                                          std::move(closeCallback), isLoop, false);
    else
        sceneLoaderManager->OpenPuzzleMapAchievementScene(data, played->PuzzleType, nullptr, nullptr, nullptr,
                                                          {}, false, true);
}

// Lost, or given up.

Task<> PuzzleManager::FailPuzzle(GameOverType type)
{
    if (std::exchange(hasFailed, true))
        co_return;
    play->board->Finish();
    play->session->Finish();
    play->life->Finish();
    audio->StopBGM(0.25F);
    co_await WaitForEndOfStory();
    play->screen->PlayVoiceAndAnimation(PuzzleVoiceType::GameOver);
    co_await play->screen->PlayFailureAnimation();
    co_await GiveUp();
    PuzzleEnd(false);
    const bool retries = co_await puzzleMenuController->ShowGameOverPopup(type);
    // A loop never goes on after a game over.
    if (isLoop)
        co_await ChangeLoopMode(false);
    if (retries)
        co_await PlayAgain();
    else
        LeavePuzzleScene(false);
}

Task<> PuzzleManager::GiveUp()
{
    if (Pack().isDebug)
        co_return;
    if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story) {
        if (!Pack().HasReadStory)
            co_await apiManager->Send(engine::New<PuzzleWithStoryGiveUpAPI>(PuzzleWithStoryGiveUpInParam{}),
                                      {});
    } else if (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal &&
               tutorialUtil->HasSecondPuzzleTutorialClear()) {
        co_await apiManager->Send(engine::New<PuzzleGiveUpAPI>(PuzzleGiveUpInParam{}), {});
    }
}

bool PuzzleManager::BreakOff()
{
    if (isCompleting || std::exchange(hasFailed, true))
        return false;
    play->board->Finish();
    play->session->Finish();
    return true;
}

Task<> PuzzleManager::Retire()
{
    co_await GiveUp();
    Unpause(false);
    StopSounds();
    audio->UnPauseBGM();
    LeavePuzzleScene(false);
}

Task<> PuzzleManager::Retry()
{
    co_await GiveUp();
    co_await PlayAgain();
}

/// After a game over, the player's choice decides where he goes.
void PuzzleManager::PuzzleEnd(bool isClear)
{
    if (isClear && !isLoop && followAction && PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal)
        return followAction(Bind(this, &PuzzleManager::StopSounds));
    StopSounds();
    if (isClear)
        LeavePuzzleScene(true);
}

void PuzzleManager::StopSounds()
{
    audio->StopBGM(MusicFade);
    audio->SwitchVolumeType(VolumeType::System);
    audio->RemoveCueSheet("puzzle_general_se");
    audio->RemoveCueSheetInCache("puzzle_gimmick_general_se");
}

void PuzzleManager::LeavePuzzleScene(bool isClear)
{
    if (IsPaused)
        Unpause(false);
    leavePuzzleSceneAction(isClear);
}

} // namespace k7n::Puzzle
