// The pictures of a tile. Their outermost pixels lie on the edges of the tile's square, so that neighbours meet.
#ifdef FRAGMENT
// `place` is where the picture's square lies on the face, "_MainTexPlace" for "_MainTex".
vec4 OnTile(sampler2D picture, vec4 place, vec2 face) {
    vec2 size = vec2(textureSize(picture, 0));
    return texture(picture, ((face * place.xy + place.zw) * (size - 1.0) + 0.5) / size);
}

// How much the ground rises along each axis of the body, from a picture of "_BumpTex". It turns the normal:
// normalize(normal - Rise(...)).
vec3 Rise(vec4 bump) {
    vec3 steepness = (bump.rgb * 255.0 - 128.0) / 127.0;
    return steepness * (0.15 + 0.45 * abs(steepness));
}
#endif
