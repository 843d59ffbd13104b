// The ball: white, with twelve dark patches around the corners of an icosahedron, and a dark outline.
#if VERTEX

layout(location = 0) in vec3 place;
uniform VertexConstants { mat4 view; mat4 spin; };
out vec3 own, upright;

void main() {
    own = place;
    upright = mat3(spin) * place;
    gl_Position = onTarget(view * vec4(upright, 1.0));
}

#else

uniform FragmentConstants { vec4 away; };  // from the camera
in vec3 own, upright;
out vec4 colour;

void main() {
    vec3 n = abs(normalize(own)), turned = normalize(upright);
    float near = max(max(0.851 * n.x + 0.526 * n.y, 0.851 * n.y + 0.526 * n.z), 0.851 * n.z + 0.526 * n.x);
    float light = 0.80 + 0.30 * clamp(dot(turned, vec3(0.58, -0.58, 0.1)), 0.0, 1.0);
    vec3 ball = mix(vec3(1.0), vec3(0.06, 0.08, 0.11), smoothstep(0.935, 0.965, near)) * light;
    colour = vec4(mix(vec3(0.01, 0.04, 0.06), ball, smoothstep(0.50, 0.62, -dot(turned, away.xyz))), 1.0);
}

#endif
