/*
 * Takes the given picture, or else a capture of the screen, writes it as a PNG in the background
 * and then opens the share sheet on that file. When the write fails, the sheet stays closed.
 */
#include "client/media/ShareSheetWrapper.h"

#include "client/frame/Settings.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Phone.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"

namespace k7n {

engine::Task<bool> ShareSheetWrapper::ShareScreenShot(std::string text,
                                                      std::optional<engine::Bitmap> shareImage)
{
    const auto file = engine::Folders::Get().data / "cache" / "ScreenShot.png";
    engine::Bitmap picture = shareImage ? std::move(*shareImage) : engine::Renderer::Get().Capture();
    try {
        // The lambda owns the picture, so the encoding too can leave this thread.
        co_await engine::InBackground(
            [file, picture = std::move(picture)] { engine::WriteFile(file, picture.EncodePng()); });
    } catch (const std::exception& error) {
        engine::LogError(std::string("the picture to share can't be written: ") + error.what());
        co_return false;
    }
    engine::Phone::Get().shareSheet->Share(text, Settings::Get().shareUrl, file);
    co_return true;
}

} // namespace k7n
