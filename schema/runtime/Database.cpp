/*
 * Reads and writes the master-data file and derives edited tables from existing ones. The file is
 * a map from table names to offsets and lengths, followed by the tables' blocks. Reading checks
 * those places, then unpacks the blocks on several threads into a vector that keeps the order of
 * the `MetaDatabase`; the builder goes the other way. Edits leave the old table as it is and make
 * a new one that shares its records and their owners.
 */
#include "schema/runtime/Database.h"

#include "engine/codec/Envelope.h"
#include "engine/codec/Errors.h"
#include "engine/codec/Reader.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <numeric>
#include <thread>

namespace k7n {

namespace {

using engine::codec::Compression;
using engine::codec::Unwrapped;
using Bytes = std::span<const std::uint8_t>;

using Blocks = std::map<std::string_view, Bytes>;

/// Where the file's header says that each table lies.
Blocks ReadHeader(Bytes file)
{
    struct Place
    {
        std::string_view name;
        std::int64_t offset;
        std::int64_t length;
    };
    Reader reader(file);
    std::vector<Place> places;
    for (std::uint32_t left = reader.Map(); left > 0; --left) {
        Place& place = places.emplace_back();
        place.name = reader.String();
        if (reader.Array() != 2)
            throw MasterDataError("the header gives no offset and length for " + std::string(place.name));
        place.offset = reader.I32();
        place.length = reader.I32();
    }
    // Offsets count from the end of the header, so no place can be checked before the last entry
    // is read.
    const Bytes data = file.subspan(reader.Position());
    const auto size = static_cast<std::int64_t>(data.size());
    Blocks blocks;
    for (const auto& [name, offset, length] : places) {
        // Subtracting from the size, once the offset is known to lie within it, avoids a sum. With
        // 100 bytes, offset 90 and length 20 fail because 20 > 10, while offset 100 with length 0
        // passes as an empty block.
        if (offset < 0 || length < 0 || offset > size || length > size - offset)
            throw MasterDataError(std::string(name) + " lies outside the file: offset " +
                                  std::to_string(offset) + ", length " + std::to_string(length) + " in " +
                                  std::to_string(size) + " bytes");
        blocks[name] = data.subspan(static_cast<std::size_t>(offset), static_cast<std::size_t>(length));
    }
    return blocks;
}

std::shared_ptr<const TableBase> ReadTable(const MetaTable& meta, const Blocks& blocks)
{
    const auto block = blocks.find(meta.tableName);
    if (block == blocks.end())
        return meta.make({});
    // A codec error doesn't know which table it was reading, so the name is added here.
    try {
        const Unwrapped plain(block->second);
        Reader reader(plain.View(), Reader::Negative::Fails);
        return meta.make(meta.read(reader));
    } catch (const engine::codec::Error& error) {
        throw MasterDataError(std::string(meta.tableName) + ": " + error.what());
    }
}

/// Calls `action(0)` to `action(count - 1)` on a few threads. Throws the error of the lowest number.
template <class F>
void ForEachOnThreads(std::size_t count, F action)
{
    // One slot for each number: no two threads write the same element, so no lock is needed.
    std::vector<std::exception_ptr> errors(count);
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        // The atomic counter hands out each number once. A failed action fills its slot and the
        // thread goes on with the next number.
        for (std::size_t i = next++; i < count; i = next++) {
            try {
                action(i);
            } catch (...) {
                errors[i] = std::current_exception();
            }
        }
    };
    {
        // The calling thread works too, so 8 cores give 3 helpers and 4 threads in all. Where the
        // number of cores is unknown it is reported as 0, which becomes 1 and leaves no helpers.
        const unsigned helpers = std::min(3u, std::max(1u, std::thread::hardware_concurrency()) - 1);
        // The threads join at the end of this scope, so all errors are stored before the loop
        // below looks at them.
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < helpers; ++i)
            threads.emplace_back(work);
        work();
    }
    for (const std::exception_ptr& error : errors)
        if (error)
            std::rethrow_exception(error);
}

Tables ReadTables(const std::vector<const MetaTable*>& metas, Bytes databaseBinary)
{
    Blocks blocks;
    try {
        blocks = ReadHeader(databaseBinary);
    } catch (const engine::codec::Error& error) {
        throw MasterDataError(std::string("the header is broken: ") + error.what());
    }
    // The longest tables go first, so that no thread is left with one at the end.
    std::vector<std::size_t> order(metas.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    // Length is that of the packed block. A table that the file lacks counts as 0 and goes last.
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t table) {
        const auto block = blocks.find(metas[table]->tableName);
        return block == blocks.end() ? 0 : block->second.size();
    });
    Tables tables(metas.size());
    // `i` is a rank by length and `order[i]` the table's own position, so the result keeps the
    // order of `metas` whichever thread finishes first. If several tables fail, the error of the
    // longest is thrown.
    ForEachOnThreads(order.size(),
                     [&](std::size_t i) { tables[order[i]] = ReadTable(*metas[order[i]], blocks); });
    return tables;
}

} // namespace

