// The whole picture as an old film shows it.

#include "include/Color.glsl"

uniform float _Strength = 0.2;  // 0.05 to 0.3.
uniform float _Darkness = 0;    // 0 to 0.5: towards the corners.

vec4 Shade(vec4 color)
{
    vec3 picture = texture(_MainTex, vUv.xy).rgb;
    vec3 old = Luminance(picture) * vec3(1.08, 0.92, 0.7) + vec3(0.03, 0.015, 0.0);
    vec2 away = ScreenUv() - 0.5;
    float corner = smoothstep(0.15, 0.6, dot(away, away) * 1.9);
    return vec4(mix(picture, old, clamp(_Strength * 3.3, 0.0, 1.0)) * (1.0 - _Darkness * (0.35 + corner)), 1.0);
}
