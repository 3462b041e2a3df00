#pragma once

#include "engine/core/Values.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// One of the files in a bundle.
struct BundleFile
{
    std::string name; ///< A path of its own, such as "card_0001.png": never absolute, never upwards.
    std::span<const std::uint8_t> data;

    std::string_view Stem() const;      ///< "card_0001"
    std::string_view Extension() const; ///< "png"
};

/// Several files that are downloaded as one: pictures, scenes, animations. It keeps their order.
class Bundle
{
public:
    /// Throws for anything that isn't a whole bundle, and for names that lead out of it.
    explicit Bundle(Bytes bytes);
    Bundle(Bundle&&) = default;
    Bundle& operator=(Bundle&&) = default;

    /// Their data are good for as long as the bundle lives.
    const std::vector<BundleFile>& Files() const { return files; }
    /// By its whole name; null if there is none.
    const BundleFile* Find(std::string_view name) const;

private:
    Bytes bytes;
    std::vector<BundleFile> files;
};

/// Throws for names that lead out of the bundle or come twice.
Bytes WriteBundle(std::span<const BundleFile> files);

} // namespace engine
