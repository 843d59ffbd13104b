// A texture as it is, somewhere on the target.
#if VERTEX

layout(location = 0) in vec2 place;
layout(location = 1) in vec2 spot;
uniform VertexConstants { vec4 scaled; };
out vec2 at;

void main() {
    gl_Position = onTarget(vec4(place * scaled.xy + scaled.zw, 0.0, 1.0));
    at = spot;
}

#else

uniform sampler2D texture0;
in vec2 at;
out vec4 colour;

void main() { colour = texture(texture0, at); }

#endif
