/*
 * Keeps the player's records of one kind in the order they first came and finds them by key.
 * `records` holds them, and the sorted `places` maps each key to its index there, so the two must
 * change together. Updates go through UpdateInfos, which takes the key from Key::Of and then adds,
 * changes or replaces the record. A further kind needs an overload in Key and an instantiation at
 * the end; a place in IsChangedInPlace decides how it is updated.
 */
#include "client/user/RecordMap.h"

#include "schema/messages/Account.h"
#include "schema/messages/Characters.h"
#include "schema/messages/Events.h"
#include "schema/messages/Gacha.h"
#include "schema/messages/Missions.h"
#include "schema/messages/Player.h"
#include "schema/messages/Shops.h"
#include "schema/messages/SpinAlbum.h"
#include "schema/messages/Stories.h"

#include <iterator>
#include <type_traits>

namespace k7n {
namespace {

/// What the records of each kind go by.
struct Key
{
    // The overload is chosen by the record's type, and its result must fit the map's K. Two
    // records with the same key count as one, and the later one updates the earlier.
    static auto Of(const CharacterCardInfo& info) { return info.CharacterCardId; }
    static auto Of(const CharacterInfo& info) { return info.CharacterId; }
    static auto Of(const CostumeModelInfo& info) { return info.CostumeModelId; }
    static auto Of(const CostumeMiniInfo& info) { return info.CostumeMiniId; }
    static auto Of(const HonorInfo& info) { return info.HonorId; }
    static auto Of(const PinInfo& info) { return info.PinId; }
    static auto Of(const MusicInfo& info) { return info.MusicId; }
    static auto Of(const SpinKeepInfo& info) { return info.KeepNo; }
    static auto Of(const SpinAlbumInfo& info) { return info.AlbumNo; }
    // Two steps of one mission are separate records. Tuples are sorted by their first part, then
    // by the next, which matters to FindClosestUpTo.
    static auto Of(const MissionInfo& info) { return std::tuple(info.MissionId, info.MissionSequenceNo); }
    static auto Of(const ZembriPassMissionInfo& info)
    {
        return std::tuple(info.ZembriPassMissionId, info.ZembriPassMissionSequenceNo);
    }
    static auto Of(const BeginnerMissionInfo& info) { return info.BeginnerMissionDay; }

