/*
 * Chooses a costume by file name and mixes the colours of its cloth, each with some of the look's
 * theme in it.
 */
#include "tools/cast/Cloth.h"

namespace cast {

using engine::Color;
using engine::Lerp;

// The name has to come without its extension: "x_2" gives Evening, but "x_2.png" the uniform.
Costume CostumeOf(std::string_view fileName)
{
    return fileName.ends_with("_2")   ? Costume::Evening
           : fileName.ends_with("_3") ? Costume::Coat
                                      : Costume::Uniform;
}

Cloth ClothOf(const Look& look, Costume costume)
{
    const Color theme = look.theme;
    const Color night = Lerp(Color::FromRgb(0x2A1F5C), theme, 0.16F);
    const Color wool = Lerp(Color::FromRgb(0xF4EFE6), theme, 0.06F);
    const Color leather = Lerp(Color::FromRgb(0x6B4A3A), theme, 0.15F);
    switch (costume) {
    case Costume::Evening:
        return {night, Lerp(night, White, 0.2F), theme, night, Lerp(theme, Ink, 0.3F)};
    case Costume::Coat:
        return {wool, Lerp(wool, Ink, 0.16F), theme, Lerp(theme, Ink, 0.6F), leather};
    case Costume::Uniform:
        break;
    }
    return {theme, Lerp(theme, Ink, 0.5F), Lerp(theme, White, 0.5F), Lerp(theme, Ink, 0.66F),
            Lerp(theme, Ink, 0.78F)};
}

Color Shaded(const Color& color, float part)
{
    // Even at part = 1 the shade keeps 12 hundredths of the cloth's own colour; part = 0 changes
    // nothing.
    return Lerp(color, Lerp(Color::FromRgb(0x1C0F48), color, 0.12F), part);
}

} // namespace cast
