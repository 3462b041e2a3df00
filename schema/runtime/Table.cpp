/*
 * Words the exceptions of failed lookups and finds repeated keys. That check relies on each index
 * giving its records in its own order, so that equal keys are neighbours.
 */
#include "schema/runtime/Table.h"

#include "schema/runtime/Meta.h"

namespace k7n {

void ThrowOutsideRange(int index, int count)
{
    if (count == 0)
        throw std::out_of_range("view is empty");
    throw std::out_of_range(index < 0 ? "index < 0" : "count <= index");
}

KeyNotFound::KeyNotFound(const MetaTable& table, const std::string& key)
    : std::out_of_range(std::string("DataType: Wexo.K7NShared.Master.") + table.recordName + ", Key: " + key)
{
}

void TableBase::ValidateUnique(ValidateResult& result) const
{
    for (const MetaIndex& index : Meta().indexes) {
        if (!index.isUnique)
            continue;
        std::string before;
        bool isFirst = true;
        for (const void* record : index.records(*this)) {
            std::string key = index.keyText(record);
            // Of three equal keys the second and third are reported. The flag keeps a first key
            // with an empty text from matching the initial `before`.
            if (!isFirst && key == before)
                result.failures.push_back(
                    {&Meta(), record, std::string("Unique failed: ") + index.name + ", value = " + key});
            before = std::move(key);
            isFirst = false;
        }
    }
}

} // namespace k7n
