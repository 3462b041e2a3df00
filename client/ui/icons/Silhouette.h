#pragma once

namespace engine {
class Graphic;
}

namespace k7n {

/// Shows only a picture's shape, as of things that the player doesn't have yet; or the picture again.
void SetSilhouette(engine::Graphic& picture, bool isShape);
/// The same in gold, as of a prize.
void SetGoldenSilhouette(engine::Graphic& picture);

} // namespace k7n
