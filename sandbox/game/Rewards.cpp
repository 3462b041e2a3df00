/*
 * Turns rewards into records of the player, and keeps presents in a box until their content is
 * asked for. Grant changes the player's state and notes the touched records in the caller's
 * RewardCategoryInfo, so several grants can add up in one answer. SendPresent stores no reward,
 * just the ids of the master rows, and ContentOf follows these ids later to a RewardAmount of the
 * kind that Grant takes. A change in the master data therefore also changes what a waiting present
 * holds.
 */
#include "sandbox/game/Rewards.h"

#include "sandbox/game/Cards.h"
#include "sandbox/game/Records.h"
#include "schema/master/Items.h"
#include "schema/master/Missions.h"

namespace k7n::sandbox {

namespace {

constexpr auto PresentPeriod = engine::TimeSpan::FromDays(30);

/// For things that one has or hasn't.
template <class R, class K>
void GrantOne(RecordList<R>& owned, K R::*key, RewardTargetId target, RecordList<R>& changed)
{
    // The reward's target is a plain id whose meaning depends on the type, so it is cast to the
    // key type of the list at hand. A record that the player had before is noted too.
    Note(changed, FindOrAdd(owned, Key{key, static_cast<K>(target)}));
}

RewardAmount RowContent(const MstDirectReward* row)
{
    // A missing row becomes an amount with a count of 0, so callers need no null check.
    return row ? RewardAmount{row->RewardTypeCode, row->RewardTargetId, row->RewardCount} : RewardAmount{};
}

} // namespace

// Adds to the count of an existing record, or makes the record first. It notes nothing; a caller
// that has to report the change does so itself, as Grant does.
void AddItem(Player& player, ItemId item, std::uint32_t count)
{
    FindOrAdd(player.state.ItemInfos, Key{&ItemInfo::ItemId, item})->ItemCount += count;
}

// The type decides which list of the state the target belongs to and how the count is used. Cards,
// items and pins use the count, while costumes, honors, music and backgrounds ignore it.
void Grant(const Call& call, Player& player, const RewardAmount& reward, RewardCategoryInfo& changed)
{
    GameInfoOutParam& state = player.state;
    switch (reward.type) {
    case RewardTypeCode::CharacterCard:
        // AddCard runs once per copy, so a count of 3 calls it three times and a count of 0 gives
        // no card.
        for (std::uint32_t i = 0; i < reward.count; ++i)
            Note(changed.CharacterCardInfos,
                 AddCard(call, player, static_cast<CharacterCardId>(reward.target)));
        break;
    case RewardTypeCode::Item:
    case RewardTypeCode::EventItem: {
        const auto item = static_cast<ItemId>(reward.target);
        AddItem(player, item, reward.count);
        // AddItem has just made sure of the record, so this lookup finds it, with the new count
        // already in it.
        Note(changed.ItemInfos, FindRecord(state.ItemInfos, Key{&ItemInfo::ItemId, item}));
        break;
    }
    case RewardTypeCode::HomeBackground:
        FindOrAdd(state.HomeBackgroundInfos,
                  Key{&HomeBackgroundInfo::BackgroundId, static_cast<BackgroundId>(reward.target)});
        // The whole list replaces what was noted before, unlike the other cases, which note single
        // records.
        changed.HomeBackgroundInfos = state.HomeBackgroundInfos;
        break;
    case RewardTypeCode::CostumeModel:
        GrantOne(state.CostumeModelInfos, &CostumeModelInfo::CostumeModelId, reward.target,
                 changed.CostumeModelInfos);
        break;
    case RewardTypeCode::CostumeMini:
        GrantOne(state.CostumeMiniInfos, &CostumeMiniInfo::CostumeMiniId, reward.target,
                 changed.CostumeMiniInfos);
        break;
    case RewardTypeCode::Honor:
        GrantOne(state.HonorInfos, &HonorInfo::HonorId, reward.target, changed.HonorInfos);
        break;
    case RewardTypeCode::Pin:
        GrantOne(state.PinInfos, &PinInfo::PinId, reward.target, changed.PinInfos);
        // GrantOne has to come first: it makes the record whose GotCount is raised here. Getting 2
        // of a pin that was got 3 times leaves 5.
        FindRecord(state.PinInfos, Key{&PinInfo::PinId, static_cast<PinId>(reward.target)})->GotCount +=
            reward.count;
        break;
    case RewardTypeCode::Music:
        GrantOne(state.MusicInfos, &MusicInfo::MusicId, reward.target, changed.MusicInfos);
        break;
    default:
        break; // A notice gives nothing.
    }
}

void Grant(const Call& call, Player& player, DirectRewardGroupId group, RewardCategoryInfo& changed)
{
    // A group may have several rows, and each goes through the overload for a single reward. A
    // group without rows changes nothing.
    for (const MstDirectReward& row : call.master.MstDirectRewardTable().FindByDirectRewardGroupId(group))
        Grant(call, player, RowContent(&row), changed);
}

// Makes one box entry for each row of the present, so a present of three rows shows up as three
// entries with the same target and different sequence numbers.
void SendPresent(const Call& call, Player& player, PresentId present)
{
    for (const MstPresent& row : call.master.MstPresentTable().FindByPresentId(present)) {
        // The number comes from a counter kept with the player and not from the size of the box,
        // so taking an entry out doesn't make its number come up again.
        const std::uint32_t number = ++player.counts["present"];
        player.state.ReceivablePresentBoxRewardInfo.push_back(
            PresentBoxRewardInfo{.PresentBoxRewardNo = static_cast<PresentBoxRewardNo>(number),
                                 .PresentTypeCode = PresentTypeCode::Present,
                                 .PresentTargetId = static_cast<std::uint32_t>(present),
                                 .RewardSequenceNo = static_cast<std::uint32_t>(row.PresentSequenceNo),
                                 .DistributionTime = call.now,
                                 .ReceivingEndTime = call.now + PresentPeriod});
    }
}

// Reads the ids of an entry according to its type. Where a row that they point to is missing, the
// result is an empty amount and not an error.
RewardAmount ContentOf(const PresentBoxRewardInfo& entry, const MemoryDatabase& master)
{
    // Shared by both kinds of missions: the mission's step gives the group, and the entry's
    // RewardSequenceNo picks one row in it.
    const auto directReward = [&](DirectRewardGroupId group) {
        return RowContent(master.MstDirectRewardTable().TryFindByDirectRewardGroupIdAndDirectRewardSequenceNo(
            group, static_cast<DirectRewardSequenceNo>(entry.RewardSequenceNo)));
    };
    switch (entry.PresentTypeCode) {
    case PresentTypeCode::Present: {
        const MstPresent* row = master.MstPresentTable().TryFindByPresentIdAndPresentSequenceNo(
            static_cast<PresentId>(entry.PresentTargetId),
            static_cast<PresentSequenceNo>(entry.RewardSequenceNo));
        return row ? RewardAmount{row->RewardTypeCode, row->RewardTargetId, row->RewardCount}
                   : RewardAmount{};
    }
    case PresentTypeCode::Mission: {
        // Two numbers are at work here: MissionSequenceNo finds the step of the mission,
        // RewardSequenceNo then the reward within that step's group.
        const MstMissionSequence* step =
            master.MstMissionSequenceTable().TryFindByMissionIdAndMissionSequenceNo(
                static_cast<MissionId>(entry.PresentTargetId),
                static_cast<MissionSequenceNo>(entry.MissionSequenceNo));
        return step ? directReward(step->DirectRewardGroupId) : RewardAmount{};
    }
    case PresentTypeCode::ZembriPassMission: {
        const MstZembriPassMissionSequence* step =
            master.MstZembriPassMissionSequenceTable()
                .TryFindByZembriPassMissionIdAndZembriPassMissionSequenceNo(
                    static_cast<ZembriPassMissionId>(entry.PresentTargetId),
                    static_cast<ZembriPassMissionSequenceNo>(entry.MissionSequenceNo));
        if (!step)
            return {};
        // One step of the pass has two reward groups, and the entry itself says from which of them
        // it came.
        return directReward(entry.ZembriPassMissionRewardType == ZembriPassMissionRewardType::Premium
                                ? step->PremiumDirectRewardGroupId
                                : step->NormalDirectRewardGroupId);
    }
    case PresentTypeCode::ManagementPresent:
        if (const auto& detail = entry.PresentManagementDetail)
            return {detail->RewardTypeCode, detail->RewardTargetId, detail->RewardCount};
    }
    // Reached by types without a case and by a ManagementPresent without details.
    return {};
}

} // namespace k7n::sandbox
