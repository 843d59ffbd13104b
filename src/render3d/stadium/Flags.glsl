// Flags in the crowd, swinging around the hands that hold them.
#if VERTEX

layout(location = 0) in vec2 place;   // on the cloth, 0 to 1 on both axes
layout(location = 1) in float second;  // 1: the second colour
layout(location = 2) in vec3 hand;
layout(location = 3) in vec4 first;   // first colour; random value of the flag
layout(location = 4) in vec4 other;   // second colour; side: 0 home, 1 guests
uniform VertexConstants {  // as in People.glsl
    mat4 view;
    vec4 right, up, away;
};
out vec3 paint;

void main() {
    float clock = right.w, own = first.a;
    float joy = up.w * clamp(1.0 - 1.3 * abs(other.a - away.w), 0.0, 1.0);
    float wave = place.x * sin(5.0 * place.x - 7.0 * clock - 9.0 * own);
    vec2 cloth = vec2(1.9 * place.x, 1.5 + 1.15 * place.y + 0.13 * wave);
    float turn = 0.75 * sin(clock * (1.1 + joy) + 6.0 * own), c = cos(turn), s = sin(turn);
    vec2 at = vec2(c * cloth.x - s * cloth.y, s * cloth.x + c * cloth.y);
    gl_Position = onTarget(view * vec4(hand + right.xyz * at.x + up.xyz * at.y, 1.0));
    paint = mix(first.rgb, other.rgb, second) * (0.85 + 0.22 * wave);
}

#else

in vec3 paint;
out vec4 colour;

void main() { colour = vec4(paint, 1.0); }

#endif
