// Layer {n} of a character's light.

uniform float _Option_{n} = 0;          // 1 a colour or curve, 2 a gradient, 3 a texture; maps and curves: 2 a texture.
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
    int option = int(_Option_{n} + 0.5);
    if (type == 0 || option == 0)
        return below;
    if (type < MapLayer) {
        vec4 layer = option == 1 ? _Color_{n} : Gradient{n}(Place().y, true);
        if (option == 3)
            layer = Straight(texture(_Texture_{n}, Place())) * vec4(1.0, 1.0, 1.0, _TextureAlpha_{n});
        return mix(below, Blended(type, below, layer.rgb), layer.a);
    }
    if (type == MapLayer) {
        float light = Luminance(below);
        vec4 map = option == 1 ? Gradient{n}(light, false) : Straight(texture(_Texture_{n}, vec2(light, 0.5)));
        return mix(below, Blended(int(_Option_Sub_{n} + 0.5) + 1, below, map.rgb), map.a);
    }
    if (option == 2)
        return vec3(texture(_Texture_{n}, vec2(below.r, 0.5)).r, texture(_Texture_{n}, vec2(below.g, 0.5)).g,
                    texture(_Texture_{n}, vec2(below.b, 0.5)).b);
    bool isOne = _Option_Sub_{n} < 0.5;
    return vec3(Tone{n}1(below.r), isOne ? Tone{n}1(below.g) : Tone{n}2(below.g),
                isOne ? Tone{n}1(below.b) : Tone{n}3(below.b));
}
