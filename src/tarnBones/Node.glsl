// Quads of nodes: a texture multiplied by a tint. SOLID: only the tint. COLOURED: before that, the texture's colours
// are multiplied, offset, and passed through MATRICES colour matrices. Textures, tints and the output have
// premultiplied alpha; the filters work on plain colours.
#if VERTEX

layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
uniform VertexConstants { vec4 quads[QUADS * 3]; };  // per quad: scale and offset, rotation, tint

out vec2 at;
flat out vec4 tint;

void main() {
    int quad = gl_VertexID / 4 * 3;
    vec4 scaled = quads[quad], turned = quads[quad + 1];
    vec2 p = position;
#if SCALES_FIRST
    p *= scaled.xy;
#endif
    p = vec2(turned.w * p.x + turned.x * p.y, turned.z * p.x + turned.y * p.y);
#if !SCALES_FIRST
    p *= scaled.xy;
#endif
    gl_Position = onTarget(vec4(p + scaled.zw, 0.0, 1.0));
    at = uv;
    tint = quads[quad + 2];
}

#else

in vec2 at;
flat in vec4 tint;
out vec4 colour;

#if SOLID
void main() { colour = tint; }
#else

uniform sampler2D texture0;
#if COLOURED
struct ColourMatrix { vec4 red, green, blue, alpha, plus; };
uniform FragmentConstants {
    vec4 times, plus;
#if MATRICES
    ColourMatrix matrices[MATRICES];
#endif
};
#endif

void main() {
    vec4 c = texture(texture0, at);
#if COLOURED
    if (c.a > 0.0) c.rgb /= c.a;
    c = c * times + plus;
#if MATRICES
    for (int i = 0; i < MATRICES; ++i) {
        ColourMatrix m = matrices[i];
        c = vec4(dot(m.red, c), dot(m.green, c), dot(m.blue, c), dot(m.alpha, c)) + m.plus;
    }
#endif
    c = clamp(c, 0.0, 1.0);
    c.rgb *= c.a;
#endif
    colour = c * tint;
    colour.rgb = min(colour.rgb, colour.a);
}
#endif

#endif
