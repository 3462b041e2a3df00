// A gradient of two to six colours, from the top position down to the bottom one.

#include "include/Color.glsl"

uniform float _GradientType = 0; // How many colours stand between top and bottom.
uniform vec4 _TopColor = vec4(1);
uniform vec4 _CenterColor1 = vec4(1);
uniform vec4 _CenterColor2 = vec4(1);
uniform vec4 _CenterColor3 = vec4(1);
uniform vec4 _CenterColor4 = vec4(1);
uniform vec4 _BottomColor = vec4(1);
uniform float _TopPos = 1;
uniform float _CenterPos1 = 0.5;
uniform float _CenterPos2 = 0.4;
uniform float _CenterPos3 = 0.3;
uniform float _CenterPos4 = 0.2;
uniform float _BottomPos = 0;
uniform float _Hue = 0;
uniform float _Sat = 1;
uniform float _Val = 1;
uniform float _Stencil = 0;
uniform float _StencilComp = 8;
uniform float _StencilOp = 0;
uniform float _StencilReadMask = 255;
uniform float _StencilWriteMask = 255;

void Descend(float at, inout vec4 color, inout float from, vec4 next, float to)
{
    color = mix(color, next, clamp((from - at) / max(from - to, 1e-4), 0.0, 1.0));
    from = to;
}

vec4 GradientAt(float at)
{
    vec4 color = _TopColor;
    float from = _TopPos;
    if (_GradientType > 0.5)
        Descend(at, color, from, _CenterColor1, _CenterPos1);
    if (_GradientType > 1.5)
        Descend(at, color, from, _CenterColor2, _CenterPos2);
    if (_GradientType > 2.5)
        Descend(at, color, from, _CenterColor3, _CenterPos3);
    if (_GradientType > 3.5)
        Descend(at, color, from, _CenterColor4, _CenterPos4);
    Descend(at, color, from, _BottomColor, _BottomPos);
    return vec4(Adjust(color.rgb, _Hue, _Sat, _Val), color.a);
}
