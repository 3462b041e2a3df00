/*
 * Turns rewards into the objects that the reward window shows, and into names and descriptions.
 * Groups are looked up in the master table, their rows become `Reward` values, and
 * `GetReceiveData` picks the class for each by its type code; presents go there directly. The id
 * of a reward has no kind of its own, so each switch casts it to the id type that belongs to the
 * code. `ReceivedRewards` goes over the same path group by group, to contain the exception for
 * kinds that can't be shown.
 */
#include "client/user/RewardUtil.h"

#include "client/frame/TextUtil.h"
#include "client/frame/UtilText.h"
#include "client/frame/services/Cards.h"
#include "client/frame/services/Home.h"
#include "client/frame/services/MusicUtil.h"
#include "client/user/UserData.h"
#include "engine/core/Log.h"
#include "schema/ITable.h"
#include "schema/master/Items.h"
#include "schema/master/Music.h"
#include "schema/master/Profile.h"

#include <iterator>
#include <stdexcept>

namespace k7n {
namespace {

/// The target's id as its kind has it.
template <class Id>
Id As(RewardTargetId target)
{
    // Nothing is checked here: only the type code beside the id says which kind it is, so a cast
    // under the wrong case would silently name a record of another table.
    return static_cast<Id>(target);
}

// Turns a failed lookup into an exception that names the table, the key and the id, so callers can
// use the result without a null check. The reference is to the caller's record, not to a copy.
template <class Record>
const Record& Existing(const Record* record, std::string_view table, std::string_view key, RewardTargetId id)
{
    if (record)
        return *record;
    throw std::out_of_range(std::string(table) + "に" + std::string(key) + ":" + EnumText(id) +
                            "が存在しません");
}

} // namespace

IRewardUtil::ReceiveDatas IRewardUtil::ReceivedRewards(std::span<const DirectRewardGroupId> ids)
{
    ReceiveDatas all;
    // Each group is converted by itself, because an exception loses the whole list under
    // conversion. If the second of three groups has one unsupported reward, all of that group is
    // left out, and the first and third are still returned.
    for (const DirectRewardGroupId id : ids) {
        try {
            std::ranges::move(DirectRewardGroupIdToReceiveData(id), std::back_inserter(all));
        } catch (const std::invalid_argument& e) {
            // Only `std::invalid_argument` is taken, which `GetReceiveData` throws for an
            // unsupported kind. Other exceptions, such as `std::out_of_range`, go on to the
            // caller.
            engine::LogWarning("the rewards " + EnumText(id) + " can't be shown: " + e.what());
        }
    }
    return all;
}

// Cards, items and pins carry the count; for the other kinds it is dropped. A new kind needs a
// case here as well as in `GetRewardName`, since both throw for codes they don't know.
Own<Item::ReceiveData> RewardUtil::GetReceiveData(const Reward& reward, const RewardDisplay& display) const
{
    const RewardTargetId id = reward.rewardTargetId;
    const int count = static_cast<int>(reward.rewardCount);
    const Item::DetailTypes& types = display.shouldShowDetailTypes;
    using engine::New;
    switch (reward.rewardTypeCode) {
    case RewardTypeCode::CharacterCard:
        return New<Item::ReceiveCardData>(As<CharacterCardId>(id), count, types);
    case RewardTypeCode::Item:
        return New<Item::ReceiveItemData>(As<ItemId>(id), count, types);
    case RewardTypeCode::HomeBackground:
        return New<Item::ReceiveBackgroundData>(As<BackgroundId>(id), types);
    case RewardTypeCode::CostumeModel:
        return New<Item::ReceiveCostumeModelData>(As<CostumeModelId>(id), types);
    case RewardTypeCode::CostumeMini:
        return New<Item::ReceiveCostumeMiniData>(As<CostumeMiniId>(id), types);
    case RewardTypeCode::Honor:
        // Honors, like pins below, also get the player's own records, next to the flag for showing
        // those that aren't owned as locked.
        return New<Item::ReceiveHonorData>(As<HonorId>(id), display.showOwnedHonorOnly, types,
                                           userData->UserHonorTable->GetAllData());
    case RewardTypeCode::Pin:
        return New<Item::ReceivePinData>(As<PinId>(id), display.showOwnedPinOnly, count, types,
                                         userData->UserPinTable->GetAllData());
    case RewardTypeCode::Music:
        return New<Item::ReceiveMusicData>(As<MusicId>(id), types);
    default:
        // `ReceivedRewards` catches exactly this type; with another one, a single unknown kind
        // would take all groups down with it.
        throw std::invalid_argument("RewardTypeCodeが未対応です");
    }
}

RewardUtil::ReceiveDatas
RewardUtil::DirectRewardGroupIdToReceiveData(std::span<const DirectRewardGroupId> ids,
                                             const RewardDisplay& display)
{
    // The rewards of all groups are gathered in the order of the ids, and a group named twice
    // comes twice. Only pointers are kept, so the rows must stay in place until the conversion is
    // done.
    std::vector<const MstDirectReward*> rewards;
    for (const DirectRewardGroupId id : ids)
        for (const MstDirectReward& reward : table->MstDirectRewardTable->FindByDirectRewardGroupId(id))
            rewards.push_back(&reward);
    return MstDirectRewardToReceiveData(rewards, display);
}

// Gives one entry for each reward, in the same order, without combining equal ones. The pointers
// must not be null, and one unsupported kind throws away the entire result.
RewardUtil::ReceiveDatas
RewardUtil::MstDirectRewardToReceiveData(std::span<const MstDirectReward* const> rewards,
                                         const RewardDisplay& display)
{
    ReceiveDatas all;
    for (const MstDirectReward* reward : rewards)
        all.push_back(
            GetReceiveData({reward->RewardTypeCode, reward->RewardTargetId, reward->RewardCount}, display));
    return all;
}

RewardUtil::ReceiveDatas RewardUtil::PresentInfoToReceiveData(const Reward* presentInfo,
                                                              const RewardDisplay& display)
{
    if (!presentInfo)
        return {};
    return {GetReceiveData(*presentInfo, display)};
}

// Throws for an unsupported kind, whereas `GetTitleAndDescription` answers with empty texts.
// Items, honors, pins and music also throw when their master record is missing.
std::string RewardUtil::GetRewardName(RewardTypeCode rewardTypeCode, RewardTargetId id)
{
    switch (rewardTypeCode) {
    case RewardTypeCode::CharacterCard:
        return cardUtil->GetCardTitleName(As<CharacterCardId>(id));
    case RewardTypeCode::Item:
        return Existing(table->MstItemTable->TryFindByItemId(As<ItemId>(id)), "MstItemTable", "ItemId", id)
            .ItemName;
    case RewardTypeCode::HomeBackground:
        return backgroundUtil->GetHomeBackgroundName(As<BackgroundId>(id), true);
    case RewardTypeCode::CostumeModel:
        return costumeUtil->GetCostumeName(As<CostumeModelId>(id), true);
    case RewardTypeCode::CostumeMini:
        return costumeUtil->GetCostumeMiniName(As<CostumeMiniId>(id), true);
    case RewardTypeCode::Honor:
        // The general text comes first and the honor's own name in brackets: "Honor" and
        // "Champion" would give "Honor [Champion]".
        return textUtil->GetText(100052) + " [" +
               Existing(table->MstHonorTable->TryFindByHonorId(As<HonorId>(id)), "MstHonorTable", "HonorId",
                        id)
                   .HonorName +
               "]";
    case RewardTypeCode::Pin:
        // The record isn't used; the lookup is there to throw for an unknown id. All pins share
        // the same general text as their name.
        Existing(table->MstPinTable->TryFindByPinId(As<PinId>(id)), "MstPinTable", "PinId", id);
        return textUtil->GetText(100054);
    case RewardTypeCode::Music:
        // The text is a pattern: "Song {0}" with the display name "Abc" would become "Song Abc".
        return Util::ReplaceAll(
            textUtil->GetText(100056), "{0}",
            Existing(table->MstMusicTable->TryFindByMusicId(As<MusicId>(id)), "MstMusicTable", "MusicId", id)
                .DisplayName);
    default:
        throw std::invalid_argument("RewardTypeCode:" + EnumText(rewardTypeCode) + "は未対応です");
    }
}

std::pair<std::string, std::string> RewardUtil::GetTitleAndDescription(RewardTypeCode rewardTypeCode,
                                                                       RewardTargetId id)
{
    switch (rewardTypeCode) {
    case RewardTypeCode::HomeBackground:
        return {backgroundUtil->GetHomeBackgroundName(As<BackgroundId>(id), true),
                textUtil->GetText(90000013)};
    case RewardTypeCode::CostumeModel:
        return {costumeUtil->GetCostumeName(As<CostumeModelId>(id), true), textUtil->GetText(90000014)};
    case RewardTypeCode::CostumeMini:
        return {costumeUtil->GetCostumeMiniName(As<CostumeMiniId>(id), true), textUtil->GetText(90000015)};
    case RewardTypeCode::Honor:
        // Honors and pins have general titles here that don't depend on the id, so an unknown id
        // isn't noticed, unlike in `GetRewardName`.
        return {textUtil->GetText(100052), textUtil->GetText(90000016)};
    case RewardTypeCode::Pin:
        return {textUtil->GetText(100054), textUtil->GetText(90000017)};
    case RewardTypeCode::Music:
        return {musicUtil->GetMusicDisplayName(As<MusicId>(id)).first, textUtil->GetText(90000018)};
    default:
        // Unknown kinds end here too, so a caller can't tell them from cards and items by the
        // result.
        return {};
    }
}

} // namespace k7n
