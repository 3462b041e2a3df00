// For effects that were filmed on black: what is dark lets the picture below through.

vec4 Shade(vec4 color)
{
    float light = max(color.r, max(color.g, color.b));
    return vec4(color.rgb, min(color.a, light));
}
