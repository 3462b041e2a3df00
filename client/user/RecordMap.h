#pragma once

#include "engine/core/Values.h"
#include "schema/Forward.h"

#include <cstddef>
#include <map>
#include <tuple>
#include <vector>

namespace k7n {

/// The server's records of one kind, in the order in which their keys first came.
///
/// Screens hold the very same records. Of most kinds an update changes the record that is held, so that they
/// see it; items, events, stories and the like are replaced, and who holds an old record keeps the old state.
/// RecordMap.cpp says which, and what the keys are.
template <class Key, class Info>
class RecordMap
{
public:
    using Record = engine::Shared<Info>;
    using Records = engine::List<Record>;

    RecordMap();
    ~RecordMap();

    /// Forgets all that it has, then takes these.
    void SetInfos(const Records& infos);
    void Forget();
    void UpdateInfos(const Records& infos);
    void UpdateInfos(const Record& info);
    void Remove(const Key& id);

    /// None for a key that never came.
    Record FindById(const Key& id) const;
    /// The one with the highest key up to this; none when all come after it.
    Record FindClosestUpTo(const Key& id) const;
    /// A list of its own, with the records that the table holds.
    Records GetAllData() const;

private:
    std::vector<Record> records;
    std::map<Key, std::size_t> places;
};

} // namespace k7n
