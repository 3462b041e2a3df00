// A picture far out of focus: the ground for what stands before it.

#pragma keeps_alpha
#include "include/Color.glsl"

uniform float _Level = 4;         // 0 to 8: each of the picture's smaller copies is half as large.
uniform float _Brightness = 0.55; // 0 to 1.
uniform float _Saturation = 1.15; // 0 to 2.

vec4 Shade(vec4 color)
{
    vec2 texel = exp2(_Level) / vec2(textureSize(_MainTex, 0));
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) // Each of them takes four pixels.
        sum += textureLod(_MainTex, vUv.xy + (vec2(i & 1, i >> 1) - 0.5) * texel, _Level).rgb * 0.25;
    return vec4(mix(vec3(Luminance(sum)), sum, _Saturation) * _Brightness, color.a);
}
