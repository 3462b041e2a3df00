// The night before the show.

#pragma keeps_alpha
#include "include/Ground.glsl"

vec4 Shade(vec4 color)
{
    return vec4(color.rgb * Ground(vec3(0.062, 0.062, 0.145), vec3(0.125, 0.118, 0.290), vec3(0.435, 0.349, 0.941)), color.a);
}
