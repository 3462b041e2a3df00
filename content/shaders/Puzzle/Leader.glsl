// The leader beside the board: lit by the hall, darker behind the gauges, and white for a moment when the special
// skill begins.

#pragma keeps_alpha

uniform float _FlashTime = 0;   // From 0 to 1; at both ends there is no light.

vec4 Shade(vec4 color)
{
    vec2 place = ScreenUv();
    color.rgb *= mix(1.0, 0.5, smoothstep(0.62, 0.05, place.y) * smoothstep(0.3, 0.0, place.x));
    // Where the figure ends a little further towards the light.
    float edge = 1.0 - texture(_MainTex, vUv.xy + vec2(0.0016, 0.001)).a;
    color.rgb = mix(color.rgb, vec3(0.86, 0.62, 1.0), edge * 0.75);
    float flash = sin(clamp(_FlashTime, 0.0, 1.0) * 3.14159265);
    color.rgb = mix(color.rgb, vec3(1.0), flash * 0.92);
    return color;
}
