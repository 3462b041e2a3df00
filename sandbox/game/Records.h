#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Values.h"

#include <algorithm>
#include <type_traits>

namespace k7n::sandbox {

template <class R>
using RecordList = engine::List<engine::Shared<R>>;

/// The value that a key field has to have: `FindRecord(missions, Key{&MissionInfo::MissionId, id})`.
template <class R, class K>
struct Key
{
    K R::*field;
    std::type_identity_t<K> value;
};
template <class R, class K, class V>
Key(K R::*, V) -> Key<R, K>;

/// None if there is no such record.
template <class R, class... K>
engine::Shared<R> FindRecord(const RecordList<R>& records, Key<R, K>... keys)
{
    const auto found = std::ranges::find_if(records, [&](const engine::Shared<R>& record) {
        return ((*record.*keys.field == keys.value) && ...);
    });
    return found == records.end() ? nullptr : *found;
}

/// Such a record, which is added when there is none yet; the list is there afterwards.
template <class R, class... K>
engine::Shared<R> FindOrAdd(RecordList<R>& records, Key<R, K>... keys)
{
    if (auto found = FindRecord(records, keys...))
        return found;
    R record{};
    ((record.*keys.field = keys.value), ...);
    if (records.IsNull())
        records.clear();
    return records.emplace_back(std::move(record));
}

/// Adds a record to a list once: the records that a call changed.
template <class R>
void Note(RecordList<R>& changed, const engine::Shared<R>& record)
{
    if (std::ranges::find(changed, record) == changed.end())
        changed.push_back(record);
}

/// Whether a row of the master data with a start and an end counts now.
template <class R>
bool IsRunning(const R& row, engine::DateTime now)
{
    return row.IsActive && now >= row.StartTime && now < row.EndTime;
}

/// The records of a master table that count.
template <class T, class F>
void ForEachActive(const T& table, F action)
{
    for (const auto& record : table.All()) {
        if (record.IsActive)
            action(record);
    }
}

} // namespace k7n::sandbox
