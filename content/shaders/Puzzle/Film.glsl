// The edge of a film that runs by.

#pragma keeps_alpha

uniform vec4 _HoleColor = vec4(0.56, 0.85, 1.0, 1.0);
uniform float _Width = 2100;

vec4 Shade(vec4 color)
{
    vec2 p = vec2(Place().x * _Width + _Time * 260.0, (Place().y - 0.5) * 34.0);
    vec2 hole = vec2(mod(p.x, 54.0) - 27.0, p.y);
    float pixel = UnitsPerPixel(p);
    return vec4(mix(color.rgb, _HoleColor.rgb, Coverage(RoundedBox(hole, vec2(13.5, 8.5), vec4(5.0)) / pixel)), color.a);
}
