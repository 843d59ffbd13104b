// Soft dark discs under feet and ball, each a quad of its own.
#if VERTEX

layout(location = 0) in vec4 disc;  // x and z of its middle, radius, darkness
uniform VertexConstants { mat4 view; };
out vec2 at;
out float dark;

void main() {
    at = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec2 place = disc.xy + at * disc.z;
    gl_Position = onTarget(view * vec4(place.x, 0.0, place.y, 1.0));
    dark = disc.w;
}

#else

in vec2 at;
in float dark;
out vec4 colour;

void main() {
    float soft = max(0.0, 1.0 - dot(at, at));
    colour = vec4(0.0, 0.03, 0.04, 1.0) * (dark * soft);
}

#endif
