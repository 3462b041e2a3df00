// The gauge about an automatic skill's card: four quarters, filled clockwise one after the other.

uniform float _Range = 0;
uniform float _Glow = 0;    // While the skill works.
uniform vec4 _Color = vec4(1);

vec4 Put(vec4 below, vec3 color, float alpha)
{
    return Over(vec4(color * alpha, alpha), below);
}

vec4 Shade(vec4 color)
{
    vec2 p = (Place() - 0.5) * 150.0;
    float pixel = UnitsPerPixel(p);
    float far = length(p);
    vec4 sum = Put(vec4(0.0), _Color.rgb, 0.9 * _Glow * smoothstep(72.0, 46.0, far));
    sum = Put(sum, vec3(0.051, 0.051, 0.125), 0.72 * Coverage((far - 54.0) / pixel));
    sum = Put(sum, vec3(1.0), 0.18 * Coverage((abs(far - 53.0) - 0.75) / pixel));

    float turn = fract(atan(p.x, p.y) / 6.2831853 + 1.0) * 4.0;
    float quarter = floor(turn);
    float within = (fract(turn) * 90.0 - 4.0) / 82.0;
    float side = min(within, 1.0 - within) * 82.0 * 0.01745 * far;
    float band = Coverage((abs(far - 46.0) - 4.5) / pixel) * Coverage(-side / pixel);
    float filled = clamp(_Range * 4.0 - quarter, 0.0, 1.0);
    float lit = Coverage((within - filled) * 82.0 * 0.01745 * far / pixel) * step(0.001, filled);
    sum = Put(sum, mix(vec3(0.078, 0.078, 0.169), _Color.rgb, lit), band * mix(0.8, 1.0, lit));
    return Straight(sum) * vec4(1.0, 1.0, 1.0, color.a);
}
