// The ground: a repeated texture of grass blades, multiplied by one for the light.
#if VERTEX

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 spot;
// The point that the camera looks at, and how quickly it gets darker from there.
uniform VertexConstants { mat4 view; vec4 look; };
out vec2 tile, at, away;

void main() {
    gl_Position = onTarget(view * vec4(place, 1.0));
    tile = place.xz / vec2(4.75, 9.0);
    at = spot;
    away = (place.xz - look.xy) * look.z;
}

#else

uniform sampler2D texture0, texture1;
uniform FragmentConstants { vec4 light; };
in vec2 tile, at, away;
out vec4 colour;

void main() {
    colour = vec4(texture(texture0, tile).rgb * texture(texture1, at).rgb * (light.x - dot(away, away)), 1.0);
}

#endif
