// A glass ball that fills from below. Units are those of its drawing, with the ball's middle as their origin.

uniform float _Range = 0;   // How full it is.
uniform float _Alpha = 1;   // Of what is in it.
uniform float _Full = 0;    // 1 while it waits to be tapped.
uniform float _Beat = 0;    // 1 on the beat, sinking until the next one.
uniform float _Flash = 0;   // White, when it rises.
uniform vec4 _TopColor = vec4(0.13, 0.62, 1.0, 1.0);
uniform vec4 _BottomColor = vec4(1.0, 0.35, 0.99, 1.0);

vec4 Put(vec4 below, vec3 color, float alpha)
{
    return Over(vec4(color * alpha, alpha), below);
}

float Inside(vec2 p, float radius, float pixel)
{
    return Coverage((length(p) - radius) / pixel);
}

float Ring(vec2 p, float radius, float width, float pixel)
{
    return Coverage((abs(length(p) - radius) - width * 0.5) / pixel);
}

vec4 Shade(vec4 color)
{
    vec2 p = (Place() - 0.5) * 260.0;
    float pixel = UnitsPerPixel(p);
    float far = length(p);
    vec3 top = _TopColor.rgb;
    vec3 bottom = _BottomColor.rgb;

    vec4 sum = Put(vec4(0.0), bottom, 0.75 * smoothstep(112.0, 66.0, far) * mix(0.6, 0.8 + 0.2 * _Beat, _Full));
    sum = Put(sum, vec3(0.051, 0.051, 0.125), 0.85 * Inside(p, 88.0, pixel));
    float across = clamp(0.5 + (p.x * 0.6 - p.y) / 200.0, 0.0, 1.0);
    vec3 rim = mix(mix(vec3(1.0), mix(top, vec3(1.0), 0.45), across * 2.0), mix(bottom, vec3(1.0), 0.35),
                   clamp(across * 2.0 - 1.0, 0.0, 1.0));
    sum = Put(sum, rim, Ring(p, 83.0, 7.0, pixel));

    float ball = Inside(p, 74.0, pixel);
    sum = Put(sum, mix(vec3(0.165, 0.145, 0.376), vec3(0.059, 0.051, 0.165), smoothstep(20.0, 90.0, length(p - vec2(0.0, 15.0)))),
              ball);
    // Two waves run against each other.
    float surface = -76.0 + 152.0 * _Range;
    float calm = 4.0 * smoothstep(0.0, 0.06, _Range) * (1.0 - 0.6 * _Full);
    float back = surface + 5.0 + calm * sin(p.x * 0.055 + _Time * 2.1);
    float front = surface - 3.0 + calm * sin(p.x * 0.07 - _Time * 2.7 + 1.0);
    float height = clamp((p.y + 74.0) / 148.0, 0.0, 1.0);
    sum = Put(sum, mix(top, vec3(1.0), 0.6), 0.75 * ball * _Alpha * Coverage((p.y - back) / pixel));
    sum = Put(sum, mix(bottom, mix(top, vec3(1.0), 0.12), height), ball * _Alpha * Coverage((p.y - front) / pixel));
    for (int i = 0; i < 7; i++) {
        float seed = float(i) * 1.73;
        float rise = fract(_Time * (0.10 + 0.03 * fract(seed)) + seed);
        vec2 at = vec2(60.0 * sin(seed * 5.1), -72.0 + 150.0 * rise * max(_Range, 0.05));
        float bubble = Inside(p - at, 3.0 + 4.0 * fract(seed * 2.3), pixel) * (1.0 - rise);
        sum = Put(sum, vec3(1.0), 0.42 * ball * bubble * _Alpha * step(p.y, front - 6.0));
    }
    sum = Put(sum, vec3(1.0), 0.16 * ball * _Alpha * smoothstep(1.0, 0.8, length((p + vec2(0.0, 70.0)) / vec2(62.0, 26.0))));
    // The window that every ball mirrors.
    float shine = Inside(p, 65.0, pixel) * (1.0 - Inside(p - vec2(12.0, -16.0), 68.0, pixel)) * smoothstep(-12.0, 24.0, p.y - p.x * 0.3);
    sum = Put(sum, vec3(1.0), 0.75 * shine);
    sum = Put(sum, vec3(1.0), ball * _Flash);

    // Rings run outwards.
    float run = 1.0 - _Beat;
    sum = Put(sum, vec3(1.0), _Full * (Ring(p, 96.0 + 9.0 * run, 3.5, pixel) * 0.8 + Ring(p, 106.0 + 14.0 * run, 2.0, pixel) * 0.5 * _Beat));
    return Straight(sum) * vec4(1.0, 1.0, 1.0, color.a);
}
