// The ground: grass that comes again and again, and over it one picture of how it is mown, lit and worn.
#if VERTEX

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 spot;
uniform VertexConstants { mat4 view; };
out vec2 tile, at;

void main() {
    gl_Position = onTarget(view * vec4(place, 1.0));
    tile = place.xz / 7.6;
    at = spot;
}

#else

uniform sampler2D texture0, texture1;
in vec2 tile, at;
out vec4 colour;

void main() {
    vec4 over = texture(texture1, at);
    colour = vec4(texture(texture0, tile).rgb * (1.0 - over.a) + over.rgb, 1.0);
}

#endif
