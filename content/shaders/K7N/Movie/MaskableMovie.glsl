// Changes nothing: all that is drawn keeps within the masks above it.

#pragma keeps_alpha

vec4 Shade(vec4 color)
{
    return color;
}
