// All players in one call, as instances of a mesh with rigid parts.
#if VERTEX

layout(location = 0) in vec3 place;   // the attributes of FigureVertex, in the figure's own space
layout(location = 1) in vec3 normal;  // its length is the openness to the light
layout(location = 2) in vec2 spot;
layout(location = 3) in float bone;
layout(location = 4) in float man;
uniform VertexConstants { mat4 view; mat3x4 bones[MEN * BONES]; };
out vec4 upright;
out vec3 at;

void main() {
    mat3x4 part = bones[int(man) * BONES + int(bone)];
    vec3 there = vec4(place, 1.0) * part;
    gl_Position = onTarget(view * vec4(there, 1.0));
    // Normals are tilted upwards, so that the lit side faces the camera.
    vec3 own = vec4(normal, 0.0) * part;
    float open = length(own);
    vec3 leaning = open * normalize(own + vec3(0.0, -0.75 * open, 0.0));
    // Darker with the distance from the centre of the pitch.
    upright = vec4(leaning, 1.0 - 0.00007 * dot(there.xz, there.xz));
    at = vec3(spot, man);
}

#else

uniform sampler2DArray texture0;
uniform FragmentConstants { vec4 away; };  // from the camera, and the brightness of edges
in vec4 upright;
in vec3 at;
out vec4 colour;

void main() {
    float size = length(upright.xyz), open = min(size, 1.0);
    vec3 n = upright.xyz / size, c = texture(texture0, at).rgb;
    float lit = clamp(dot(n, vec3(1.0, -1.0, 1.0)), 0.0, 1.0);
    // Multiplying the colour by itself keeps shaded cloth saturated.
    vec3 dark = c * mix(vec3(1.0), c, 0.4) * vec3(0.80, 0.84, 0.90) * (0.45 + 0.55 * open);
    float edge = clamp(1.65 + 1.65 * dot(n, away.xyz), 0.0, 1.0);
    vec3 rim = vec3(0.80, 0.92, 1.00) * (away.w * edge * edge);
    colour = vec4((mix(dark, 1.04 * c, lit * (0.4 + 0.6 * open)) + rim) * upright.w, 1.0);
}

#endif
