// A story's place: nearer, out of focus and a little darker as soon as somebody stands before it. Where its lamps are
// low, the night colours it.

#pragma keeps_alpha

uniform float _Softness = 0; // 0: the place alone; 1: the ground for people.

vec3 OutOfFocus()
{
    float level = 2.0 * _Softness;
    vec2 texel = exp2(level) / vec2(textureSize(_MainTex, 0));
    vec2 nearer = mix(vUv.xy, vec2(0.5), 0.05 * _Softness);
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 8; ++i) {
        float angle = 0.7854 * float(i);
        vec2 way = vec2(cos(angle), sin(angle)) * (i % 2 == 0 ? 1.5 : 0.75);
        sum += textureLod(_MainTex, nearer + way * texel, level).rgb * 0.125;
    }
    // Lamps shine.
    return sum + sum * smoothstep(0.65, 1.0, max(sum.r, max(sum.g, sum.b))) * 0.2;
}

vec4 Shade(vec4 color)
{
    vec3 lamps = vColor.rgb / max(vColor.a, 1e-4);
    vec3 night = mix(vec3(0.8, 0.85, 1.5), vec3(1.0), lamps);
    if (_Softness <= 0.0)
        return vec4(color.rgb * night, color.a);
    vec3 place = mix(color.rgb, OutOfFocus() * lamps, min(_Softness * 3.0, 1.0));
    float edge = smoothstep(0.3, 0.95, length(ScreenUv() - 0.5) * 1.3);
    return vec4(place * night * (1.0 - _Softness * (0.13 + 0.3 * edge)), color.a);
}
