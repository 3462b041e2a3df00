// A quiet ground: from one colour above to another below, with a glow at its lower edge and soft circles of light.

vec3 Ground(vec3 above, vec3 below, vec3 glow)
{
    vec2 place = Place();
    vec2 units = place * vec2(_ScreenSize.x / _ScreenSize.y, 1.0);
    vec3 color = mix(below, above, smoothstep(0.0, 1.0, place.y));
    color += glow * 0.30 * exp(-3.0 * length((units - vec2(0.9, -0.15)) * vec2(0.9, 1.5)));
    for (int i = 0; i < 5; ++i) {
        float n = float(i);
        vec2 center = vec2(fract(n * 0.37 + 0.12) * 1.8, fract(n * 0.61 + 0.21));
        center += 0.03 * vec2(sin(_Time * 0.21 + n * 1.7), cos(_Time * 0.17 + n * 2.3));
        float ring = length(units - center) / (0.10 + 0.05 * n);
        color += glow * 0.035 * (1.0 - smoothstep(0.97, 1.0, ring));
    }
    return color;
}
