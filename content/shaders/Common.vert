// Places the corners in the picture and hands on what the paint needs.

layout(location = 0) in vec2 inPosition;
layout(location = 1) in vec2 inUv;
layout(location = 2) in vec2 inPlace;   // -1 to 1 stands for -4 to 4 times the graphic.
layout(location = 3) in vec4 inColor;
layout(location = 4) in uvec4 inData;   // Paint and layer, record, clip, opacity.

uniform vec4 _View;                     // From the world to the picture: scale and offset.
uniform highp usampler2D _Records;

out vec4 vUv;                           // In the texture, and in the whole graphic.
out vec4 vColor;
out vec4 vClip;                         // In the spaces of the two clips.
flat out uvec3 vInfo;                   // Paint, layer, opacity.
flat out uvec4 vRecord0;
flat out uvec4 vRecord1;
flat out uvec4 vRecord2;
flat out uvec4 vRecord3;
flat out uvec4 vClip0;                  // Half size, softness, radius.
flat out uvec4 vClip1;

uvec4 Record(uint index, int part)
{
    return texelFetch(_Records, ivec2(int(index & 255u) * 4 + part, int(index >> 8)), 0);
}

#ifdef CLIPS
uint ReadClip(uint index, out vec2 place, out uvec4 shape)
{
    vec4 axes = uintBitsToFloat(Record(index, 0));
    uvec4 more = Record(index, 1);
    vec2 offset = uintBitsToFloat(more.xy);
    place = inPosition.x * axes.xy + inPosition.y * axes.zw + offset;
    uvec4 last = Record(index, 2);
    shape = uvec4(more.zw, last.xy);
    return last.z;
}
#endif

void main()
{
    gl_Position = vec4(inPosition * _View.xy + _View.zw, 0.0, 1.0);
    vUv = vec4(inUv, inPlace * 4.0);
    vColor = vec4(inColor.rgb * inColor.a, inColor.a);
    vInfo = uvec3(inData.x & 255u, inData.x >> 8, inData.w);
    if (inData.y != 0u) {
        vRecord0 = Record(inData.y, 0);
        vRecord1 = Record(inData.y, 1);
        vRecord2 = Record(inData.y, 2);
        vRecord3 = Record(inData.y, 3);
    } else {
        vRecord0 = vRecord1 = vRecord2 = vRecord3 = uvec4(0u);
    }
    vClip = vec4(0.0);
    vClip0 = vClip1 = uvec4(floatBitsToUint(1e9), floatBitsToUint(1e9), 0u, 0u);
#ifdef CLIPS
    if (inData.z != 0u) {
        uint next = ReadClip(inData.z, vClip.xy, vClip0);
        if (next != 0u)
            ReadClip(next, vClip.zw, vClip1);
    }
#endif
}
