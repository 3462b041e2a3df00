#pragma once

#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextBlock.h"

#include <functional>
#include <optional>

namespace engine {

/// What a label adds to its placed text.
struct TextPaint
{
    const FontStyle* style = nullptr; ///< Where tags name none.
    Color color;
    Color top; ///< Multiplied in, over the height of each line.
    Color bottom;
    Vec2 origin; ///< Where the text's upper left corner lies in the node's space.
    /// Lines start on whole units from here, so that level strokes are sharp; none where letters are turned
    /// or scaled.
    std::optional<float> grid;
    Rect rect;                       ///< The node's own.
    std::function<float(int)> alpha; ///< Of a character.
};

/// Draws a placed text: shadows first, then outlines, then faces, so that no letter covers its neighbour.
/// Gives what keeps its letters in the atlas.
GlyphAtlas::Hold BuildTextMesh(const TextBlock& block, const TextPaint& paint, MeshBuilder& mesh);

} // namespace engine
