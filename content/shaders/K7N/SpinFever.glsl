// A band of neon light round the whole picture, whose colours travel.

vec4 Shade(vec4 color)
{
    vec2 size = vec2(_ScreenSize.x / _ScreenSize.y, 1.0) * 900.0;
    vec2 place = (ScreenUv() - 0.5) * size;
    float inside = -RoundedBox(place, size * 0.5 - 11.0, vec4(35.0));
    float way = atan(place.y / size.y, place.x / size.x) / 6.2832 + _Time * 0.13;
    vec3 a = mix(vec3(0.52, 0.56, 1.0), vec3(0.94, 0.55, 1.0), smoothstep(0.0, 0.35, fract(way)));
    a = mix(a, vec3(1.0, 0.65, 0.53), smoothstep(0.35, 0.7, fract(way)));
    a = mix(a, vec3(0.52, 0.56, 1.0), smoothstep(0.7, 1.0, fract(way)));
    float band = 1.0 - smoothstep(-0.7, 0.7, inside);
    float line = 1.0 - smoothstep(0.0, 1.2, abs(inside - 1.2));
    float light = exp(-max(inside, 0.0) / 24.0) * (0.62 + 0.12 * sin(_Time * 5.0));
    vec3 shown = mix(mix(vec3(1.0, 0.46, 0.93), a, 0.4), a, band);
    return vec4(mix(shown, vec3(1.0), line * 0.75), color.a * max(max(band, light), line * 0.8));
}
