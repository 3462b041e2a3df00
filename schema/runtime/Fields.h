#pragma once

#include "schema/runtime/Types.h"

namespace k7n {

/// The fields of a record by name, for code that treats all records alike: JSON, logs, test data. Every
/// `schema/messages/Login.h` has a `LoginFields.h` with them.
///
///     Fields<T>::ForEach(record, [](std::string_view name, auto& field) { ... });
template <class T>
struct Fields;

template <class T>
concept HasFields = requires
{
    Fields<T>::Count;
};

} // namespace k7n
