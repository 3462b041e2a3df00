// Blurs a picture: shrinks it in the first step, so that no sharp line is left between two samples, then blurs it
// along the rows, and in the last step along the columns, where it is also tinted.

uniform float _Sigma = 2.37;            // Width of the bell curve, in samples.
uniform float _BlurAmount = 2.95;       // Distance between samples, in half units of the layout.
uniform float _KernelStep = 9;          // How many samples.
uniform float _BlurDensityRatio = 1;    // Fades the blur in.
uniform vec4 _Color = vec4(0);          // The alpha tells how much of it covers the picture.

#if PASS == 0

vec4 Shade(vec4 color)
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec4 sum = vec4(0.0);
    for (float y = -1.0; y <= 1.0; y += 2.0) {
        for (float x = -1.0; x <= 1.0; x += 2.0)
            sum += texture(_MainTex, vUv.xy + vec2(x, y) * pixel);
    }
    return Straight(sum / 4.0);
}

#else

vec4 Shade(vec4 color)
{
    vec2 units = vec2(_ScreenSize.x / _ScreenSize.y, 1.0) * 900.0;
    vec2 stride = (PASS == 1 ? vec2(1.0, 0.0) : vec2(0.0, 1.0)) * 2.0 * _BlurAmount * _BlurDensityRatio / units;
    vec4 sum = vec4(0.0);
    float weights = 0.0;
    float reach = floor(_KernelStep) * 0.5;
    for (float i = -reach; i <= reach; i += 1.0) {
        float weight = exp(-0.5 * i * i / (_Sigma * _Sigma));
        sum += texture(_MainTex, vUv.xy + i * stride) * weight;
        weights += weight;
    }
    color = Straight(sum / weights);
    if (PASS == 2) {
        color.rgb = mix(color.rgb, _Color.rgb, _Color.a);
        // The blurred picture is coarser than the sharp one: it comes in softly, while both are still alike.
        color.a *= smoothstep(0.0, 0.2, _BlurDensityRatio);
    }
    return color;
}

#endif
