/*
 * Offers ready-made tweens for drawing, each of which hands `Change` its target, a property, the
 * values to reach and the seconds. Material values need a `BoundProperty` as well, since one
 * property serves them all and the key tells which is meant.
 */
#include "engine/anim/Property.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"

namespace engine {

Tween Tweens::Fade(CanvasGroup* group, float alpha, float seconds)
{
    return Change(group, properties::GroupAlpha, {alpha}, seconds);
}
Tween Tweens::Fade(Graphic* graphic, float alpha, float seconds)
{
    // With `GraphicAlpha` the graphic itself fades, even if a canvas group sits on its node.
    return Change(graphic, properties::GraphicAlpha, {alpha}, seconds);
}
Tween Tweens::ChangeColor(Graphic* graphic, const Color& color, float seconds)
{
    return Change(graphic, properties::Tint, {color.r, color.g, color.b, color.a}, seconds);
}
Tween Tweens::Fill(Image* image, float amount, float seconds)
{
    return Change(image, properties::Fill, {amount}, seconds);
}
Tween Tweens::ChangeFloat(Material* material, std::string_view property, float value, float seconds)
{
    return Change(BoundProperty(properties::MaterialFloat, material, std::string(property)), {value},
                  seconds);
}
Tween Tweens::ChangeColor(Material* material, std::string_view property, const Color& color, float seconds)
{
    return Change(BoundProperty(properties::MaterialColor, material, std::string(property)),
                  {color.r, color.g, color.b, color.a}, seconds);
}

} // namespace engine
