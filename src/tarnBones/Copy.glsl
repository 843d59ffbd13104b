// Copies a texture unchanged to a part of the target.
#if VERTEX

layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
uniform VertexConstants { vec4 scaled; };
out vec2 at;

void main() {
    gl_Position = onTarget(vec4(position * scaled.xy + scaled.zw, 0.0, 1.0));
    at = uv;
}

#else

uniform sampler2D texture0;
in vec2 at;
out vec4 colour;

void main() { colour = texture(texture0, at); }

#endif