    static auto Of(const ItemInfo& info) { return info.ItemId; }
    static auto Of(const GachaInfo& info) { return info.OpenGachaId; }
    static auto Of(const EventInfo& info) { return info.EventId; }
    static auto Of(const RankingInfo& info) { return std::tuple(info.EventId, info.RankingType); }
    static auto Of(const CharacterBirthdayMiniGameInfo& info)
    {
        return std::tuple(info.CharacterId, info.Year);
    }
    static auto Of(const PurchaseProductInfo& info) { return info.PurchaseProductId; }
    static auto Of(const MainStoryInfo& info)
    {
        return std::tuple(info.MainStoryThreadNo, info.MainStoryChapterNo, info.MainStorySectionNo);
    }
    static auto Of(const EventStoryInfo& info) { return std::tuple(info.EventId, info.EventStorySectionNo); }
    static auto Of(const CharacterStoryInfo& info)
    {
        return std::tuple(info.CharacterId, info.CharacterStoryChapterNo, info.CharacterStorySectionNo);
    }
    static auto Of(const CharacterCardStoryInfo& info)
    {
        return std::tuple(info.CharacterCardId, info.CharacterCardStorySectionNo);
    }
};

/// Kinds whose records an update changes, so that screens that hold them see it. The others are replaced.
template <class Info, class... Infos>
constexpr bool IsOneOf = (std::is_same_v<Info, Infos> || ...);
// For a kind that isn't listed the pointer is exchanged, so whoever took the record earlier keeps
// the old values and has to look it up again.
template <class Info>
constexpr bool IsChangedInPlace =
    IsOneOf<Info, CharacterCardInfo, CharacterInfo, CostumeModelInfo, CostumeMiniInfo, HonorInfo, PinInfo,
            MusicInfo, SpinKeepInfo, SpinAlbumInfo, MissionInfo, ZembriPassMissionInfo, BeginnerMissionInfo>;

template <class Info>
void Replace(Info& target, const Info& source)
{
    target = source;
}
/// The place in a ranking stays the one that won the honor.
void Replace(HonorInfo& target, const HonorInfo& source)
{
    // Being no template, this overload is preferred for HonorInfo. After the first record of an
    // honor, nothing but this flag is taken from an update.
    target.IsGotReward = source.IsGotReward;
}

} // namespace

template <class K, class Info>
RecordMap<K, Info>::RecordMap() = default;
template <class K, class Info>
RecordMap<K, Info>::~RecordMap() = default;

// For a complete list: what isn't in it is gone afterwards, whereas UpdateInfos leaves the others
// as they are.
template <class K, class Info>
void RecordMap<K, Info>::SetInfos(const Records& infos)
{
    Forget();
    UpdateInfos(infos);
}

template <class K, class Info>
void RecordMap<K, Info>::Forget()
{
    records.clear();
    places.clear();
}

template <class K, class Info>
void RecordMap<K, Info>::UpdateInfos(const Records& infos)
{
    for (const Record& info : infos)
        UpdateInfos(info);
}

template <class K, class Info>
void RecordMap<K, Info>::UpdateInfos(const Record& info)
{
    if (!info)
        return;
    // The size is the index that push_back fills next: with three records, a new key gets place 3.
    // For a known key try_emplace changes nothing and gives the place it has.
    const auto [place, isNew] = places.try_emplace(Key::Of(*info), records.size());
    if (isNew)
        records.push_back(info);
    else if constexpr (IsChangedInPlace<Info>)
        Replace(*records[place->second], *info);
    else
        records[place->second] = info;
}

// Closes the gap, so the later places move down by one: with A, B and C at 0, 1 and 2, removing B
// puts C at 1. This goes through all places, and an unknown key changes nothing.
template <class K, class Info>
void RecordMap<K, Info>::Remove(const K& id)
{
    const auto found = places.find(id);
    if (found == places.end())
        return;
    // Copied first, as erasing the entry makes `found` invalid.
    const std::size_t gap = found->second;
    places.erase(found);
    records.erase(records.begin() + static_cast<std::ptrdiff_t>(gap));
    for (auto& [key, place] : places)
        place -= place > gap;
}

template <class K, class Info>
auto RecordMap<K, Info>::FindById(const K& id) const -> Record
{
    const auto place = places.find(id);
    return place == places.end() ? nullptr : records[place->second];
}

// The record with the greatest key not above `id`, or null if all are above. With keys 3 and 7, 5
// finds 3, 7 finds 7 and 2 finds nothing. With tuples the first part may differ: among (1, 4) and
// (3, 1), asking for (2, 5) gives (1, 4), so callers may need to check it.
template <class K, class Info>
auto RecordMap<K, Info>::FindClosestUpTo(const K& id) const -> Record
{
    const auto next = places.upper_bound(id);
    return next == places.begin() ? nullptr : records[std::prev(next)->second];
}

// In the order of first arrival, not of the keys; an update doesn't move a record.
template <class K, class Info>
auto RecordMap<K, Info>::GetAllData() const -> Records
{
    return records;
}

// The members are defined in this source file, so other files can only link against the kinds
// instantiated here. K has to match what Key::Of returns for the record, in the same order for
// tuples.
template class RecordMap<CharacterCardId, CharacterCardInfo>;
template class RecordMap<CharacterId, CharacterInfo>;
template class RecordMap<CostumeModelId, CostumeModelInfo>;
template class RecordMap<CostumeMiniId, CostumeMiniInfo>;
template class RecordMap<HonorId, HonorInfo>;
template class RecordMap<PinId, PinInfo>;
template class RecordMap<MusicId, MusicInfo>;
template class RecordMap<KeepNo, SpinKeepInfo>;
template class RecordMap<AlbumNo, SpinAlbumInfo>;
template class RecordMap<std::tuple<MissionId, MissionSequenceNo>, MissionInfo>;
template class RecordMap<std::tuple<ZembriPassMissionId, ZembriPassMissionSequenceNo>, ZembriPassMissionInfo>;
template class RecordMap<std::uint8_t, BeginnerMissionInfo>;
template class RecordMap<ItemId, ItemInfo>;
template class RecordMap<GachaId, GachaInfo>;
template class RecordMap<EventId, EventInfo>;
template class RecordMap<std::tuple<EventId, RankingType>, RankingInfo>;
template class RecordMap<std::tuple<CharacterId, std::int32_t>, CharacterBirthdayMiniGameInfo>;
template class RecordMap<PurchaseProductId, PurchaseProductInfo>;
template class RecordMap<std::tuple<MainStoryThreadNo, MainStoryChapterNo, MainStorySectionNo>,
                         MainStoryInfo>;
template class RecordMap<std::tuple<EventId, EventStorySectionNo>, EventStoryInfo>;
template class RecordMap<std::tuple<CharacterId, CharacterStoryChapterNo, CharacterStorySectionNo>,
                         CharacterStoryInfo>;
template class RecordMap<std::tuple<CharacterCardId, CharacterCardStorySectionNo>, CharacterCardStoryInfo>;

} // namespace k7n