const MetaTable* MetaDatabase::Find(std::string_view tableName) const
{
    const auto found = std::ranges::find(tables, tableName, &MetaTable::tableName);
    return found == tables.end() ? nullptr : *found;
}

std::size_t MetaDatabase::NumberOf(const MetaTable& table) const
{
    // Compares addresses, not names. A table that isn't registered gives the number of tables,
    // which is no valid position.
    return static_cast<std::size_t>(std::ranges::find(tables, &table) - tables.begin());
}

// Only a pointer to `meta` is kept, so it has to outlive the database. The tables must come in its
// order, one for each entry, because `Find` uses the same number for both.
DatabaseBase::DatabaseBase(const MetaDatabase& meta, Tables tables) : meta(&meta), tables(std::move(tables))
{
}

DatabaseBase::DatabaseBase(const MetaDatabase& meta, Bytes databaseBinary)
    : meta(&meta), tables(ReadTables(meta.All(), databaseBinary))
{
}

const TableBase* DatabaseBase::Find(std::string_view tableName) const
{
    const MetaTable* table = meta->Find(tableName);
    return table ? tables[meta->NumberOf(*table)].get() : nullptr;
}

ValidateResult DatabaseBase::Validate() const
{
    ValidateResult result;
    for (const auto& table : tables)
        table->ValidateUnique(result);
    return result;
}

DatabaseBuilder DatabaseBase::BuilderOfAll() const
{
    DatabaseBuilder builder;
    for (const auto& table : tables)
        builder.Append(*table);
    return builder;
}

DatabaseBuilder& DatabaseBuilder::Append(const TableBase& table)
{
    const MetaTable& meta = table.Meta();
    if (std::ranges::find(blocks, &meta, &Block::table) != blocks.end())
        throw std::logic_error(std::string("TableName is already appended in builder. TableName: ") +
                               meta.tableName + " Type:Wexo.K7NShared.Master." + meta.recordName);
    Writer plain;
    plain.Array(table.Items().size());
    for (const void* record : table.Items())
        meta.write(plain, record);
    Writer block;
    Wrap(block, plain.View(), Compression::Lz4Block);
    blocks.push_back({&meta, block.ToBytes()});
    return *this;
}

engine::Bytes DatabaseBuilder::Build() const
{
    Writer writer;
    writer.Map(blocks.size());
    // Blocks of 300 and 200 bytes get the places (0, 300) and (300, 200), counted as `ReadHeader`
    // expects. Checking each block's end keeps both numbers within 32 bits.
    std::size_t offset = 0;
    for (const Block& block : blocks) {
        if (offset + block.bytes.size() > INT32_MAX)
            throw std::length_error("the master data is longer than its file can say");
        writer.String(block.table->tableName);
        writer.Array(2);
        writer.FixedI32(static_cast<std::int32_t>(offset));
        writer.FixedI32(static_cast<std::int32_t>(block.bytes.size()));
        offset += block.bytes.size();
    }
    // Has to follow the order of the loop above, which fixed the offsets.
    for (const Block& block : blocks)
        writer.Raw(block.bytes);
    return writer.ToBytes();
}

std::shared_ptr<const TableBase> WithoutPositions(const TableBase& table, std::vector<int> positions)
{
    // The binary search below needs them sorted. Duplicates do no harm, and a position outside the
    // table, such as -1, removes nothing.
    std::ranges::sort(positions);
    // Records are bare pointers, so the new table takes over all owners, even if few of their
    // records are left.
    Records kept{table.Owners(), {}};
    for (int i = 0; i < table.Count(); ++i)
        if (!std::ranges::binary_search(positions, i))
            kept.items.push_back(table.Items()[static_cast<std::size_t>(i)]);
    return table.Meta().make(std::move(kept));
}

std::shared_ptr<const TableBase> WithRecords(const TableBase& table, const Records& records)
{
    Records merged{table.Owners(), {table.Items().begin(), table.Items().end()}};
    merged.owners.insert(merged.owners.end(), records.owners.begin(), records.owners.end());
    // Covers the old records only. Positions come from `table`, which doesn't change, and new
    // records go behind the old ones, so each place stays right throughout. With keys 1, 2, 3 in
    // the table, a record for 2 replaces the one at place 1 and a record for 5 is appended.
    std::vector<bool> isReplaced(merged.items.size());
    for (const void* record : records.items) {
        const int position = table.PositionOf(record);
        if (position < 0) {
            merged.items.push_back(record);
            continue;
        }
        const auto place = static_cast<std::size_t>(position);
        if (isReplaced[place])
            throw std::invalid_argument(std::string(table.Meta().tableName) + ": two records for the key " +
                                        table.Meta().indexes[0].keyText(record));
        isReplaced[place] = true;
        merged.items[place] = record;
    }
    return table.Meta().make(std::move(merged));
}

} // namespace k7n
