// What somebody sees whose lids open or close.

uniform float _MaskHeight = 0; // 0 is closed, 5 wide open.

vec4 Shade(vec4 color)
{
    vec2 place = ScreenUv() * 2.0 - 1.0;
    float opening = _MaskHeight * 0.55 * (1.0 - 0.45 * place.x * place.x);
    float soft = min(0.35, 0.06 + opening * 0.3);
    float covered = smoothstep(opening - soft, opening, abs(place.y));
    return vec4(color.rgb, color.a * (_MaskHeight <= 0.0 ? 1.0 : covered));
}
