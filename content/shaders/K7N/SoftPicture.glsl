// A picture far out of focus: the ground for what stands before it.

#include "include/Color.glsl"

uniform float _Level = 4;         // 0 to 8: each of the picture's smaller copies is half as large.
uniform float _Brightness = 0.55; // 0 to 1.
uniform float _Saturation = 1.15; // 0 to 2.

vec4 Shade(vec4 color)
{
    vec2 texel = exp2(_Level) / vec2(textureSize(_MainTex, 0));
    vec3 sum = vec3(0.0);
    for (int y = -1; y <= 1; ++y) {
        for (int x = -1; x <= 1; ++x) {
            float weight = float((2 - abs(x)) * (2 - abs(y))) / 16.0;
            sum += textureLod(_MainTex, vUv.xy + vec2(x, y) * texel, _Level).rgb * weight;
        }
    }
    return vec4(mix(vec3(Luminance(sum)), sum, _Saturation) * _Brightness, color.a);
}
