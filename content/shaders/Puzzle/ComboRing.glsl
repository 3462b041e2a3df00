// The ring about the combo's number. Units are those of its drawing.

uniform float _FlashTime = 1;   // Light runs through it from 0 to 1.
uniform vec4 _TopColor = vec4(0.41, 0.74, 1.0, 1.0);
uniform vec4 _BottomColor = vec4(1.0, 0.54, 0.87, 1.0);

vec4 Put(vec4 below, vec3 color, float alpha)
{
    return Over(vec4(color * alpha, alpha), below);
}

vec4 Shade(vec4 color)
{
    vec2 p = (Place() - 0.5) * 280.0;
    float pixel = UnitsPerPixel(p);
    float far = length(p);
    float angle = atan(p.y, p.x) + _Time * 0.12;
    float up = clamp(0.5 + (p.y + p.x * 0.2) / 200.0, 0.0, 1.0);
    vec3 ring = mix(_BottomColor.rgb, _TopColor.rgb, up);

    vec4 sum = Put(vec4(0.0), mix(_TopColor.rgb, _BottomColor.rgb, 0.5), 0.5 * smoothstep(138.0, 80.0, far));
    sum = Put(sum, vec3(0.078, 0.071, 0.227), 0.86 * Coverage((far - 92.0) / pixel));
    for (int i = 0; i < 5; i++) {
        float at = float(i) * 1.2566 + _Time * 0.12;
        float spot = Coverage((length(p - 60.0 * vec2(cos(at), sin(at))) - 20.0) / pixel);
        sum = Put(sum, mix(_TopColor.rgb, vec3(0.078, 0.078, 0.169), 0.55), 0.55 * spot);
    }
    sum = Put(sum, ring, Coverage((abs(far - 92.0) - 6.5) / pixel));
    float tick = abs(fract(angle / 6.2831853 * 40.0) - 0.5) * 6.2831853 / 40.0 * far;
    sum = Put(sum, vec3(1.0), 0.55 * Coverage((tick - 1.5) / pixel) * Coverage((abs(far - 93.0) - 4.0) / pixel));
    float light = smoothstep(40.0, 0.0, abs(p.y + p.x * 0.4 - mix(-150.0, 150.0, _FlashTime)));
    sum = Put(sum, vec3(1.0), light * Coverage((far - 98.5) / pixel) * step(0.001, _FlashTime) * step(_FlashTime, 0.999));
    return Straight(sum) * vec4(1.0, 1.0, 1.0, color.a);
}
