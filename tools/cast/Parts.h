#pragma once

#include "tools/cast/Cloth.h"
#include "tools/cast/Sketch.h"

/// What a large figure is put together from.
namespace cast {

/// Gives parameters by name to those who draw.
class Figure
{
public:
    Figure(engine::PuppetData& asset, const Look& look, Costume costume)
        : look(look), costume(costume), asset(asset)
    {
    }

    Ramp At(std::string_view parameter, float to, float from = 0) const;
    void Add(const Layer& layer) { layer.AddTo(asset); }

    const Look look;
    const Costume costume;

private:
    engine::PuppetData& asset;
};

// From back to front.
void DrawHairBehind(Figure& figure);
void DrawBody(Figure& figure);
void DrawSleeves(Figure& figure);
void DrawHead(Figure& figure);
void DrawForearms(Figure& figure);

} // namespace cast
