// Only the shape of a picture, in one colour: what the player doesn't have yet.

uniform vec4 _Color = vec4(0.46, 0.44, 0.74, 1.0);

vec4 Shade(vec4 color)
{
    return vec4(_Color.rgb, 1.0) * color.a;
}
