#pragma once

#include "schema/runtime/Meta.h"
#include "tools/masterdata/Lexer.h"

#include <span>

namespace k7n {

/// An id that a cell holds: its record has to exist.
struct Reference
{
    const char* table;
    std::int64_t id;
};

/// A value as the master-data file holds it.
struct Cell
{
    engine::Bytes bytes;
    std::vector<Reference> references;
    std::int64_t number = 0; ///< Of a cell that is one number.
    std::string text;        ///< Of a cell that is one value: the number's digits, or the text itself.
};

/// Reads a value from the front of `tokens` and steps over it. Throws for what isn't a value of this type.
Cell ReadCell(const MetaType& type, std::span<const Token>& tokens);

} // namespace k7n
