// Warm light from below, as on a stage.

#pragma keeps_alpha
#include "include/Ground.glsl"

vec4 Shade(vec4 color)
{
    return vec4(color.rgb * Ground(vec3(0.078, 0.062, 0.169), vec3(0.243, 0.106, 0.263), vec3(1.000, 0.412, 0.569)), color.a);
}
