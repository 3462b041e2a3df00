#pragma once

#include "schema/messages/Events.h"

namespace k7n {

/// Makes up rankings in the shape in which the game server sends them.
class RankingInfoGenerator
{
public:
    static RankingInfo GenerateRandomRankingInfo(EventId id, RankingType type);
    static engine::List<engine::Shared<Ranking>> GenerateRandomRankingList(int count);
    static FriendInfo GenerateRandomFriendInfo();
    static SupportCardInfo GenerateRandomSupportCardInfo();
    static engine::List<ProfilePublicSettingCode> GenerateRandomPrivateSettingCodes();
    static engine::DateTime GenerateRandomDate();
};

} // namespace k7n
