/*
 * Starts the same stage once more by changing the current pack and opening the puzzle scene with
 * it again. PlayAgain leads the way: it checks the stamina, stores the modes, has
 * ChooseSupportCard put a lent card into the pack, reports the start through CallPuzzleStartAPI
 * and then loads. The card must come before the report, because the request describes it.
 * isDecided is set at the beginning and never taken back here, which keeps a second start and the
 * end of the loop out.
 */
#include "client/frame/HistoryManager.h"
#include "client/frame/screens/SceneLoaderManager.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/TutorialUtil.h"
#include "client/net/Endpoints.h"
#include "client/ui/TouchBlock.h"
#include "client/user/ParamUtil.h"
#include "client/user/TeamCards.h"
#include "client/user/UserData.h"
#include "game/puzzle/PuzzleManager.h"
#include "game/puzzle/menu/PuzzleMenuController.h"
#include "schema/ITable.h"

#include <numeric>

// The same stage once more.

namespace k7n::Puzzle {

namespace {

// A lent card together with the one who lends it, since the card's own data doesn't lead back to
// him here.
struct Candidate
{
    engine::Shared<SupportCardInfo> card;
    engine::Shared<FriendInfo> owner;
};

// Goes through the three cards of each owner. On a Moon stage only his Moon card can be added,
// while on a stage for all attributes he can appear up to three times. The attribute is told by
// the place in which the card is lent, not by the card. Empty places, with no card or a zero id,
// are left out.
std::vector<Candidate> FindCandidates(const SupportUserListOutParam& answer, CardAttributeCode attribute)
{
    std::vector<Candidate> candidates;
    const auto add = [&](const engine::Shared<FriendInfo>& owner, CardAttributeCode ofCard,
                         const engine::Shared<SupportCardInfo>& card) {
        // Whatever lies below Sun names no single attribute, so each card suits.
        const bool suits = attribute < CardAttributeCode::Sun || attribute == ofCard;
        if (suits && card && card->CharacterCardId != CharacterCardId{})
            candidates.push_back({card, owner});
    };
    for (const auto& list : answer.SupportUserLists) {
        for (const auto& owner : list) {
            add(owner, CardAttributeCode::Sun, owner->SunSupportCardInfo);
            add(owner, CardAttributeCode::Moon, owner->MoonSupportCardInfo);
            add(owner, CardAttributeCode::Star, owner->StarSupportCardInfo);
        }
    }
    return candidates;
}

// Puts a lent card into the form that the pack carries, with its growth and its owner.
Own<SupportCardData> Lend(const Candidate& candidate)
{
    const SupportCardInfo& card = *candidate.card;
    const auto lent = engine::New<SupportCardData>(card.CharacterCardId);
    lent->supportCardTotalExp = card.TotalExp;
    lent->supportCardRevisionRank = card.RevisionRank;
    lent->supportCardLimitBreakCount = card.LimitBreakCount;
    lent->supportCardSpSkillLevel = card.SpSkillLevel;
    lent->supportCardAutoSkillLevel = card.AutoSkillLevel;
    lent->supportCardCombinationLevel = card.CombinationLevel;
    lent->FriendInfo = candidate.owner;
    return lent;
}

} // namespace

bool PuzzleManager::CheckStaminaIsEnough() const
{
    const MstPuzzleStage* stage = GetMstPuzzleStage();
    // Stages without a master row, such as those of stories, cost nothing by this reckoning.
    if (!stage)
        return true;
    const auto& team = Pack().PuzzleStagePartyData;
    // The boost multiplies the cost: a stage of 10 with a count of 3 needs 30. A count of 0, or no
    // team data, still means one play, so 10.
    const std::uint32_t times = team ? std::max(static_cast<std::uint32_t>(team->BoostStaminaCount), 1U) : 1;
    if (!isEventPuzzleStage)
        return paramUtil->Stamina.Get() >= stage->ConsumeStamina * times;
    const EventId event = table->MstPuzzleMapTable->FindByPuzzleMapId(stage->PuzzleMapId).EventId;
    const auto info = userData->UserEventTable->TryFindEventByEventId(event);
    // Events have a stamina of their own. Without a record for the event the player has none of
    // it, and the answer is no.
    return info && info->EventStaminaPossessionCount >= stage->ConsumeEventStamina * times;
}

Task<> PuzzleManager::PlayAgain()
{
    // A second tap, or a button of the result pressed meanwhile, finds the flag set and does
    // nothing.
    if (std::exchange(isDecided, true))
        co_return;
    loopOffButton->GetNode().SetActive(false);
    if (!CheckStaminaIsEnough()) {
        co_await puzzleMenuController->ShowStaminaLackPopup();
        StopSounds();
        co_return LeavePuzzleScene(true);
    }
    // The next screen knows only the pack, so StartPuzzle finds the modes there.
    Pack().isAuto = isAuto;
    Pack().isLoop = isLoop;
    // Tutorial and debug plays skip the server and are loaded at once.
    const bool isOfServer = !Pack().isDebug && (PuzzleCategory == k7n::Puzzle::PuzzleCategory::Normal ||
                                                PuzzleCategory == k7n::Puzzle::PuzzleCategory::Story);
    if (isOfServer) {
        // If either fails, no new play has begun that could be shown, and the screen is left.
        if (!co_await ChooseSupportCard() || !co_await CallPuzzleStartAPI()) {
            StopSounds();
            co_return LeavePuzzleScene(false);
        }
    }
    // The new play takes this one's place in the history only when nothing lies between them.
    const TouchBlock::Hold hold;
    co_await HistoryManager::RemoveAllAdditiveScene();
    LoadSamePuzzleStage();
}

/// The strongest of those that are lent now. Without any, the card of this play stays. False when a window
/// leads the player elsewhere: he must not pay for a play then.
Task<bool> PuzzleManager::ChooseSupportCard()
{
    const auto call = engine::New<SupportUserListAPI>(SupportUserListInParam{});
    const ApiResult result = co_await apiManager->Send(call, {.ignoreErrorPopUp = true});
    // An answer with a status is still an answer, and the play goes on with its old card. Without
    // any status the way is cut off, and false stops the start.
    if (!result)
        co_return result.status.has_value();
    const auto candidates = FindCandidates(call->outParam, GetStageAttribute());
    if (candidates.empty())
        co_return true;
    // The card of the play just ended is kept for the loop's result before a new one replaces it.
    // This stands after the check for candidates, so a card that stays isn't listed here.
    if (Pack().SupportCardData)
        Pack().LoopResultSupportCardDataList.push_back(Pack().SupportCardData);
    std::uint32_t best = 0;
    for (const Candidate& candidate : candidates) {
        const SupportCardInfo& card = *candidate.card;
        const auto params = cardUtil->CalAllCardParam(card.CharacterCardId, card.TotalExp, card.RevisionRank,
                                                      card.LimitBreakCount);
        const std::uint32_t total = std::accumulate(params.begin(), params.end(), 0U);
        // The first candidate is taken even with a total of 0, because best starts there. Of
        // equals the later one wins: with totals of 500, 700 and 700 the third is lent.
        if (total < best)
            continue;
        best = total;
        Pack().SupportCardData = Lend(candidate);
    }
    co_return true;
}

Task<bool> PuzzleManager::CallPuzzleStartAPI()
{
    // Up to that point of the tutorial the server isn't told of plays, so the start counts as
    // done.
    if (!tutorialUtil->HasSecondPuzzleTutorialClear())
        co_return true;
    const auto& team = Pack().PuzzleStagePartyData;
    const SupportCardData* support = Pack().SupportCardData.Get();
    if (const auto* stage = dynamic_cast<const PuzzleStageData*>(Pack().stageData.Get())) {
        // Without the answer, this screen has nothing more to show: the player is led back.
        constexpr IApiManager::Options options{.findsOutWhatIsLost = true};
        // Must come before the request is filled, since that copies the three flags.
        DropMissingBoostItems();
        PuzzleStartInParam request{.PuzzleMapId = stage->PuzzleMapId,
                                   .PuzzleStageNo = stage->PuzzleStageNo,
                                   .PuzzleType = stage->PuzzleType,
                                   .TeamNo = team->TeamNo,
                                   .UseBoostItem1 = team->IsBringInItem1,
                                   .UseBoostItem2 = team->IsBringInItem2,
                                   .UseBoostItem3 = team->IsBringInItem3,
                                   .StaminaBoostCoefficient = team->BoostStaminaCount};
        if (support)
            DescribeSupport(request, *support, *cardUtil);
        co_return static_cast<bool>(
            co_await apiManager->Send(engine::New<PuzzleStartAPI>(std::move(request)), options));
    }
    const auto* story = dynamic_cast<const StoryStageData*>(Pack().stageData.Get());
    // A story that has been read is played without a report. Stage data of any other kind also
    // needs none.
    if (!story || story->HasRead || Pack().HasReadStory)
        co_return true;
    PuzzleWithStoryStartInParam request{.StoryTypeCode = Pack().StoryTypeCode,
                                        .StoryTargetBaseId = Pack().StoryTargetBaseId,
                                        .StoryTargetChapterId = Pack().StoryTargetChapterId,
                                        .StoryTargetSectionNo = Pack().StoryTargetSectionNo,
                                        .TeamNo = team->TeamNo};
    if (support)
        DescribeSupport(request, *support, *cardUtil);
    co_return static_cast<bool>(
        co_await apiManager->Send(engine::New<PuzzleWithStoryStartAPI>(std::move(request)), {}));
}

/// Items are brought along once more only if the player has said so, and still has them.
void PuzzleManager::DropMissingBoostItems()
{
    const MstPuzzleStage* stage = GetMstPuzzleStage();
    auto& team = *Pack().PuzzleStagePartyData;
    const auto has = [&](ItemId item) { return userData->UserItemTable->FindById(item)->ItemCount > 0; };
    // Flags can only fall here, none is raised. Say the player keeps his items and brought the
    // first two, with 2 and 0 of them left: the first stays, the second is dropped. Without his
    // consent, or without a master row, all three fall. An item that wasn't brought isn't looked
    // up at all.
    const bool keeps = Pack().useSameItemsInLoop && stage;
    team.IsBringInItem1 = keeps && team.IsBringInItem1 && has(stage->BoostItemId1);
    team.IsBringInItem2 = keeps && team.IsBringInItem2 && has(stage->BoostItemId2);
    team.IsBringInItem3 = keeps && team.IsBringInItem3 && has(stage->BoostItemId3);
}

void PuzzleManager::LoadSamePuzzleStage()
{
    // A retry from the pause menu arrives here with time still standing, which must not pass on to
    // the new screen. The old music isn't restarted for it.
    if (IsPaused)
        Unpause(false);
    sceneLoaderManager->OpenPuzzleScene(Pack());
}

} // namespace k7n::Puzzle
