// Layer {n} of a character's light. What it does is chosen by keywords: it mixes in a colour, a ramp of colours from
// above to below, or a picture; or it converts the colours by a map or a curve, which may come from a picture, too.

#pragma keyword _PLAIN_{n}
#pragma keyword _RAMP_{n}
#pragma keyword _PICTURE_{n}
#pragma keyword _MAP_{n}
#pragma keyword _CURVE_{n}

uniform float _Option_{n} = 0;          // The same for who asks the material: 0 is nothing.
uniform float _Option_Sub_{n} = 0;      // How a map is blended; whether a curve is one for each colour.
uniform vec4 _Color_{n} = vec4(0);
uniform sampler2D _Texture_{n};
uniform float _TextureAlpha_{n} = 1;

#include "include/GradientStop.glsl" n={n} j=1
#include "include/GradientStop.glsl" n={n} j=2
#include "include/GradientStop.glsl" n={n} j=3
#include "include/GradientStop.glsl" n={n} j=4
#include "include/GradientStop.glsl" n={n} j=5
#include "include/GradientStop.glsl" n={n} j=6
#include "include/ToneCurve.glsl" n={n} s=1
#include "include/ToneCurve.glsl" n={n} s=2
#include "include/ToneCurve.glsl" n={n} s=3

vec4 Gradient{n}(float at, bool hasSix)
{
    // From the highest place downwards.
    vec4 color = _GradientColor_{n}_1;
    color = Next{n}2(color, at);
    color = Next{n}3(color, at);
    if (!hasSix)
        return color;
    color = Next{n}4(color, at);
    color = Next{n}5(color, at);
    return Next{n}6(color, at);
}

vec3 Layer{n}(int type, vec3 below)
{
#if defined(_MAP_{n})
    float light = Luminance(below);
#ifdef _PICTURE_{n}
    vec4 map = Straight(texture(_Texture_{n}, vec2(light, 0.5)));
#else
    vec4 map = Gradient{n}(light, false);
#endif
    return mix(below, Blended(int(_Option_Sub_{n} + 0.5) + 1, below, map.rgb), map.a);
#elif defined(_CURVE_{n}) && defined(_PICTURE_{n})
    return vec3(texture(_Texture_{n}, vec2(below.r, 0.5)).r, texture(_Texture_{n}, vec2(below.g, 0.5)).g,
                texture(_Texture_{n}, vec2(below.b, 0.5)).b);
#elif defined(_CURVE_{n})
    bool isOne = _Option_Sub_{n} < 0.5;
    return vec3(Tone{n}1(below.r), isOne ? Tone{n}1(below.g) : Tone{n}2(below.g),
                isOne ? Tone{n}1(below.b) : Tone{n}3(below.b));
#elif defined(_PLAIN_{n})
    return mix(below, Blended(type, below, _Color_{n}.rgb), _Color_{n}.a);
#elif defined(_RAMP_{n})
    vec4 layer = Gradient{n}(Place().y, true);
    return mix(below, Blended(type, below, layer.rgb), layer.a);
#elif defined(_PICTURE_{n})
    vec4 layer = Straight(texture(_Texture_{n}, Place()));
    return mix(below, Blended(type, below, layer.rgb), layer.a * _TextureAlpha_{n});
#else
    return below;
#endif
}
