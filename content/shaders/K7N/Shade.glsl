// A shadow that rises from the lower edge.

uniform float _Height = 0.5; // As a part of the screen.
uniform float _Alpha = 0;

vec4 Shade(vec4 color)
{
    float light = smoothstep(_Height * 0.4, max(_Height, 0.01) * 1.25, ScreenUv().y);
    return vec4(vec3(0.02, 0.02, 0.08), _Alpha * (1.0 - light));
}
