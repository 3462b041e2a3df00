// Blurs a picture: shrinks it in the first step, so that no sharp line is left between two samples, then blurs it
// along the rows, and in the last step along the columns, where it is also tinted.

uniform float _Sigma = 2.37;            // Width of the bell curve, in steps.
uniform float _BlurAmount = 2.95;       // Half a step, in units of the layout.
uniform float _KernelStep = 9;          // How many samples.
uniform float _BlurDensityRatio = 1;    // Fades the blur in.
uniform vec4 _Color = vec4(0);          // The alpha tells how much of it covers the picture.

#if PASS == 0

vec4 Shade(vec4 color)
{
    // As many samples as it takes to see all that becomes one pixel.
    vec2 area = fwidth(vUv.xy);
    vec2 count = ceil(area * vec2(textureSize(_MainTex, 0)) * 0.5 - 0.01);
    vec4 sum = vec4(0.0);
    for (float y = 0.5; y < count.y; y += 1.0) {
        for (float x = 0.5; x < count.x; x += 1.0)
            sum += texture(_MainTex, vUv.xy + (vec2(x, y) / count - 0.5) * area);
    }
    return Straight(sum / (count.x * count.y));
}

#else

vec4 Shade(vec4 color)
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec2 next = PASS == 1 ? vec2(pixel.x, 0.0) : vec2(0.0, pixel.y);
    float width = max(_Sigma * 2.0 * _BlurAmount * _BlurDensityRatio / (900.0 * pixel.y), 0.3);
    vec4 sum = texture(_MainTex, vUv.xy);
    float weights = 1.0;
    for (float i = 1.0; i < _KernelStep; i += 2.0) {
        // A sample between two pixels takes both, by their weights.
        vec2 both = exp(-0.5 * vec2(i * i, (i + 1.0) * (i + 1.0)) / (width * width));
        float weight = both.x + both.y;
        vec2 away = next * (i + both.y / max(weight, 1e-9));
        sum += (texture(_MainTex, vUv.xy + away) + texture(_MainTex, vUv.xy - away)) * weight;
        weights += 2.0 * weight;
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
