// The shadows that up to three other globes cast on this one.
#ifdef SHADOW_1
uniform sampler2D _Shadow1Texture;  // from the middle of a shadow to its edge
uniform vec4 _ShadowSRPos;          // where the body stands
uniform vec4 _Shadow1SP;
uniform vec4 _Shadow1SPNormal;
uniform float _Shadow1SPDistance;
uniform float _Shadow1ShadowSize;
uniform float _Shadow1PenumbraSize;
uniform float _Shadow1UmbraK;
uniform float _Shadow1PenumbraK;
uniform vec4 _Shadow2SP;
uniform vec4 _Shadow2SPNormal;
uniform float _Shadow2SPDistance;
uniform float _Shadow2ShadowSize;
uniform float _Shadow2PenumbraSize;
uniform float _Shadow2UmbraK;
uniform float _Shadow2PenumbraK;
uniform vec4 _Shadow3SP;
uniform vec4 _Shadow3SPNormal;
uniform float _Shadow3SPDistance;
uniform float _Shadow3ShadowSize;
uniform float _Shadow3PenumbraSize;
uniform float _Shadow3UmbraK;
uniform float _Shadow3PenumbraK;
#endif

#ifdef FRAGMENT
#ifdef SHADOW_1
// The cone widens from its apex; what counts is how far the place is from its axis.
vec3 InShadow(vec3 fromBody, vec4 apex, vec4 normal, float distance, float size, float penumbra, vec2 k) {
    if (size <= 0.0) return vec3(1.0);
    vec3 way = _ShadowSRPos.xyz - apex.xyz + fromBody;
    float along = dot(way, -normal.xyz);
    float away = length(way + normal.xyz * along) * distance / max(along, 1e-6);
    float umbra = size - penumbra;
    float at = away < umbra ? away * k.x : 0.5 + (away - umbra) * k.y;
    return at >= 1.0 ? vec3(1.0) : texture(_Shadow1Texture, vec2(0.5, at)).rgb;
}
#endif

vec3 Shadows(vec3 place) {
    vec3 light = vec3(1.0);
#ifdef SHADOW_1
    vec3 from = mat3(_ObjectToWorld) * place;
    light *= InShadow(from, _Shadow1SP, _Shadow1SPNormal, _Shadow1SPDistance, _Shadow1ShadowSize, _Shadow1PenumbraSize,
                      vec2(_Shadow1UmbraK, _Shadow1PenumbraK));
    light *= InShadow(from, _Shadow2SP, _Shadow2SPNormal, _Shadow2SPDistance, _Shadow2ShadowSize, _Shadow2PenumbraSize,
                      vec2(_Shadow2UmbraK, _Shadow2PenumbraK));
    light *= InShadow(from, _Shadow3SP, _Shadow3SPNormal, _Shadow3SPDistance, _Shadow3ShadowSize, _Shadow3PenumbraSize,
                      vec2(_Shadow3UmbraK, _Shadow3PenumbraK));
#endif
    return light;
}
#endif
