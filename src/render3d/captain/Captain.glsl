// The captain, his ball and the shadows of both, in one call. Vectors are right, up and towards the viewer.
#if VERTEX

layout(location = 0) in vec3 place;  // the attributes of SkinVertex
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 spot;
layout(location = 3) in vec4 hold;  // two bones, the weight of the second one, openness to the light
uniform VertexConstants { mat4 view; mat3x4 bones[BONES]; };
out vec4 upright;  // normal and openness
out vec2 at;

void main() {
    mat3x4 bone = bones[int(hold.x)] * (1.0 - hold.z) + bones[int(hold.y)] * hold.z;
    gl_Position = onTarget(view * vec4(vec4(place, 1.0) * bone, 1.0));
    upright = vec4(vec4(normal, 0.0) * bone, hold.w);
    at = spot;
}

#else

uniform sampler2D texture0;
in vec4 upright;
in vec2 at;
out vec4 colour;

// A key light from the left; two lamps behind him highlight his edges.
const vec3 key = vec3(-0.506, 0.506, 0.736);  // unit vectors
const vec3 rightLamp = vec3(0.795, 0.497, -0.348), leftLamp = vec3(-0.795, 0.497, -0.348);

void main() {
    vec4 painted = texture(texture0, at);
    vec3 c = painted.rgb, n = normalize(upright.xyz);
    float open = upright.w;
    // Multiplying the colour by itself keeps shaded skin warm and cloth saturated.
    vec3 sky = mix(vec3(0.30, 0.42, 0.40), vec3(0.50, 0.58, 0.70), 0.5 + 0.5 * n.y);
    vec3 dark = c * mix(vec3(1.0), c, 0.55) * 1.25 * open * sky;
    float lit = smoothstep(-0.25, 0.85, dot(n, key)) * (0.35 + 0.65 * open);
    float edge = 1.0 - abs(n.z);
    vec3 edges = vec3(0.75, 0.9, 1.0) * smoothstep(0.30, 0.95, edge) * max(0.0, dot(n, rightLamp)) +
                 vec3(0.45, 0.65, 0.7) * smoothstep(0.35, 0.95, edge) * max(0.0, dot(n, leftLamp));
    colour = vec4(mix(dark, c * vec3(1.06, 1.03, 0.98), lit) + 0.75 * open * edges * painted.a, painted.a);
}

#endif
