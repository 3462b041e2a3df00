// Changes nothing: all that is drawn keeps within the masks above it.

vec4 Shade(vec4 color)
{
    return color;
}
