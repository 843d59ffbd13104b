// Static meshes: textured, coloured and unlit.
#if VERTEX

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 colour;
uniform VertexConstants { mat4 view; vec4 tint; vec4 shift; };  // offset of the texture coordinates
out vec2 at;
out vec4 paint;

void main() {
    gl_Position = onTarget(view * vec4(place, 1.0));
    at = spot + shift.xy;
    paint = colour * tint;
}

#else

uniform sampler2D texture0;
in vec2 at;
in vec4 paint;
out vec4 colour;

void main() { colour = texture(texture0, at) * paint; }

#endif
