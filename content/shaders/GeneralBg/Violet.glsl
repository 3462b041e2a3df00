// A lighter one, for what is cheerful.

#pragma keeps_alpha
#include "include/Ground.glsl"

vec4 Shade(vec4 color)
{
    return vec4(color.rgb * Ground(vec3(0.110, 0.094, 0.278), vec3(0.231, 0.157, 0.424), vec3(0.770, 0.412, 1.000)), color.a);
}
