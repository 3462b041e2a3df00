// A picture of the shop's banner: as it is, faint, gone, or only its shape in one colour.
#pragma keyword _TransitionOpen_WHITEOUT
#pragma keyword _TransitionOpen_CLEAR
#pragma keyword _TransitionOpen_RESET
#pragma keyword _TransitionOpen_START

uniform vec4 _BaseColor = vec4(1.0);

vec4 Shade(vec4 color)
{
#if defined(_TransitionOpen_CLEAR)
    return vec4(color.rgb, color.a * 0.35);
#elif defined(_TransitionOpen_RESET)
    return vec4(0.0);
#elif defined(_TransitionOpen_START)
    return vec4(_BaseColor.rgb, color.a);
#else
    return color;
#endif
}
