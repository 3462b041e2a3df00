// A tag's own colours, with a streak of light that runs across every few seconds.

#pragma keeps_alpha

uniform float _ShaderTime = 0; // Seconds; 0 is before the first streak.
uniform float _Stencil = 0;

vec4 Shade(vec4 color)
{
    float at = fract(_ShaderTime / 3.0) * 4.0 - 0.4;
    float streak = smoothstep(0.16, 0.0, abs(Place().x + Place().y * 0.3 - at));
    return vec4(color.rgb + streak * 0.5 * color.a, color.a);
}
