// Paints a graphic with a gradient in any direction.

#include "include/Gradient.glsl"

uniform float _Angle = 0.5; // In half turns: at 0 the top colour lies on the right, at 0.5 above.

vec4 Shade(vec4 color)
{
    float angle = _Angle * 3.14159265;
    vec2 direction = vec2(cos(angle), sin(angle));
    float at = dot(Place() - 0.5, direction) / (abs(direction.x) + abs(direction.y)) + 0.5;
    return color * GradientAt(at);
}
