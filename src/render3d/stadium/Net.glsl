// Nets, which bulge where the ball hits them.
#if VERTEX

layout(location = 0) in vec3 place;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec3 outwards;
layout(location = 3) in float loose;
uniform VertexConstants { mat4 view; vec4 hit; };  // position and depth
out vec2 at;

void main() {
    vec3 away = place - hit.xyz;
    float give = loose * hit.w * exp(-0.5 * dot(away, away));
    // The threads contract around the ball.
    gl_Position = onTarget(view * vec4(place + outwards * give - 0.45 * give * away, 1.0));
    at = spot;
}

#else

uniform sampler2D texture0;
in vec2 at;
out vec4 colour;

void main() { colour = texture(texture0, at); }

#endif
