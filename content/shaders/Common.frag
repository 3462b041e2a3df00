// Paints pictures, letters and rounded boxes. A shader of its own adds the function `Shade`, which gets the
// colour that stands here and gives the one to show, and may use what is declared above `main`.

uniform highp sampler2DArray _Atlas;
uniform highp sampler2DArray _Distances;
uniform sampler2D _MainTex;
uniform float _Time;                    // Seconds of game time.
uniform float _UnscaledTime;
uniform vec2 _ScreenSize;               // In pixels.
uniform float _Cutoff;

in vec4 vUv;
in vec4 vColor;
in vec4 vClip;
flat in uvec3 vInfo;
flat in uvec4 vRecord0;
flat in uvec4 vRecord1;
flat in uvec4 vRecord2;
flat in uvec4 vRecord3;
flat in uvec4 vClip0;
flat in uvec4 vClip1;

out vec4 outColor;

const uint PaintColor = 0u;
const uint PaintAtlas = 1u;
const uint PaintOwn = 2u;
const uint PaintBox = 3u;
const uint PaintGlyph = 4u;
const uint PaintFill = 5u;
const uint PaintEven = 6u;
const uint Additive = 128u;

// A colour with premultiplied alpha from one stored with straight alpha.
vec4 Unpack(uint color)
{
    vec4 c = vec4(uvec4(color, color >> 8, color >> 16, color >> 24) & 255u) / 255.0;
    return vec4(c.rgb * c.a, c.a);
}

vec4 Over(vec4 front, vec4 back)
{
    return front + back * (1.0 - front.a);
}

// Below zero inside. The radii: lower left, upper left, upper right, lower right.
float RoundedBox(vec2 p, vec2 size, vec4 radii)
{
    vec2 side = p.x < 0.0 ? radii.xy : radii.wz;
    float radius = p.y < 0.0 ? side.x : side.y;
    vec2 q = abs(p) - size + radius;
    return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - radius;
}

// How much of a pixel lies inside, for a distance in pixels.
float Coverage(float distance)
{
    return clamp(0.5 - distance, 0.0, 1.0);
}

// How many units of a space a pixel spans.
float UnitsPerPixel(vec2 p)
{
    return max(0.5 * (length(dFdx(p)) + length(dFdy(p))), 1e-6);
}

#if defined(PAINTS_BOX) || defined(PAINTS_FILL)
// A box's filling, `along` its gradient.
vec4 Filling(float along)
{
    vec3 stops = vec3(uvec3(vRecord3.z, vRecord3.z >> 8, vRecord3.z >> 16) & 255u) / 255.0;
    float first = clamp((along - stops.x) / max(stops.y - stops.x, 1e-4), 0.0, 1.0);
    float second = clamp((along - stops.y) / max(stops.z - stops.y, 1e-4), 0.0, 1.0);
    return mix(mix(Unpack(vRecord2.x), Unpack(vRecord2.y), first), Unpack(vRecord2.z), second);
}

float AlongGradient(vec2 p)
{
    return dot(p, unpackHalf2x16(vRecord1.w)) + 0.5;
}
#endif

#ifdef PAINTS_BOX
float Shadow(vec2 p, vec2 size, vec4 radii, float sigma, float unitsPerPixel)
{
    float distance = RoundedBox(p, size, radii);
    if (sigma <= 0.0)
        return Coverage(distance / unitsPerPixel);
    // The blurred edge of a half-plane, in both directions; rounder than the box where the blur is wide.
    vec2 edge = 1.0 / (1.0 + exp((abs(p) - size) * (1.702 / sigma)));
    vec2 far = 1.0 / (1.0 + exp((-abs(p) - size) * (1.702 / sigma)));
    float square = (edge.x - 1.0 + far.x) * (edge.y - 1.0 + far.y);
    float round = 1.0 / (1.0 + exp(distance * (1.702 / sigma)));
    return min(square, round);
}

vec4 PaintedBox(vec2 p, vec4 tint)
{
    float unitsPerPixel = UnitsPerPixel(p);
    vec2 size = uintBitsToFloat(vRecord0.xy);
    float frameWidth = uintBitsToFloat(vRecord0.z);
    vec4 radii = vec4(unpackHalf2x16(vRecord1.x), unpackHalf2x16(vRecord1.y));
    float distance = RoundedBox(p, size, radii);
    float inside = Coverage(distance / unitsPerPixel);

    float along = AlongGradient(p);
    vec4 color = Filling(along);
    float highlight = float(vRecord3.z >> 24) / 255.0;

    float inner = distance + frameWidth;
    float isFilled = Coverage(inner / unitsPerPixel);
    if (highlight > 0.0) {
        float width = unpackHalf2x16(vRecord3.w).x;
        float below = RoundedBox(p + vec2(0.0, width), size, radii) + frameWidth;
        float light = isFilled * (1.0 - Coverage(below / unitsPerPixel)) * highlight;
        color = Over(vec4(light), color);
    }
    if (frameWidth > 0.0)
        color = Over(mix(Unpack(vRecord2.w), Unpack(vRecord3.x), clamp(along, 0.0, 1.0)) * (1.0 - isFilled), color);
    color *= inside;

    vec4 shadow = Unpack(vRecord3.y);
    if (shadow.a > 0.0 && inside < 1.0) {
        float sigma = uintBitsToFloat(vRecord0.w);
        vec2 offset = unpackHalf2x16(vRecord1.z);
        color += shadow * Shadow(p - offset, size, radii, sigma, unitsPerPixel) * (1.0 - inside);
    }
    return color * vec4(tint.rgb / max(tint.a, 1e-4), 1.0) * tint.a;
}
#endif

