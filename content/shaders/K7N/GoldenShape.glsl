// Only the shape of a picture, as a golden plate with a rim, over which a light runs: what the player may win.

float Covered(vec2 uv)
{
    vec2 inside = step(vec2(0.0), uv) * step(uv, vec2(1.0));
    return MainTex(uv).a * inside.x * inside.y;
}

vec4 Shade(vec4 color)
{
    vec2 uv = Uv();
    vec2 pixel = fwidth(uv);
    vec2 rim = 0.036 * pixel / max(pixel.x, pixel.y); // Of the shorter side.
    float inner = 1.0;
    for (int i = 0; i < 8; ++i) {
        float angle = 0.7854 * float(i);
        inner = min(inner, Covered(uv + vec2(cos(angle), sin(angle)) * rim));
    }
    vec2 corner = vec2(-0.7, 0.7) * rim;
    float gloss = Covered(uv + corner * 2.2) * (1.0 - Covered(uv + corner * 4.4));

    vec2 place = ScreenUv();
    vec3 gold = mix(vec3(0.96, 0.58, 0.16), vec3(1.0, 0.88, 0.5), smoothstep(0.38, 0.66, place.y));
    float light = smoothstep(0.05, 0.0, abs(place.x + place.y * 0.3 - mix(0.2, 1.4, fract(_Time * 0.4))));
    vec3 face = mix(gold, vec3(1.0), max(light * 0.8, gloss * 0.6));
    return vec4(mix(gold * vec3(0.82, 0.6, 0.4), face, inner), 1.0) * color.a;
}
