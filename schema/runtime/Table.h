#pragma once

#include "schema/runtime/Enum.h"
#include "schema/runtime/RecordRange.h"
#include "schema/runtime/Types.h"

#include <memory>
#include <stdexcept>
#include <tuple>

namespace k7n {

struct MetaTable;

/// A lookup that has to find its record did not.
class KeyNotFound final : public std::out_of_range
{
public:
    KeyNotFound(const MetaTable& table, const std::string& key);
};

/// What a check of the master data found.
struct ValidateResult
{
    struct Failure
    {
        const MetaTable* table;
        const void* record;
        std::string message;
    };
    std::vector<Failure> failures;
};

/// Records of one type together with whoever keeps them alive. Tables share records, never copy them.
struct Records
{
    std::vector<std::shared_ptr<const void>> owners;
    std::vector<const void*> items;

    template <class R>
    static Records Of(std::vector<R> records)
    {
        const auto owner = std::make_shared<const std::vector<R>>(std::move(records));
        Records result;
        result.owners.push_back(owner);
        result.items.reserve(owner->size());
        for (const R& record : *owner)
            result.items.push_back(&record);
        return result;
    }
};

/// What all master tables have in common, whatever their records. A table never changes.
class TableBase
{
public:
    TableBase(const TableBase&) = delete;
    TableBase& operator=(const TableBase&) = delete;
    virtual ~TableBase() = default;

    virtual const MetaTable& Meta() const = 0;
    /// In the order of the primary key.
    virtual std::span<const void* const> Items() const = 0;
    /// Where a record with this one's primary key stands, or -1.
    virtual int PositionOf(const void* record) const = 0;
    int Count() const { return static_cast<int>(Items().size()); }

    /// Reports every record whose key another one before it has, for each index that allows a key once.
    void ValidateUnique(ValidateResult& result) const;

    const std::vector<std::shared_ptr<const void>>& Owners() const { return owners; }

protected:
    explicit TableBase(std::vector<std::shared_ptr<const void>> owners) : owners(std::move(owners)) {}

    template <class K>
    static Index<K> MakeIndex(std::span<const void* const> records, K (*keyOf)(const void*))
    {
        std::vector<K> keys;
        keys.reserve(records.size());
        for (const void* record : records)
            keys.push_back(keyOf(record));
        return {{records.begin(), records.end()}, std::move(keys)};
    }

private:
    std::vector<std::shared_ptr<const void>> owners;
};

/// The base of the tables of record `R`, which add the lookups by their keys.
template <class R, class PrimaryKey>
class SortedTable : public TableBase
{
public:
    using Record = R;

    std::span<const void* const> Items() const final { return primary.Records(); }
    int PositionOf(const void* record) const final { return primary.Find(keyOf(record)); }

    RecordRange<R> All() const { return {Items(), {0, Count() - 1}}; }
    RecordRange<R> AllReverse() const { return All().Reverse(); }

protected:
    SortedTable(Records records, PrimaryKey (*keyOf)(const void*))
        : TableBase(std::move(records.owners)), keyOf(keyOf), primary(MakeIndex(records.items, keyOf))
    {
    }

    template <class K>
    const R* At(const Index<K>& index, int position) const
    {
        return position < 0 || position >= index.Count()
                   ? nullptr
                   : static_cast<const R*>(index.Records()[static_cast<std::size_t>(position)]);
    }
    template <class K>
    RecordRange<R> View(const Index<K>& index, Run run, bool ascendant = true) const
    {
        return {index.Records(), run, ascendant};
    }
    /// All records that share the key nearest to this one.
    template <class K>
    RecordRange<R> ClosestGroup(const Index<K>& index, const K& key, bool selectLower) const
    {
        const int position = index.Closest(key, selectLower);
        return At(index, position) ? View(index, index.Equal(index.KeyAt(position))) : RecordRange<R>();
    }

private:
    PrimaryKey (*keyOf)(const void*);

protected:
    Index<PrimaryKey> primary;
};

} // namespace k7n
