// A picture that comes along a shape.

uniform float _AlphaValue = 0;  // From nothing to all of it.
uniform float _Mask = 0;        // 0: up and down from the middle line; 1: out from the middle; 2: from the right.
uniform float INVERT_MASK = 0;  // The other way round.

vec4 Shade(vec4 color)
{
    vec2 place = ScreenUv();
    vec2 away = abs(place - 0.5) * 2.0;
    float way = _Mask < 0.5 ? away.y : _Mask < 1.5 ? length(away) / 1.4143 : 1.0 - place.x;
    if (INVERT_MASK > 0.5)
        way = 1.0 - way;
    const float soft = 0.18;
    return vec4(color.rgb, color.a * smoothstep(0.0, soft, _AlphaValue * (1.0 + soft) - way));
}
