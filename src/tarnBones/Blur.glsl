// One pass of a blur. GLOWS: the last pass of a glow, which replaces the colour.
#if VERTEX

layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
out vec2 at;

void main() {
    gl_Position = onTarget(vec4(position, 0.0, 1.0));
    at = uv;
}

#else

uniform sampler2D texture0;
uniform FragmentConstants { vec4 weights, glow, off; };
in vec2 at;
out vec4 colour;

vec4 pair(vec2 by) { return texture(texture0, at - by) + texture(texture0, at + by); }

void main() {
    vec4 sum = weights.x * texture(texture0, at) + weights.y * pair(off.xy) + weights.z * pair(off.zw);
#if GLOWS
    colour = vec4(glow.rgb * sum.a, sum.a) * glow.a;
#else
    colour = sum;
#endif
}

#endif
