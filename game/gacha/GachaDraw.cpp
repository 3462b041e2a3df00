/*
 * Runs a draw on the server and reports its cards and rewards, even if the answer gets lost on the
 * way. `Run` notes the owned cards, the draw count and a time before it sends. After a normal
 * answer it takes the cards from there; after a lost one it loads the gacha's records anew and
 * looks for a draw that wasn't there before. An empty result means that no draw is known to have
 * happened.
 */
#include "game/gacha/GachaDraw.h"

#include "client/frame/TimeManager.h"
#include "client/net/Endpoints.h"
#include "client/ui/Sound.h"
#include "client/user/RewardUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Once.h"
#include "schema/ITable.h"
#include "schema/master/Gacha.h"
#include "schema/messages/Cards.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/GameInfo.h"

#include <algorithm>

namespace k7n::Gacha {

namespace {

/// Keeps notices of missions off the presentation until the result is there, or nothing comes of it.
class Quiet
{
public:
    explicit Quiet(InAppNotificationTable* notices) : notices(notices)
    {
        notices->SetShouldDisplayNotification(false);
    }
    Quiet(const Quiet&) = delete;
    Quiet& operator=(const Quiet&) = delete;
    ~Quiet()
    {
        // Unless kept, the notices come back on every way out of `Run`, also when an exception
        // ends it.
        if (!isKept && notices)
            notices->SetShouldDisplayNotification(true);
    }
    void Keep() { isKept = true; }

private:
    Ref<InAppNotificationTable> notices;
    bool isKept = false;
};

} // namespace

std::vector<CharacterCardId> GachaDraw::OwnedCards() const
{
    std::vector<CharacterCardId> cards;
    for (const auto& card : userData->UserCharacterCardTable->GetAllData())
        cards.push_back(card->CharacterCardId);
    return cards;
}

Task<std::optional<GachaDraw::Result>> GachaDraw::Run(GachaButtonId id)
{
    const MstGachaButton* button = table->MstGachaButtonTable->TryFindByGachaButtonId(id);
    // Holds the turn until the coroutine ends, so a second call during the request gives nothing
    // instead of a second draw.
    const engine::Once turn(isRunning);
    if (!button || !turn)
        co_return std::nullopt;
    Quiet quiet(userData->InAppNotificationTable.Get());
    // Cards and count must be taken before the request, as the branch for a lost answer compares
    // against them.
    const std::vector<CharacterCardId> ownedBefore = OwnedCards();
    const auto countBefore = CountOf(*button);
    // The server's clock and ours may differ a little; draws of this session are known to the second.
    engine::DateTime since = TimeManager::GetActualServerTime() - engine::TimeSpan::FromMinutes(1);
    // With the clock at 12:00:00 `since` is 11:59:00; a known draw at 11:59:30 moves it there, so
    // that this one can't pass for the new one.
    if (const GachaHistoryInfo* last = Newest(button->GachaId))
        since = std::max(since, last->GachaRunTime);
    const auto call = engine::New<GachaAPI>(GachaRunInParam{.GachaButtonId = id});
    const ApiResult sent = co_await apiManager->Send(call, {.findsOutWhatIsLost = true});

    std::optional<Result> result;
    if (sent) {
        result.emplace();
        for (const auto& card : call->outParam.CharacterCardGetResults)
            result->cards.push_back(card);
        if (call->outParam.GachaInfo) {
            userData->UserGachaTable->UpdateGachaInfo(call->outParam.GachaInfo);
        } else {
            // Without `GachaInfo` in the answer the gacha leaves the list of open ones, and the
            // others are handed back.
            auto open = userData->UserGachaTable->GetAllGachaInfos();
            std::erase_if(open, [button](const auto& info) { return info->OpenGachaId == button->GachaId; });
            userData->UserGachaTable->UpdateGachaInfos(open);
        }
        if (call->outParam.RewardCategoryInfo)
            result->rewards = rewardUtil->ReceivedRewards(button->DirectRewardGroupId);
    } else if (sent.outcome == ApiOutcome::Lost) {
        const GameInfoInParam news{
            .GameInfoCodes = {GameInfoCode::GachaInfo, GameInfoCode::GachaHistoryInfo}};
        // The count is read again only after the reload. A change from 3 to 4 points to a draw,
        // but 3 to nothing, when the gacha has closed, is a change too, so `FindDraw` still has to
        // check the history.
        if (co_await apiManager->Send(engine::New<GameInfoAPI>(news), {}) && CountOf(*button) != countBefore)
            result = FindDraw(button->GachaId, since, ownedBefore);
        // There is no answer here to tell of rewards, so the button's group decides.
        if (result && button->DirectRewardGroupId != DirectRewardGroupId{})
            result->rewards = rewardUtil->ReceivedRewards(button->DirectRewardGroupId);
    }
    if (result) {
        quiet.Keep();
        PlaySE(CommonSE::BigDecision);
    }
    co_return result;
}

// Zero and nothing differ: zero is a listed gacha whose button has no record or no draws, nothing
// is a gacha that isn't in the list.
std::optional<std::uint32_t> GachaDraw::CountOf(const MstGachaButton& button) const
{
    for (const auto& gacha : userData->UserGachaTable->GetAllGachaInfos()) {
        if (gacha->OpenGachaId != button.GachaId)
            continue;
        for (const auto& counts : gacha->GachaButtonInfos) {
            if (counts->GachaButtonId == button.GachaButtonId)
                return counts->GachaRunCount;
        }
        return 0; // Without a record it has never been drawn.
    }
    return std::nullopt;
}

// The pointer leads into the user's data, so use it before another request can change that.
const GachaHistoryInfo* GachaDraw::Newest(GachaId gacha) const
{
    const GachaHistoryInfo* newest = nullptr;
    for (const auto& entry : userData->UserGachaTable->GetAllGachaHistoryInfos()) {
        if (entry->GachaId == gacha && (!newest || entry->GachaRunTime > newest->GachaRunTime))
            newest = entry.operator->();
    }
    return newest;
}

/// A gacha may have closed without a draw, so that its newest one is an old one.
std::optional<GachaDraw::Result> GachaDraw::FindDraw(GachaId gacha, engine::DateTime since,
                                                     const std::vector<CharacterCardId>& ownedBefore) const
{
    const GachaHistoryInfo* newest = Newest(gacha);
    if (!newest || newest->GachaRunTime <= since)
        return std::nullopt;
    Result result;
    std::vector<CharacterCardId> owned = ownedBefore;
    for (const CharacterCardId card : newest->GachaResults) {
        // `owned` grows with each card, so a card drawn twice is new only once: {7, 7} without a 7
        // before gives true, then false.
        const bool isNew = std::ranges::count(owned, card) == 0;
        result.cards.push_back(CharacterCardGetResult{.CharacterCardId = card, .IsNew = isNew});
        owned.push_back(card);
    }
    return result;
}

} // namespace k7n::Gacha
