// Hue as part of the colour circle, saturation, value.
vec3 ToHsv(vec3 c)
{
    vec4 p = c.g < c.b ? vec4(c.bg, -1.0, 2.0 / 3.0) : vec4(c.gb, 0.0, -1.0 / 3.0);
    vec4 q = c.r < p.x ? vec4(p.xyw, c.r) : vec4(c.r, p.yzx);
    float spread = q.x - min(q.w, q.y);
    return vec3(abs(q.z + (q.w - q.y) / (6.0 * spread + 1e-6)), spread / (q.x + 1e-6), q.x);
}

vec3 FromHsv(vec3 c)
{
    vec3 p = abs(fract(c.xxx + vec3(1.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0);
    return c.z * mix(vec3(1.0), clamp(p - 1.0, 0.0, 1.0), c.y);
}

// Turns the hue by a part of the circle; saturation and value are factors.
vec3 Adjust(vec3 color, float hue, float saturation, float value)
{
    vec3 hsv = ToHsv(color);
    return FromHsv(vec3(hsv.x + hue, clamp(hsv.y * saturation, 0.0, 1.0), hsv.z * value));
}

float Luminance(vec3 color)
{
    return dot(color, vec3(0.299, 0.587, 0.114));
}
