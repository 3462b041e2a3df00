#pragma once

#include "client/frame/ReceiveData.h"
#include "schema/Forward.h"

#include <algorithm>
#include <functional>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace k7n {

class IBackgroundUtil;
class ICardUtil;
class ICostumeUtil;
class IMusicUtil;
class ITable;
class ITextUtil;
class IUserData;

/// A reward as all of the game names it: a kind, an id of that kind, and how many. Presents derive from it.
struct Reward
{
    RewardTypeCode rewardTypeCode{};
    RewardTargetId rewardTargetId{};
    std::uint32_t rewardCount = 0;
};

/// Equal rewards become one, where the first of them stood. `of` gives the `RewardContent` of an entry.
template <class T, class Of = std::identity>
std::vector<T> CombineRewards(const std::vector<T>& entries, Of of = {})
{
    std::vector<T> combined;
    for (const T& entry : entries) {
        const RewardContent& reward = std::invoke(of, entry);
        const auto same = std::ranges::find_if(
            combined,
            [&reward](const RewardContent& other) {
                return other.RewardTypeCode == reward.RewardTypeCode &&
                       other.RewardTargetId == reward.RewardTargetId;
            },
            of);
        if (same == combined.end())
            combined.push_back(entry);
        else
            std::invoke(of, *same).RewardCount += reward.RewardCount;
    }
    return combined;
}

/// How the reward window shows rewards.
struct RewardDisplay
{
    /// The kinds whose details open with a tap.
    Item::DetailTypes shouldShowDetailTypes;
    /// Honors and pins that the player doesn't have look locked.
    bool showOwnedHonorOnly = false;
    bool showOwnedPinOnly = false;
};

/// What rewards are called, and how they are shown. Kinds that can't be shown throw.
class IRewardUtil : public engine::Object
{
public:
    using ReceiveDatas = std::vector<Own<Item::ReceiveData>>;

    /// All rewards of one or several groups.
    virtual ReceiveDatas DirectRewardGroupIdToReceiveData(std::span<const DirectRewardGroupId> ids,
                                                          const RewardDisplay& display = {}) = 0;
    ReceiveDatas DirectRewardGroupIdToReceiveData(DirectRewardGroupId id, const RewardDisplay& display = {})
    {
        return DirectRewardGroupIdToReceiveData({&id, 1}, display);
    }
    /// The same for rewards that the player has got already: a group that can't be shown hides nothing else.
    ReceiveDatas ReceivedRewards(std::span<const DirectRewardGroupId> ids);
    ReceiveDatas ReceivedRewards(DirectRewardGroupId id) { return ReceivedRewards({&id, 1}); }
    virtual ReceiveDatas MstDirectRewardToReceiveData(std::span<const MstDirectReward* const> rewards,
                                                      const RewardDisplay& display = {}) = 0;
    /// Of one present, or of none.
    virtual ReceiveDatas PresentInfoToReceiveData(const Reward* presentInfo,
                                                  const RewardDisplay& display = {}) = 0;

    virtual std::string GetRewardName(RewardTypeCode rewardTypeCode, RewardTargetId rewardTargetId) = 0;
    /// For the window that explains a reward; both empty for cards and items, which have windows of their
    /// own.
    virtual std::pair<std::string, std::string> GetTitleAndDescription(RewardTypeCode rewardTypeCode,
                                                                       RewardTargetId rewardTargetId) = 0;
};

class RewardUtil final : public IRewardUtil
{
public:
    ReceiveDatas DirectRewardGroupIdToReceiveData(std::span<const DirectRewardGroupId> ids,
                                                  const RewardDisplay& display) override;
    ReceiveDatas MstDirectRewardToReceiveData(std::span<const MstDirectReward* const> rewards,
                                              const RewardDisplay& display) override;
    ReceiveDatas PresentInfoToReceiveData(const Reward* presentInfo, const RewardDisplay& display) override;
    std::string GetRewardName(RewardTypeCode rewardTypeCode, RewardTargetId rewardTargetId) override;
    std::pair<std::string, std::string> GetTitleAndDescription(RewardTypeCode rewardTypeCode,
                                                               RewardTargetId rewardTargetId) override;

private:
    Own<Item::ReceiveData> GetReceiveData(const Reward& reward, const RewardDisplay& display) const;

    Inject<ITable> table;
    Inject<IUserData> userData;
    Inject<ICardUtil> cardUtil;
    Inject<ITextUtil> textUtil;
    Inject<ICostumeUtil> costumeUtil;
    Inject<IBackgroundUtil> backgroundUtil;
    Inject<IMusicUtil> musicUtil;
};

} // namespace k7n
