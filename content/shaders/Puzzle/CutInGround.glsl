// What runs behind a character who uses a special skill: rings behind the head, dots, and lines of speed.

#pragma keeps_alpha

uniform vec4 _TopColor = vec4(0.07, 0.75, 0.99, 1.0);
uniform vec4 _BottomColor = vec4(0.04, 0.50, 0.82, 1.0);
uniform vec4 _Center = vec4(0.31, 0.55, 0.0, 0.0);  // Of the head, as parts of the width and the height.
uniform vec4 _Size = vec4(2100.0, 436.0, 0.0, 0.0);

float Random(float x)
{
    return fract(sin(x * 127.1) * 43758.5453);
}

vec4 Shade(vec4 color)
{
    vec2 p = Place() * _Size.xy;
    vec2 fromHead = p - _Center.xy * _Size.xy;
    float far = length(fromHead);
    vec3 ground = mix(mix(_BottomColor.rgb, _TopColor.rgb, smoothstep(0.0, 0.36, Place().x)), _BottomColor.rgb,
                      smoothstep(0.45, 1.0, Place().x));
    float ring = far + _Time * 14.0;
    float wide = smoothstep(2.0, 0.0, abs(mod(ring, 152.0) - 76.0) - 13.0);
    float thin = smoothstep(2.0, 0.0, abs(mod(ring + 74.0, 152.0) - 76.0) - 4.0);
    ground = mix(ground, vec3(1.0), (wide * 0.16 + thin * 0.2) * smoothstep(640.0, 180.0, far));

    // Smaller towards the middle.
    vec2 cell = vec2(34.0, 29.0);
    vec2 grid = vec2(_Size.x - p.x + mod(floor(p.y / cell.y), 2.0) * 17.0, p.y) / cell;
    float spot = length((fract(grid) - 0.5) * cell) - (13.0 - floor(grid.x));
    ground = mix(ground, _BottomColor.rgb * 0.72, 0.34 * smoothstep(1.0, -1.0, spot) * smoothstep(320.0, 40.0, p.y));

    for (int i = 0; i < 22; i++) {
        float seed = float(i);
        float reach = mix(160.0, 620.0, Random(seed + 0.3));
        float width = mix(1.0, 4.5, Random(seed + 0.7));
        float way = _Size.x + 700.0;
        float x = way - mod(Random(seed) * way + _Time * mix(900.0, 2100.0, Random(seed + 0.5)), way) - 350.0;
        float y = Random(seed + 0.9) * _Size.y;
        vec2 away = abs(p - vec2(x, y)) - vec2(reach * 0.5 - width, 0.0);
        float line = smoothstep(1.0, -1.0, (away.x > 0.0 ? sqrt(dot(max(away, vec2(0.0)), max(away, vec2(0.0)))) : away.y) - width);
        ground = mix(ground, vec3(1.0), line * mix(0.12, 0.45, Random(seed + 0.1)));
    }
    ground = mix(ground, vec3(1.0), 0.85 * pow(smoothstep(460.0, 0.0, far), 1.6));
    return vec4(ground * color.rgb, color.a);
}
