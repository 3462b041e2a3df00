// The gradient of a pop-up's background, with a quiet pattern that moves over it.

#include "include/Gradient.glsl"

uniform float _CenterPos5 = 0.1;
uniform float _AnimationType = 0; // Circles, lines, diagonal stripes.
uniform float _Spead = 0;
uniform float _IsPause = 0; // Game time stands still: the pattern follows a clock that the graphic sets.
uniform float _UnscaledTime = 0;

float Pattern(vec2 place, float time)
{
    if (_AnimationType < 0.5) {
        float ring = fract(length(place - 0.5) * 3.0 - time);
        return smoothstep(0.0, 0.1, ring) * smoothstep(0.5, 0.3, ring);
    }
    float along = _AnimationType < 1.5 ? place.y * 6.0 : (place.x + place.y) * 4.0;
    float stripe = fract(along - time);
    return smoothstep(0.0, 0.02, stripe) * smoothstep(0.5, 0.48, stripe);
}

vec4 Shade(vec4 color)
{
    vec4 gradient = GradientAt(Place().y);
    if (_Spead != 0.0) {
        float time = (_IsPause > 0.5 ? _UnscaledTime : _Time / 20.0) * _Spead;
        gradient.rgb += 0.05 * Pattern(Place(), time);
    }
    return color * gradient;
}
