// Soft light and shadow: quads that are strongest at their centre and fade out towards the edges.
#if VERTEX

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 spot;   // from -1 to 1 on both axes
layout(location = 2) in vec4 paint;  // premultiplied; light has alpha 0
uniform VertexConstants { mat4 view; };
out vec2 at;
out vec4 strongest;

void main() {
    gl_Position = onTarget(view * vec4(place, 1.0));
    at = spot;
    strongest = paint;
}

#else

in vec2 at;
in vec4 strongest;
out vec4 colour;

void main() {
    float near = max(0.0, 1.0 - dot(at, at));
    colour = strongest * (near * near);
}

#endif
