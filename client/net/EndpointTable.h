#pragma once

// For Endpoints*.cpp only: what a row of the endpoints' table is made of.

#include "client/net/Endpoints.h"
#include "client/user/UserData.h"
#include "schema/messages/Items.h"
#include "schema/messages/Player.h"
#include "schema/runtime/Document.h"

namespace k7n {

struct EndpointRow
{
    std::string_view name; ///< Below the game server's address.
    WhenRepeated whenRepeated = WhenRepeated::SameAnswer;
    bool hasRequest = true; ///< Without one, nil is sent.
};

/// Names an endpoint; the block behind it merges an answer, with `in`, `out` and `user`. What an answer lacks
/// changes nothing.
#define ENDPOINT(area, Name) ENDPOINT_ROW(Name, {#area "/" #Name})
/// One that does something more each time it is carried out.
#define ONCE_ENDPOINT(area, Name) ENDPOINT_ROW(Name, {#area "/" #Name, WhenRepeated::DoneAgain})
/// One that ends a play.
#define ENDING_ENDPOINT(area, Name) ENDPOINT_ROW(Name, {#area "/" #Name, WhenRepeated::Refused})
#define BARE_ENDPOINT(area, Name) ENDPOINT_ROW(Name, {#area "/" #Name, WhenRepeated::SameAnswer, false})

#define ENDPOINT_ROW(Name, ...)                                                                              \
    static constexpr EndpointRow RowOf(const Name##InParam&)                                                 \
    {                                                                                                        \
        return __VA_ARGS__;                                                                                  \
    }                                                                                                        \
    static void Merge(const Name##InParam& in, const Name##OutParam& out, IUserData& user);                  \
    template class Endpoint<Name##InParam, Name##OutParam>;                                                  \
    static void Merge([[maybe_unused]] const Name##InParam& in, [[maybe_unused]] const Name##OutParam& out,  \
                      [[maybe_unused]] IUserData& user)

template <class TIn, class TOut>
std::string_view Endpoint<TIn, TOut>::Name() const
{
    return RowOf(this->inParam).name;
}

template <class TIn, class TOut>
WhenRepeated Endpoint<TIn, TOut>::WhenRepeated() const
{
    const k7n::WhenRepeated row = RowOf(this->inParam).whenRepeated;
    if (row != k7n::WhenRepeated::SameAnswer)
        return row;
    if constexpr (requires { this->outParam.RewardCategoryInfo; })
        return k7n::WhenRepeated::RewardsMissing;
    if constexpr (requires { this->outParam.MissionInfos; })
        return row; // The player's state: it has all missions, and needs no news of them.
    if constexpr (requires { this->outParam.InAppNotificationInfo; })
        return k7n::WhenRepeated::RewardsMissing;
    return row;
}

template <class TIn, class TOut>
engine::Bytes Endpoint<TIn, TOut>::SetPostData() const
{
    return RowOf(this->inParam).hasRequest ? Encode(this->inParam, Compression::Lz4Block)
                                           : Encode(engine::Shared<TIn>());
}

template <class TIn, class TOut>
void Endpoint<TIn, TOut>::ReadResponse(std::span<const std::uint8_t> body)
{
    const auto response = Decode<engine::Shared<TOut>>(body);
    hasResponse = !!response;
    this->outParam = response ? *response : TOut();
}

template <class TIn, class TOut>
void Endpoint<TIn, TOut>::ApplyUserDataFromResponse(IUserData& userData)
{
    if (hasResponse)
        Merge(this->inParam, this->outParam, userData);
}

template <class TIn, class TOut>
void Endpoint<TIn, TOut>::SendNotifications([[maybe_unused]] IUserData& userData)
{
    if constexpr (requires { this->outParam.InAppNotificationInfo; }) {
        userData.InAppNotificationTable->UpdateInfo(this->outParam.InAppNotificationInfo.Get());
        userData.InAppNotificationTable->SendNotification();
    }
}

/// Puts a part of the answer in the place of what the player's data hold.
template <class T>
void Take(engine::Shared<T>& held, const engine::Shared<T>& part)
{
    if (part)
        held = part;
}
template <class T>
void Take(engine::List<engine::Shared<T>>& held, const engine::List<engine::Shared<T>>& part)
{
    if (part.IsNull())
        return;
    held = part;
    std::erase(held, nullptr); // Screens go through the whole list.
}

/// A table holds these records and no others from now on.
template <class Table, class T>
void Set(Table& table, const engine::List<T>& infos)
{
    if (!infos.IsNull())
        table->SetInfos(infos);
}

/// Each kind of stories that the answer holds, as `Set`.
template <class Out>
void SetStories(UserStoryTable& table, const Out& out)
{
    if (!out.MainStoryInfos.IsNull())
        table.SetMainStoryInfos(out.MainStoryInfos);
    if (!out.EventStoryInfos.IsNull())
        table.SetEventStoryInfos(out.EventStoryInfos);
    if (!out.CharacterStoryInfos.IsNull())
        table.SetCharacterStoryInfos(out.CharacterStoryInfos);
    if (!out.CharacterCardStoryInfos.IsNull())
        table.SetCharacterCardStoryInfos(out.CharacterCardStoryInfos);
}

} // namespace k7n
