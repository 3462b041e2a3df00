/*
 * Carries text as a MessagePack string and null text as nil, which `Read` tells apart by the first
 * byte.
 */
#include "engine/codec/Values.h"

namespace engine::codec {

void Write(Writer& writer, const Text& value)
{
    if (value.IsNull())
        writer.Nil();
    else
        writer.String(value);
}

void Read(Reader& reader, Text& value)
{
    if (reader.TakeNil())
        value = nullptr;
    else
        value = reader.String();
}

} // namespace engine::codec
