// The curtain of scene changes: night, with bands of light that drift across it.

uniform float _Alpha = 0;
uniform float _Move = 0;

vec4 Shade(vec4 color)
{
    vec2 place = Place() * vec2(_ScreenSize.x / _ScreenSize.y, 1.0);
    float along = place.x * 0.8 + place.y;
    float wide = sin((along - _Move * 6.0) * 5.0);
    float narrow = sin((along * 2.3 + _Move * 9.0) * 5.0);
    float light = smoothstep(0.2, 1.0, wide) * 0.5 + smoothstep(0.6, 1.0, narrow) * 0.25;
    vec3 night = mix(vec3(0.051, 0.051, 0.125), vec3(0.173, 0.161, 0.388), 0.5 + 0.5 * (place.y - place.x * 0.3));
    vec3 glow = mix(vec3(0.133, 0.624, 1.0), vec3(1.0, 0.345, 0.992), clamp(Place().x, 0.0, 1.0));
    return vec4(color.rgb * mix(night, glow, light * 0.16), color.a * _Alpha);
}
