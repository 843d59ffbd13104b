// Spectators: billboards that face the camera.
#if VERTEX

layout(location = 0) in vec2 place;  // right and up
layout(location = 1) in float part;  // 0: clothes, 1: skin, 2: arm, 3: arm that holds a scarf, 4: that scarf
layout(location = 2) in vec3 seat;
layout(location = 3) in vec4 shirt;  // shirt colour; random value of the spectator
layout(location = 4) in vec4 skin;   // skin colour; side: 0 home, 1 guests
uniform VertexConstants {
    mat4 view;
    vec4 right;  // camera direction; the clock
    vec4 up;     // camera direction; how much they cheer
    vec4 away;   // camera direction; which side cheers
};
out vec3 paint;

float between(float from, float to, float x) { return smoothstep(0.0, 1.0, (x - from) / (to - from)); }

void main() {
    float clock = right.w, own = shirt.a;
    float joy = up.w * clamp(1.0 - 1.3 * abs(skin.a - away.w), 0.0, 1.0);
    float beat = clock * (1.9 + 0.5 * own) + 7.0 * own, swing = sin(6.2832 * beat);

    vec2 at = place;
    paint = part == 1.0 ? skin.rgb : shirt.rgb;
    if (part == 2.0 || part == 3.0) {
        float raised = part == 3.0 ? 1.0 : fract(17.0 * own) > 0.4 ? joy * (0.8 + 0.2 * swing) : 0.0;
        if (at.y > 1.0) paint = 0.75 * skin.rgb;
        at = vec2(at.x * mix(0.6, 1.0, raised), mix(min(at.y, 0.6), at.y, raised));
    } else if (part == 4.0) {
        if (at.x > 0.0) paint = vec3(0.8);
        at.y += at.x * (fract(91.0 * own) - 0.5);
    }
    paint *= 0.5 + 0.5 * at.y;
    at += vec2((0.3 + at.y) * 0.06 * sin(1.4 * clock + 0.35 * (seat.x + seat.z) + own),
               joy * (0.42 * abs(sin(3.1416 * beat)) + 0.1 * at.y * swing));

    // On the near side they sit lower and are seen from behind, as dark shapes in front of the lit grass.
    vec2 beyond = sign(seat.xz) * max(vec2(0.0), abs(seat.xz) - vec2(50.6, 32.1));
    float facing = dot(normalize(beyond), away.xz);
    vec3 back = vec3(0.022, 0.052, 0.085) * (part == 1.0 ? 1.2 + 1.6 * own : 1.0);
    paint = mix(back, paint, 0.09 + 0.91 * between(-0.62, -0.10, facing));
    vec3 there = vec3(seat.x, seat.y * mix(0.35, 1.0, between(-0.80, -0.62, facing)), seat.z);
    gl_Position = onTarget(view * vec4(there + right.xyz * at.x + up.xyz * at.y, 1.0));
}

#else

in vec3 paint;
out vec4 colour;

void main() { colour = vec4(paint, 1.0); }

#endif
