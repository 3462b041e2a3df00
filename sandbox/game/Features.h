#pragma once

#include "sandbox/game/Days.h"
#include "sandbox/game/MissionWatch.h"
#include "sandbox/game/Player.h"
#include "sandbox/game/Refusal.h"
#include "sandbox/game/Request.h"
#include "schema/master/Database.h"

#include <span>
#include <string_view>

namespace k7n::sandbox {

/// One call while it is being answered.
struct Call
{
    const SandboxRequest& request;
    engine::DateTime now;
    Players& players;
    const MemoryDatabase& master;
    std::uint32_t seed; ///< See Luck.h.
    /// What the answer tells of missions; see Missions.h.
    engine::Shared<InAppNotificationInfo> notices;
};

/// A row of the server: a call's name, and who answers it.
struct Endpoint
{
    const char* name;
    engine::Bytes (*answer)(Call& call, Player* player);
    bool needsPlayer;
};

namespace detail {

template <class In>
In ReadRequest(const Call& call)
{
    const auto request = Decode<engine::Shared<In>>(call.request.body);
    return request ? *request : In{};
}

template <class Out>
engine::Bytes WriteAnswer(const Call& call, Out out)
{
    if constexpr (requires { out.InAppNotificationInfo; })
        out.InAppNotificationInfo = call.notices;
    return Encode(out, Compression::Lz4Block);
}

template <auto Function>
struct Answerer;

template <class Out, class In, Out (*Function)(Call&, Player&, const In&)>
struct Answerer<Function>
{
    static constexpr bool NeedsPlayer = true;
    static engine::Bytes Answer(Call& call, Player* player)
    {
        const MissionWatch watch(call, *player);
        Out out = Function(call, *player, ReadRequest<In>(call));
        watch.TellMissions();
        return WriteAnswer(call, std::move(out));
    }
};

template <class Out, class In, Out (*Function)(Call&, const In&)>
struct Answerer<Function>
{
    static constexpr bool NeedsPlayer = false;
    static engine::Bytes Answer(Call& call, Player*)
    {
        return WriteAnswer(call, Function(call, ReadRequest<In>(call)));
    }
};

} // namespace detail

/// Makes a row of a function `Out F(Call&, Player&, const In&)`; without the player for calls that come
/// before there is one. Of a request that fails, nothing stays changed.
template <auto Function>
constexpr Endpoint AnsweredBy(const char* name)
{
    return {name, detail::Answerer<Function>::Answer, detail::Answerer<Function>::NeedsPlayer};
}

/// What one feature adds to the server. Each has a file of its own, and a line in Features.cpp.
struct Feature
{
    std::span<const Endpoint> endpoints;
    /// Gives a player what he lacks of the feature's records, and opens what he has earned by now. A new
    /// player has nothing at all; later come the records that master data has got since.
    void (*catchUp)(const Call& call, Player& player) = nullptr;
    /// Starts anew what is counted for a day, a week or a month.
    void (*startDay)(const Call& call, Player& player, DayChange change) = nullptr;
};

extern const Feature CardGrowthFeature;
extern const Feature AccountFeature, CampaignFeature, CardFeature, CharacterFeature, CheatFeature,
    EventFeature, ExchangeFeature, FriendFeature, GachaFeature, HomeFeature, ItemFeature, MissionFeature,
    MusicFeature, PlayFeature, PresentFeature, ProfileFeature, PurchaseFeature, PuzzleFeature, SessionFeature,
    SpinAlbumFeature, SpinFeature, SpinPlayFeature, StoryFeature, TeamFeature;

/// Null if no feature answers this call.
const Endpoint* FindEndpoint(std::string_view name);
/// Lets all features catch up, in their order.
void BringUpToDate(const Call& call, Player& player);
/// Lets all features start the day if it is another one than at the player's last call.
void StartNewDay(const Call& call, Player& player);

} // namespace k7n::sandbox
