// Men, whose parts hang on bones, all in one call. SHADOW for their shadows.
#if VERTEX

layout(location = 0) in vec3 place;  // as all of a vertex but the last, in the figure's own frame
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 spot;
layout(location = 3) in float bone;
layout(location = 4) in float man;
uniform VertexConstants { mat4 view; mat3x4 bones[MEN * BONES]; };
out vec3 at, upright;

void main() {
    mat3x4 part = bones[int(man) * BONES + int(bone)];
    gl_Position = onTarget(view * vec4(vec4(place, 1.0) * part, 1.0));
#if !SHADOW
    upright = vec4(normal, 0.0) * part;
    at = vec3(spot, man);
#endif
}

#elif SHADOW

out vec4 colour;

void main() { colour = vec4(0.0, 0.0, 0.0, 0.3); }

#else

uniform sampler2DArray texture0;
uniform FragmentConstants { vec4 light; };  // everywhere, and where it falls
in vec3 at, upright;
out vec4 colour;

void main() {
    float lit = clamp(dot(normalize(upright), vec3(1.0, -1.0, 1.0)), 0.0, 1.0);
    colour = vec4(texture(texture0, at).rgb * (light.x + light.y * lit), 1.0);
}

#endif