#ifdef PAINTS_GLYPH
// From a letter's edge outwards, as a part of the stored range.
float EdgeDistance(vec2 uv)
{
    return 0.5 - texture(_Distances, vec3(uv, float(vInfo.y))).r;
}

vec4 PaintedGlyph(vec2 uv, vec4 face)
{
    vec3 style = uintBitsToFloat(vRecord0.xyz);     // Range, dilation, softness.
    float texelsPerPixel = UnitsPerPixel(uv * vec2(textureSize(_Distances, 0).xy));
    // Strokes of small letters are thinner than a pixel: one look at its middle would miss them.
    vec2 right = dFdx(uv) * 0.25;
    vec2 up = dFdy(uv) * 0.25;
    vec4 distances = vec4(EdgeDistance(uv - right - up), EdgeDistance(uv - right + up),
                          EdgeDistance(uv + right + up), EdgeDistance(uv + right - up));
    distances = distances * style.x - style.y;
    if (style.z > texelsPerPixel)
        return face * smoothstep(0.5, -0.5, dot(distances, vec4(0.25)) / style.z);
    float covered = dot(clamp(0.5 - 2.0 * distances / texelsPerPixel, 0.0, 1.0), vec4(0.25));
    // Light letters would look thin: their half-covered pixels are darker than half the light.
    float lightness = dot(face.rgb, vec3(0.3, 0.6, 0.1)) / max(face.a, 1e-4);
    return face * pow(covered, 1.0 - 0.25 * lightness);
}
#endif

vec4 Texel(vec2 uv)
{
#ifdef PAINTS_ATLAS
    if ((vInfo.x & 127u) == PaintAtlas)
        return texture(_Atlas, vec3(uv, float(vInfo.y)));
#endif
#ifdef PAINTS_OWN
    if ((vInfo.x & 127u) == PaintOwn)
        return texture(_MainTex, uv);
#endif
#ifdef PAINTS_EVEN
    if ((vInfo.x & 127u) == PaintEven)
        return textureLod(_MainTex, uv, float(vInfo.y) / 16.0);
#endif
    return vec4(1.0);
}

vec4 Painted()
{
#ifdef PAINTS_BOX
    if ((vInfo.x & 127u) == PaintBox)
        return PaintedBox(vUv.xy, vColor);
#endif
#ifdef PAINTS_FILL
    if ((vInfo.x & 127u) == PaintFill)
        return Filling(AlongGradient(vUv.xy)) * vColor;
#endif
#ifdef PAINTS_GLYPH
    if ((vInfo.x & 127u) == PaintGlyph)
        return PaintedGlyph(vUv.xy, vColor);
#endif
    return Texel(vUv.xy) * vColor;
}

#ifdef CLIPS
float Clipped(vec2 p, uvec4 shape)
{
    float unitsPerPixel = UnitsPerPixel(p);
    vec2 size = uintBitsToFloat(shape.xy);
    vec2 softness = unpackHalf2x16(shape.z);
    float radius = unpackHalf2x16(shape.w).x;
    vec2 fade = clamp((size - abs(p)) / max(softness, vec2(1e-3)), 0.0, 1.0);
    float hard = Coverage(RoundedBox(p, size, vec4(radius)) / unitsPerPixel);
    return hard * (softness.x > 0.0 ? fade.x : 1.0) * (softness.y > 0.0 ? fade.y : 1.0);
}
#endif

// For shaders of their own. Colours have straight alpha there.

vec4 Straight(vec4 color)
{
    return vec4(color.rgb / max(color.a, 1e-4), color.a);
}

// The place in the whole graphic, (0, 0) its lower left corner.
vec2 Place()
{
    return vUv.zw;
}

// The place in the picture, and the picture's colour at any other.
vec2 Uv()
{
    vec4 area = uintBitsToFloat(vRecord0);
    return (vUv.xy - area.xy) / max(area.zw, vec2(1e-6));
}

vec4 MainTex(vec2 uv)
{
    vec4 area = uintBitsToFloat(vRecord0);
    return Straight(Texel(area.xy + clamp(uv, 0.0, 1.0) * area.zw));
}

vec2 ScreenUv()
{
    return gl_FragCoord.xy / _ScreenSize;
}

#ifdef SHADES
vec4 Shade(vec4 color);
#endif

// Less than half a step of a channel, spread evenly: it leaves plain colours as they are and hides the steps of dark
// gradients.
float Grain()
{
    return (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) * (0.98 / 255.0);
}

void main()
{
    vec4 color = Painted();
#ifdef SHADES
    color = Shade(Straight(color));
    color.rgb *= color.a;
#endif
#ifdef CUTS
    if (color.a <= _Cutoff)
        discard;
#endif
    color *= float(vInfo.z) / 65535.0;
#ifdef CLIPS
    color *= Clipped(vClip.xy, vClip0) * Clipped(vClip.zw, vClip1);
#endif
    color += Grain() * min(color.a * 32.0, 1.0);
    if ((vInfo.x & Additive) != 0u)
        color.a = 0.0;
    outColor = color;
}
