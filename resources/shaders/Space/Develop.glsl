// Turns light into a picture, once for all that it shows: the light that a lens spreads, the curve of the exposure, and
// noise that hides the steps between dark tones.
//   pass 0     the picture, of the same size
//   pass 1     all that the lens spreads, for pass 0
#include "PictureVertices"

uniform sampler2D _MainTex;
uniform sampler2D _NearGlow;
uniform sampler2D _Glow;
uniform sampler2D _FarGlow;
uniform sampler2D _AllGlow;

#ifdef FRAGMENT
void main() {
#if PASS == 1
    Result = 0.02 * texture(_NearGlow, uv) + 0.012 * texture(_Glow, uv) + 0.01 * texture(_FarGlow, uv);
#else
    vec3 x = texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0).rgb + texture(_AllGlow, uv).rgb;
    // The curve of film as Narkowicz (2015) fitted it, then that of sRGB.
    vec3 c = clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0);
    vec3 shown = mix(c * 12.92, 1.055 * pow(c, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c));
    Result = vec4(shown + Noise() / 255.0, 1.0);
#endif
}
#endif
