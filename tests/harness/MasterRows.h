#pragma once

#include "schema/runtime/ClientMasterTable.h"
#include "schema/runtime/Table.h"

#include <memory>
#include <utility>
#include <vector>

namespace k7n {

/// Gives a table of the client's master data just these rows.
template <class R>
void Fill(ClientMasterTable<typename R::Table>& entry, std::vector<R> records)
{
    entry.SetData(std::make_shared<typename R::Table>(Records::Of(std::move(records))));
}

} // namespace k7n
