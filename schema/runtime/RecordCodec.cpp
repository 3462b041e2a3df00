/*
 * Opens the array that holds a record or a union, refusing a nil record and a union that isn't
 * exactly a case and its value.
 */
#include "schema/runtime/RecordCodec.h"

namespace k7n {

std::uint32_t EnterRecord(Reader& reader)
{
    if (reader.TakeNil())
        throw engine::codec::InvalidData("typecode is null, struct not supported");
    return reader.EnterArray();
}

std::int32_t EnterUnion(Reader& reader, const char* type)
{
    if (reader.EnterArray() != 2)
        throw engine::codec::InvalidData(
            std::string("Invalid Union data was detected. Type:global::Wexo.K7NClient.Interfaces.") + type);
    return reader.I32();
}

} // namespace k7n
