// Turns light into a picture, once for all that it shows: the light that a lens spreads, the curve of the exposure, and
// noise that hides the steps between dark tones.
#include "PictureVertices"

uniform sampler2D _MainTex;
uniform sampler2D _NearGlow;
uniform sampler2D _Glow;
uniform sampler2D _FarGlow;

#ifdef FRAGMENT
void main() {
    vec3 x = texture(_MainTex, uv).rgb + 0.02 * texture(_NearGlow, uv).rgb + 0.012 * texture(_Glow, uv).rgb +
             0.01 * texture(_FarGlow, uv).rgb;
    vec3 c = clamp(x * (2.51 * x + 0.03) / (x * (2.43 * x + 0.59) + 0.14), 0.0, 1.0);
    vec3 shown = mix(c * 12.92, 1.055 * pow(c, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, c));
    Result = vec4(shown + Noise() / 255.0, 1.0);
}
#endif
