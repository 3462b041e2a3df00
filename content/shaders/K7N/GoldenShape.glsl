// Only the shape of a picture, in gold, over which a light runs: what the player may win.

vec4 Shade(vec4 color)
{
    vec2 place = ScreenUv();
    vec3 gold = mix(vec3(0.96, 0.58, 0.16), vec3(1.0, 0.88, 0.5), smoothstep(0.38, 0.66, place.y));
    float light = smoothstep(0.05, 0.0, abs(place.x + place.y * 0.3 - mix(0.2, 1.4, fract(_Time * 0.4))));
    return vec4(mix(gold, vec3(1.0), light * 0.8), 1.0) * color.a;
}
