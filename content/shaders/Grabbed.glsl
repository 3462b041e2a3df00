// Fills a graphic with what a blur pass has published of the picture behind it.

#pragma keeps_alpha

uniform sampler2D _GrabTargetLayer;

vec4 Shade(vec4 color)
{
    vec4 behind = texture(_GrabTargetLayer, ScreenUv());
    return vec4(behind.rgb / max(behind.a, 1e-4) * color.rgb, color.a);
}
