/*
 * Picks the support points by friend status: Follow and MutualFollow share one amount, Unknown,
 * Follower and Guest the other.
 */
#include "rules/SupportPoints.h"

#include "schema/enums/Profile.h"
#include "schema/master/System.h"

namespace k7n {

std::uint32_t SupportPt(const MstConstant& constant, FriendStatus ownerStatus)
{
    switch (ownerStatus) {
    case FriendStatus::Follow:
    case FriendStatus::MutualFollow:
        return constant.SupportPtFollow;
    case FriendStatus::Unknown:
    case FriendStatus::Follower:
    case FriendStatus::Guest:
        return constant.SupportPtGuest;
    }
    // Reached only by a status that no case names.
    return 0;
}

} // namespace k7n
