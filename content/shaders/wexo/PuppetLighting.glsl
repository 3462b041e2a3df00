// Lights a character's picture with up to six layers. The decimal digits of _Order say what each of them is, the
// lowest digit for the first: 1 normal, 2 multiply, 3 burn, 4 add, 5 gradient map, 6 tone curve; 0 for none.

#pragma keeps_alpha
#include "include/Color.glsl"

uniform float _Order = 0;
uniform float _Reach = 1;             // How much of the light arrives.
uniform float _EdgeSide = 0;          // Where the brightest light stands: -1 left, 1 right; 0 for no bright edge.
uniform vec4 _EdgeColor = vec4(1);
uniform float _Shade = 0;             // 1: somebody else is in the light.
uniform float _Depth = 0;             // How far the place surrounds the figure: its colours lie round the edge.
uniform sampler2D _PlaceTex;

const int NormalLayer = 1;
const int MultiplyLayer = 2;
const int BurnLayer = 3;
const int AddLayer = 4;

vec3 Blended(int type, vec3 below, vec3 layer)
{
    if (type == MultiplyLayer)
        return below * layer;
    if (type == BurnLayer)
        return clamp(1.0 - (1.0 - below) / max(layer, vec3(1e-3)), 0.0, 1.0);
    if (type == AddLayer)
        return min(below + layer, vec3(1.0));
    return layer;
}

// A tone curve has two sides, each from 0 to 1, which bend out towards their ends or in towards their starts. `ends`:
// the values at 0 and 1, and the point where both sides meet.
float Toned(float value, vec4 powers, vec4 ends, vec2 bendsIn)
{
    bool isLow = value <= ends.z;
    float t = clamp(isLow ? value / max(ends.z, 1e-3) : (value - ends.z) / max(1.0 - ends.z, 1e-3), 0.0, 1.0);
    vec2 power = isLow ? powers.xy : powers.zw;
    bool isIn = (isLow ? bendsIn.x : bendsIn.y) > 0.5;
    float bent = pow(1.0 - pow(isIn ? 1.0 - t : t, power.x), power.y);
    vec2 way = isLow ? ends.xw : ends.wy;
    return mix(way.x, way.y, isIn ? bent : 1.0 - bent);
}

#include "include/PuppetLayer.glsl" n=1
#include "include/PuppetLayer.glsl" n=2
#include "include/PuppetLayer.glsl" n=3
#include "include/PuppetLayer.glsl" n=4
#include "include/PuppetLayer.glsl" n=5
#include "include/PuppetLayer.glsl" n=6

// What shines round the figure, as bright as light can be.
vec3 PlaceColor()
{
    vec2 at = 0.5 + (ScreenUv() - 0.5) * vec2(0.72, -0.72);
    vec3 place = textureLod(_PlaceTex, at, 6.0).rgb;
    return place / max(max(place.r, max(place.g, place.b)), 0.05);
}

vec4 Shade(vec4 color)
{
    int order = int(_Order + 0.5);
    vec3 unlit = color.rgb;
    color.rgb = Layer1(order % 10, color.rgb);
    color.rgb = Layer2(order / 10 % 10, color.rgb);
    color.rgb = Layer3(order / 100 % 10, color.rgb);
    color.rgb = Layer4(order / 1000 % 10, color.rgb);
    color.rgb = Layer5(order / 10000 % 10, color.rgb);
    color.rgb = Layer6(order / 100000 % 10, color.rgb);
    color.rgb = mix(unlit, color.rgb, _Reach);
    if (_EdgeSide != 0.0) {
        // Where the figure ends a little further towards the light.
        vec2 way = vec2(_EdgeSide * 0.002, 0.0014);
        vec3 light = _EdgeColor.rgb;
        if (_Depth > 0.0) {
            vec3 place = PlaceColor();
            // Lamps hang above: further down, the figure is as dark as the room.
            float low = 1.0 - smoothstep(0.2, 0.48, ScreenUv().y);
            color.rgb *= mix(vec3(1.03), place, (0.08 + 0.3 * low) * _Depth) * (1.0 - 0.18 * low * _Depth);
            light = mix(light, min(place * 1.25, vec3(1.0)), 0.6 * _Depth);
        }
        float edge = 1.0 - texture(_MainTex, vUv.xy + way).a;
        // Thin tips have no room for it. Under hair, and in the gaps between locks, neck and collar, no lamp is seen.
        if (edge > 0.0)
            edge *= texture(_MainTex, vUv.xy - way * 1.5).a;
        for (float far = 4.0; far < 20.0 && edge > 0.0; far += 4.0)
            edge *= 1.0 - texture(_MainTex, vUv.xy + way * far).a * (1.0 - far / 20.0);
        color.rgb = mix(color.rgb, light, edge * _EdgeColor.a);
    }
    color.rgb *= mix(vec3(1.0), vec3(0.87, 0.8, 0.86), _Shade);
    return color;
}
