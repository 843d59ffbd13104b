// Particles: billboards that drift, grow and fade.
#if VERTEX

layout(location = 0) in vec3 start;
layout(location = 1) in vec3 drift;
layout(location = 2) in vec2 span;  // birth, life
uniform VertexConstants {
    mat4 view;
    vec4 right, up;  // camera directions in pitch coordinates
    float now, fade, size, growth;
};
out vec2 at;
out float strength;

void main() {
    float age = (now - span.x) / span.y;
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec3 aside = right.xyz * (corner.x - 0.5) + up.xyz * (corner.y - 0.5);
    gl_Position = onTarget(view * vec4(start + drift * age + aside * (size + growth * age), 1.0));
    at = vec2(corner.x, 1.0 - corner.y);
    strength = (1.0 - age) / fade;
}

#else

uniform sampler2D texture0;
in vec2 at;
in float strength;
out vec4 colour;

void main() {
    vec4 own = texture(texture0, at);
    colour = own * min(strength, 1.0 / max(own.a, 0.001));
}

#endif
