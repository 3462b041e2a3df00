/*
 * Takes presents out of a player's box, grants their content and files them in his history.
 * CatchUp first clears the box of expired entries and then sends the running gifts, each once per
 * player; PresentReceive takes out the entries that a request names by number. Both count an entry
 * as expired from the very moment of its ReceivingEndTime.
 */
#include "sandbox/game/Features.h"
#include "sandbox/game/Records.h"
#include "sandbox/game/Rewards.h"
#include "schema/master/Items.h"
#include "schema/messages/Items.h"

namespace k7n::sandbox {

namespace {

PresentReceiveOutParam PresentReceive(Call& call, Player& player, const PresentReceiveInParam& request)
{
    auto& box = player.state.ReceivablePresentBoxRewardInfo;
    auto& history = player.state.PresentBoxRewardHistoryInfo;
    // This loop only looks things up, and the next one makes the changes. So a refusal for one
    // number leaves the box and the history as they were, and nothing is granted by halves.
    RecordList<PresentBoxRewardInfo> entries;
    for (const PresentBoxRewardNo number : request.PresentBoxRewardNos) {
        const Key key{&PresentBoxRewardInfo::PresentBoxRewardNo, number};
        if (FindRecord(history, key))
            continue; // The answer got lost.
        const auto entry = FindRecord(box, key);
        if (!entry || entry->ReceivingEndTime <= call.now)
            throw Refusal(ErrorStatusCode::PresentExpired, "the present can't be received any more");
        entries.push_back(entry);
    }
    RewardCategoryInfo changed;
    for (const auto& entry : entries) {
        // For the numbers 5 and 5 the list holds the same entry twice: the first erase returns 1
        // and grants it, the second returns 0.
        if (std::erase(box, entry) == 0)
            continue; // Named twice.
        Grant(call, player, ContentOf(*entry, call.master), changed);
        entry->ReceivedTime = call.now;
        history.push_back(entry);
    }
    return {.RewardCategoryInfo = changed};
}

/// What everybody gets who comes in its time. What nobody took in time is gone: left in the box, it would
/// make the server refuse everything that is received with it.
void CatchUp(const Call& call, Player& player)
{
    std::erase_if(player.state.ReceivablePresentBoxRewardInfo,
                  [&](const auto& entry) { return entry->ReceivingEndTime <= call.now; });
    ForEachActive(
        call.master.MstPresentManagementAllUserTable(), [&](const MstPresentManagementAllUser& gift) {
            // PresentId 12 gives "gift/12". Once that is in the counts, the gift isn't sent again,
            // however often this runs.
            const std::string mark = "gift/" + std::to_string(static_cast<std::uint32_t>(gift.PresentId));
            if (!IsRunning(gift, call.now) || player.counts.Contains(mark))
                return;
            player.counts[mark] = 1;
            SendPresent(call, player, gift.PresentId);
        });
}

constexpr Endpoint Rows[] = {
    AnsweredBy<PresentReceive>("api/PresentReceive"),
};

} // namespace

const Feature PresentFeature{.endpoints = Rows, .catchUp = CatchUp};

} // namespace k7n::sandbox
