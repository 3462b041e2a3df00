#pragma once

#include "sandbox/Server.h"
#include "sandbox/game/Player.h"
#include "sandbox/game/Refusal.h"
#include "schema/master/Database.h"

#include <memory>
#include <span>

namespace k7n {

/// One call while it is being answered.
struct Call
{
    const SandboxRequest& request;
    engine::DateTime now;
    Players& players;
    const MemoryDatabase& master;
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
        return WriteAnswer(call, Function(call, *player, ReadRequest<In>(call)));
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
/// before there is one. What a function refuses, it refuses before it changes anything.
template <auto Function>
constexpr Endpoint AnsweredBy(const char* name)
{
    return {name, detail::Answerer<Function>::Answer, detail::Answerer<Function>::NeedsPlayer};
}

// The rows by area; Game.cpp puts them together.
std::span<const Endpoint> AccountEndpoints();
std::span<const Endpoint> SessionEndpoints();
std::span<const Endpoint> ProfileEndpoints();
std::span<const Endpoint> FriendEndpoints();
std::span<const Endpoint> HomeEndpoints();
std::span<const Endpoint> ShopEndpoints();

} // namespace k7n
