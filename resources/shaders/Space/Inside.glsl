// What shows through the opening of a globe that is cut open. Normal leads from the face of the half into the opening.
#pragma blend premultiplied
#pragma depth_write off
#pragma batches off
#pragma default _Color 1 1 1 1
#pragma default _Opening 1 0 0 0

uniform mat4 mvp1;
uniform vec4 _LocalEye;
uniform vec4 _LightDir;
uniform vec4 _Color;
uniform vec4 _Opening;       // cosine and sine of the angle from this face's normal to that of the other one
uniform sampler2D _MainTex;  // from the middle to the ground, and from the south pole to the north pole

VARYING vec3 place;
VARYING vec3 normal;
VARYING float core;  // the radius of the ball in the middle

#ifdef VERTEX
void main() {
    place = Position;
    normal = Normal;
    core = Uv.x;
    gl_Position = mvp1 * vec4(place, 1.0);
    gl_Position.z = 0.0;
}
#else
// 1 for what is beyond an edge, 0 before it, with a soft step of a pixel.
float Beyond(float distance) {
    return clamp(distance / max(fwidth(distance), 1e-6) + 1.0, 0.0, 1.0);
}

float InOpening(vec3 at) {
    vec3 other = vec3(normal.x * _Opening.x - normal.z * _Opening.y, 0.0,
                      normal.x * _Opening.y + normal.z * _Opening.x);
    return Beyond(dot(at, normal)) * Beyond(dot(at, other));
}

// Whether the ray to this place comes in through the opening, and not through the ground.
float IsOpen(vec3 ray) {
    vec3 nearest = place - ray * dot(place, ray);
    return InOpening(nearest - ray * sqrt(max(1.0 - dot(nearest, nearest), 0.0)));
}

// Hot places glow, all others need light.
vec3 Lit(vec3 color, vec3 upward) {
    color = pow(color, vec3(2.2));
    float glow = smoothstep(0.25, 1.0, color.r);
    return color * (0.25 + 0.6 * max(dot(upward, _LightDir.xyz), 0.0) + glow);
}
#endif
