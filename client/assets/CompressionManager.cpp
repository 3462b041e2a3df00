#include "client/assets/CompressionManager.h"

#include "engine/core/Log.h"

#include <stdexcept>
#include <string>

namespace k7n {

engine::Bytes CompressionManager::DecompressLZMABytes(const engine::Bytes& lzma_bytes)
{
    try {
        return engine::DecodeLzma(lzma_bytes, MaxSize);
    } catch (const std::exception& e) {
        throw std::runtime_error(std::string("LZMA bytes Decompress Fail: ") + e.what());
    }
}

engine::Bytes CompressionManager::DecompressDeflate(const engine::Bytes& data)
{
    return engine::Inflate(data, MaxSize);
}

engine::Bytes CompressionManager::Decompress(CompressionType type, const engine::Bytes& data)
{
    if (type != CompressionType::Deflate)
        return data;
    try {
        return DecompressDeflate(data);
    } catch (const std::exception& e) {
        engine::LogError(e.what());
        return data;
    }
}

} // namespace k7n
