#pragma once

#include "engine/core/Task.h"
#include "engine/draw/Texture.h"

#include <optional>
#include <string>

namespace k7n {

/// Hands a picture, with a text and the game's address, to the system's share sheet.
class ShareSheetWrapper
{
public:
    // Master texts that go with the pictures.
    static constexpr int profileShareTextId = 10800076;
    static constexpr int snapShareTextId = 40000033;

    /// Without a picture, what the screen shows. False when it can't be written.
    static engine::Task<bool> ShareScreenShot(std::string text,
                                              std::optional<engine::Bitmap> shareImage = {});
};

} // namespace k7n
