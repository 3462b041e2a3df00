// Only the shape of a picture, in one colour: what the player doesn't have yet.

uniform vec4 _Color = vec4(0.23, 0.2, 0.5, 1.0);

vec4 Shade(vec4 color)
{
    return vec4(_Color.rgb, 1.0) * color.a;
}
