#pragma once

#include "engine/math/Math.h"

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace k7n {

/// Clients download a file again when its version has grown: steps of five minutes at which it was changed.
int VersionOf(const std::filesystem::path& file);

/// What artists have drawn: the folder sandbox/pictures/, whose README tells how to add more. A drawing's
/// name is that of the picture which clients ask for; icons and banners may be cut out of larger ones.
class Drawings
{
public:
    explicit Drawings(const std::filesystem::path& folder);

    struct Picture
    {
        std::filesystem::path drawing;
        engine::Rect part; ///< In the drawing's units, from its upper left corner; empty: all of it.
        int width = 0;     ///< In pixels; 0: as the drawing wants it.
    };
    std::optional<Picture> Find(std::string_view name) const;
    /// Of all pictures that can be found.
    std::vector<std::string> Names() const;
    int NewestVersion() const;

private:
    std::map<std::string, std::filesystem::path, std::less<>> drawings;
};

} // namespace k7n
