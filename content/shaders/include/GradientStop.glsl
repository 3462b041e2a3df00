uniform vec4 _GradientColor_{n}_{j} = vec4(0);
uniform float _GradientPos_{n}_{j} = 0;

#if {j} > 1
// The colour so far, or this stop's, or what lies between them.
vec4 Next{n}{j}(vec4 color, float at)
{
    float above = PREVIOUS_{n};
    return mix(color, _GradientColor_{n}_{j}, clamp((above - at) / max(above - _GradientPos_{n}_{j}, 1e-4), 0.0, 1.0));
}
#undef PREVIOUS_{n}
#endif
#define PREVIOUS_{n} _GradientPos_{n}_{j}
