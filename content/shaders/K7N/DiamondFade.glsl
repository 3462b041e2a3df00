// Covers the screen with diamonds that grow, from the left to the right.

uniform float _FadeTime = 0; // From clear to covered.

vec4 Shade(vec4 color)
{
    vec2 cells = ScreenUv() * vec2(_ScreenSize.x / _ScreenSize.y, 1.0) * 11.0;
    vec2 part = abs(fract(cells) - 0.5);
    float size = _FadeTime * 2.1 - ScreenUv().x;
    float edge = size - (part.x + part.y);
    return vec4(color.rgb, color.a * smoothstep(0.0, max(fwidth(part.x + part.y), 0.02), edge));
}
