// Changes nothing: for materials that only bring a picture of their own.

#pragma keeps_alpha

vec4 Shade(vec4 color)
{
    return color;
}
