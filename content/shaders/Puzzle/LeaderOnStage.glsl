// The leader on the result screen: before a bright light, and darker towards the floor.

#pragma keeps_alpha

vec4 Shade(vec4 color)
{
    float edge = 1.0 - texture(_MainTex, vUv.xy + vec2(0.0018, 0.0014)).a;
    // Further down, between sleeves, jacket and hair, single pieces of it would float in the dark.
    edge *= smoothstep(0.26, 0.42, ScreenUv().y);
    color.rgb = mix(color.rgb, vec3(1.0), edge * 0.7);
    return color;
}
