#pragma once

#include "engine/codec/Envelope.h"
#include "engine/codec/Values.h"

/// Whole documents, of any type that the schema declares.
namespace k7n {

using engine::codec::Compression;

template <class T>
engine::Bytes Encode(const T& document, Compression compression = Compression::None)
{
    engine::codec::Writer plain;
    Write(plain, document);
    if (compression == Compression::None)
        return plain.ToBytes();
    engine::codec::Writer wrapped;
    Wrap(wrapped, plain.View(), compression);
    return wrapped.ToBytes();
}

/// From any envelope. Throws `engine::codec::Error` for anything but a whole `T`. A document that may be nil
/// is read as `engine::Shared<T>`.
template <class T>
T Decode(std::span<const std::uint8_t> bytes)
{
    const engine::codec::Unwrapped plain(bytes);
    engine::codec::Reader reader(plain.View());
    T document{};
    Read(reader, document);
    return document;
}

} // namespace k7n
