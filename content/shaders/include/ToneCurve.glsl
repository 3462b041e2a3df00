// Curve {s} of layer {n}.
uniform float _CurveParam_{n}_{s}_1 = 1; // Powers of the lower side, then of the higher one.
uniform float _CurveParam_{n}_{s}_2 = 1;
uniform float _CurveParam_{n}_{s}_3 = 1;
uniform float _CurveParam_{n}_{s}_4 = 1;
uniform float _CurveParam_{n}_{s}_5 = 0; // The values at both ends.
uniform float _CurveParam_{n}_{s}_6 = 1;
uniform float _CurveParam_{n}_{s}_7 = 0.5; // Where the sides meet.
uniform float _CurveParam_{n}_{s}_8 = 0.5;
uniform float _CurveShape_Lower_{n}_{s} = 0; // 1: that side bends in.
uniform float _CurveShape_Higher_{n}_{s} = 0;

float Tone{n}{s}(float value)
{
    return Toned(value,
                 vec4(_CurveParam_{n}_{s}_1, _CurveParam_{n}_{s}_2, _CurveParam_{n}_{s}_3, _CurveParam_{n}_{s}_4),
                 vec4(_CurveParam_{n}_{s}_5, _CurveParam_{n}_{s}_6, _CurveParam_{n}_{s}_7, _CurveParam_{n}_{s}_8),
                 vec2(_CurveShape_Lower_{n}_{s}, _CurveShape_Higher_{n}_{s}));
}
