#pragma once

#include "client/frame/Mvp.h"
#include "engine/draw/Image.h"

#include <optional>

namespace k7n {

/// The picture of an object that shows now this and now that. What comes late, after the object has gone on
/// to something else, never shows.
class LatePicture
{
public:
    /// The stand-in shows until the picture is there, and when it can't be had. Without one, the old picture
    /// stays.
    void Show(engine::Image* image, std::string fileName, Own<engine::Sprite> standIn = {});
    void Show(engine::Image* image, Own<engine::Sprite> picture);

private:
    /// False when the picture can't be had.
    static Task<bool> Load(Ref<engine::Image> image, std::string fileName, CancellationToken token);
    bool HasFailed() const;

    engine::CancellationSource loading;
    std::string wanted; ///< What was asked for last.
    std::optional<Task<bool>> load;
};

} // namespace k7n
