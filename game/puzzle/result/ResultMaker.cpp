/*
 * Builds the data of the result screen by comparing two snapshots of the player, taken by the same
 * method from the user tables. Begin comes first: it keeps the play, the stage and the event and
 * takes the snapshot from before. TakeAnswer stores the rewards that the server reported, which
 * LoadRewardSprites and MakeResult then read. MakeResult takes the second snapshot, so the gains
 * show only if the user tables have been updated since Begin.
 */
#include "game/puzzle/result/ResultMaker.h"

#include "client/assets/LoadFiles.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/EventUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "game/puzzle/rules/play/ComboCounter.h"
#include "game/puzzle/rules/play/ScoreManager.h"
#include "schema/ITable.h"
#include "schema/master/Cards.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"

#include <algorithm>

namespace k7n::Puzzle {

namespace {

template <class List>
void RemoveEmpty(List& contents)
{
    // Null entries go as well, so later code may use what remains without a check.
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
    // A single content can't be erased from a list, so it is set to null, which its readers skip.
    if (drops.RankRewardContent && drops.RankRewardContent->RewardCount == 0)
        drops.RankRewardContent = nullptr;
}

std::string SideName(PuzzleType type)
{
    // 1 gives A and 5 gives E. A value outside of that, such as 0, gives an empty name.
    const auto letter = static_cast<char>('A' + static_cast<int>(type) - 1);
    return letter >= 'A' && letter <= 'E' ? std::string("SIDE ") + letter : "";
}

} // namespace

void ResultMaker::Begin(Play& wonPlay, const MstPuzzleStage* playedStage, bool isTutorialDone)
{
    // Only the address is kept, so the play has to live until MakeResult is done.
    play = &wonPlay;
    stage = playedStage;
    // Without a stage there is no event either. A null event leaves the event counts at their
    // defaults and makes MakeResult leave out TellEvent.
    event = stage ? eventUtil->GetActiveEventData() : nullptr;
    maxCombo = play->combo->LargestCombo();
    // Last, since StateOfPlayer reads the play and the event set above.
    before = StateOfPlayer(isTutorialDone);
}

void ResultMaker::TakeAnswer(const PuzzleClearOutParam& answer)
{
    ResultPuzzleStageInfo = answer.PuzzleStageInfo;
    PuzzleRewardAchievementInfo = answer.PuzzleRewardAchievementInfo;
    PuzzleRewardDropInfo = answer.PuzzleRewardDropInfo;
    // Done here, before the screen is built, so that a reward with a count of 0 gets no icon.
    if (PuzzleRewardDropInfo)
        RemoveEmptyRewardContents(*PuzzleRewardDropInfo);
}

ResultMaker::PlayerState ResultMaker::StateOfPlayer(bool isTutorialDone) const
{
    PlayerState state;
    for (const PuzzleParty::Card& card : play->party.cards) {
        // Empty places are skipped, so an index in the two lists need not be the place in the
        // party.
        if (!card.info)
            continue;
        const auto character = userData->UserCharacterTable->FindById(card.CharacterId);
        // Added before the support card is sorted out below: that card has a nice count but no
        // entry among the cards.
        state.niceCounts.push_back(character && isTutorialDone ? character->NiceCount : 0);
        if (&card == &play->party.cards[PuzzleParty::SupportPlace])
            continue;
        const auto own = userData->UserCharacterCardTable->FindById(card.info->CharacterCardId);
        // A copy, so that the change below doesn't reach the user's table. A card that the user
        // doesn't own is taken from the party.
        CharacterCardInfo copy = own ? *own : *card.info;
        // Before the tutorial is done, the old values count as zero and all that the tables hold
        // afterwards appears as gained: a card with 120 exp counts from 0 to 120.
        if (!isTutorialDone)
            copy.CardLevelTotalExp = 0;
        state.cards.push_back(std::move(copy));
    }
    const auto& param = userData->ParamInfoUserTable->ParamInfo;
    state.rankExp = param && isTutorialDone ? param->RankTotalExp : 0;
    state.coins = userData->UserItemTable->FindById(ItemId::Coin)->ItemCount;
    // Without a record for the event, the state keeps its default counts.
    if (const auto info = event ? userData->UserEventTable->TryFindEventByEventId(event->EventId) : nullptr)
        state.event = *info;
    return state;
}

Task<> ResultMaker::LoadRewardSprites(CancellationToken token)
{
    std::vector<std::string> names;
    const auto add = [&](const engine::Shared<RewardContent>& content) {
        if (!content)
            return;
        // Only items and character cards add a name here; other types are passed over. An id that
        // the master table doesn't know is logged and left out, and the rest is still loaded.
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
        // The names that PuzzleResultCard asks for when it is initialized.
        for (const auto& card : before.cards)
            names.push_back(PuzzleUtil::GetResultCardIconName(card->CharacterCardId));
    }
    // With no names there is nothing to wait for, and the loading sign stays away.
    if (!names.empty())
        co_await LoadFiles<engine::Sprite>(std::move(names), LoadingSign::Overlay, token);
}

std::uint32_t ResultMaker::GetObtainedCoinCountFromPuzzleRewardAchievementInfo() const
{
    std::uint32_t coins = 0;
    if (!PuzzleRewardAchievementInfo)
        return coins;
    // Only coins are added up; other items and other reward types don't count.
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

Task<Own<PuzzleResultAnimationInfo>> ResultMaker::MakeResult(const PuzzleSceneDataPack& pack,
                                                             int oldHighScore)
{
    // Always as if the tutorial were done, since this snapshot has to hold the real values.
    PlayerState now = StateOfPlayer(true);
    const auto info = engine::New<PuzzleResultAnimationInfo>();
    info->OldCharacterCardInfos = before.cards;
    info->NewCharacterCardInfos = std::move(now.cards);
    info->Score = play->score->score;
    info->OldHighScore = oldHighScore;
    // Without stage info from the server, the score just made stands as the high score.
    info->HighScore =
        ResultPuzzleStageInfo ? static_cast<std::int32_t>(ResultPuzzleStageInfo->HighScore) : info->Score;
    info->Combo = maxCombo;
    info->Rank = play->score->GetPuzzleScoreRank();
    info->OldRankExp = before.rankExp;
    info->NewRankExp = now.rankExp;
    // The tables already hold the coins of achievements, so these are taken off. With 1000 before,
    // 1500 now and 200 from achievements, the total is 1300 and 300 are earned.
    info->TotalCoin =
        static_cast<std::int32_t>(now.coins - GetObtainedCoinCountFromPuzzleRewardAchievementInfo());
    info->EarnedCoin = info->TotalCoin - static_cast<std::int32_t>(before.coins);
    info->OldNiceCounts = before.niceCounts;
    info->NewNiceCounts = std::move(now.niceCounts);
    // The colour of the leader, who has the first place.
    info->CharacterColor = characterUtil->GetCharacterColor(play->party.cards[0].CharacterId);
    info->RewardDropInfo = PuzzleRewardDropInfo;
    info->RewardAchievementInfo = PuzzleRewardAchievementInfo;
    info->IsCoinStage = play->isCoinStage;
    info->IsEventPuzzle = event != nullptr;
    info->IsDebug = pack.isDebug;
    if (const auto& team = pack.PuzzleStagePartyData) {
        // A count of 0 is raised to 1, which is also the value when the pack has no team.
        info->BoostStaminaCount = std::max(static_cast<int>(team->BoostStaminaCount), 1);
        info->LevelIsBoosted = team->IsBringInItem1;
        info->CoinIsBoosted = team->IsBringInItem2;
        info->ItemIsBoosted = team->IsBringInItem3;
    }
    TellStage(*info);
    // After the other values, as it waits for sprites. The event part of the second snapshot is
    // still whole here; only its cards and nice counts were moved out.
    if (event)
        co_await TellEvent(*info, now.event);
    co_return info;
}

void ResultMaker::TellStage(PuzzleResultAnimationInfo& info) const
{
    info.MstPuzzleStage = stage;
    if (!stage)
        return;
    // The song is found by way of this record. If either is missing the title stays empty, while
    // the side comes from the stage alone.
    const MstMusicPuzzleStage* record =
        table->MstMusicPuzzleStageTable->TryFindByMusicPuzzleStageId(stage->MusicPuzzleStageId);
    const MstMusic* song = record ? table->MstMusicTable->TryFindByMusicId(record->MusicId) : nullptr;
    info.MusicTitle = song ? song->DisplayName : "";
    info.MusicSide = SideName(stage->PuzzleType);
}

Task<> ResultMaker::TellEvent(PuzzleResultAnimationInfo& info, const EventInfo& now) const
{
    info.OldEventItemCount = before.event.EventItemPossessionCount;
    info.OldEventStaminaCount = before.event.EventStaminaPossessionCount;
    info.NewEventItemCount = now.EventItemPossessionCount;
    info.NewEventStaminaCount = now.EventStaminaPossessionCount;
    info.EventItemTotalCount = now.EventItemTotalGetCount;
    // Needs an event, which the caller has checked.
    info.ItemCountForNextEventStory = eventUtil->GetNextStoryUnlockPoints(*event);
    std::vector<CharacterCardId> cards;
    // The support card isn't left out here, unlike in the list of cards in StateOfPlayer.
    for (const PuzzleParty::Card& card : play->party.cards) {
        if (card.info)
            cards.push_back(card.info->CharacterCardId);
    }
    info.EventBonus = cardUtil->CalcEventBonus(event->EventId, cards);
    // The two sprites are fetched one after the other, and the result isn't handed out until both
    // are there.
    info.EventItemSprite = co_await eventUtil->GetEventItemSprite(event->EventId);
    info.EventStaminaSprite = co_await eventUtil->GetStaminaIconSprite(event->EventId);
}

} // namespace k7n::Puzzle
