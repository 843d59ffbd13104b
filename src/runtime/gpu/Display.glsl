// Draws the display list: boxes with rounded corners, gradients and outlines; pictures; triangles. Each instance is a
// quad. The constants of namespace feature in DisplayProgram.h switch parts of the program on.
#if VERTEX

uniform VertexConstants { vec2 target; vec2 page; };

layout(location = 0) in vec4 axes;
layout(location = 1) in vec4 place;
layout(location = 2) in vec4 clip;
layout(location = 3) in vec4 shape;
layout(location = 4) in vec4 first;
layout(location = 5) in vec4 second;
layout(location = 6) in vec4 line;
layout(location = 7) in vec3 run;
layout(location = 8) in vec4 kind;  // kind, level, flags

out vec2 pixel;
out vec4 at;  // box, picture: pixels from the centre, then fraction of the size or texture coordinates;
              // mesh: distances from three edges
flat out vec4 clips, shapes, firsts, seconds, lines;
flat out vec4 sizes;  // half the size in pixels, then pixels per unit; w is the mip level of a picture
flat out vec4 runs;  // line width, start of the gradient, 1 / its length, kind
flat out float flags;
// Inputs of programs without SOFT. Software renderers draw a quad as a rectangle, row by row, if its program reads no
// flat inputs and only multiplies. `centroid` keeps the colour in a register of its own.
out vec2 spot;
centroid out vec4 tint;

void main() {
    int corner = gl_VertexID ^ gl_VertexID >> 1;  // converts the fan's order to rows
    firsts = first / float(COLOUR_UNIT);
    seconds = second / float(COLOUR_UNIT);
    lines = line / float(COLOUR_UNIT);
    clips = clip;
    shapes = shape;
    runs = vec4(run.xy, 1.0 / max(run.z - run.y, 0.0001), kind.x);
    flags = kind.z;
    if (kind.x > 1.5) {
        sizes = vec4(0.0);
        pixel = corner < 2 ? (corner == 0 ? axes.xy : axes.zw) : (corner == 2 ? place.xy : place.zw);
        bvec3 opposite = bvec3(corner > 1, corner == 0, corner == 1);
        vec3 far = mix(vec3(0.0), shape.xyz, vec3(opposite));
        at.xyz = shape.w > 0.0 ? vec3(corner > 1 ? -shape.w : 0.0)
                               : mix(far, vec3(9.0), lessThan(shape.xyz, vec3(0.0)));
        at.w = 0.0;
    } else {
        // Half a pixel more on each side for the smoothed edge.
        vec2 scale = vec2(length(axes.xy), length(axes.zw));
        vec2 margin = (SOFT == 1 ? 0.5 : PICTURE == 1 ? 0.49 : 0.0) / max(scale, 0.0001);
        vec2 own = mix(-margin, place.zw + margin, vec2(corner & 1, corner >> 1));
        pixel = mat2(axes.xy, axes.zw) * own + place.xy;
        if (axes.y == 0.0 && axes.z == 0.0) {  // clips axis-aligned quads here, at no cost per pixel
            vec2 kept = clamp(pixel, clip.xy, clip.zw);
            own += (kept - pixel) / axes.xw;
            pixel = kept;
        }
        vec2 fraction = own / max(place.zw, 0.0001);
        sizes = vec4(0.5 * place.zw * scale, scale);
        at = vec4((own - 0.5 * place.zw) * scale, fraction);
        if (kind.x > 0.5) {
            sizes.w = kind.y;
            // Keeps samples half a texel away from neighbours on the atlas page.
            vec2 inside = 0.5 * exp2(kind.y) / page;
            shapes = shape / page.xyxy + vec4(inside, -inside);
            spot = at.zw = mix(shape.xy, shape.zw, fraction) / page;
            firsts.rgb *= SPECIAL == 1 ? 1.0 : firsts.a;
        } else if (SOFT == 0) {
            at.x = ((mod(kind.z, 2.0) > 0.5 ? fraction.x : fraction.y) - runs.y) * runs.z;
        }
    }
    tint = vec4(firsts.rgb * (PICTURE == 1 ? 1.0 : firsts.a), firsts.a);
    gl_Position = onTarget(vec4(pixel.x / target.x * 2.0 - 1.0, 1.0 - pixel.y / target.y * 2.0, 0.0, 1.0));
}

#else

#if FILTER || MASK
uniform FragmentConstants {
    mat4 matrix;
    vec4 offset;
    vec4 maskAxes, maskPlace, maskCorners, maskScale;
};
#endif
uniform highp sampler2D texture0;

in vec2 pixel;
in vec4 at;
flat in vec4 clips, shapes, firsts, seconds, lines, sizes, runs;
flat in float flags;
in vec2 spot;
centroid in vec4 tint;
out vec4 colour;

// Signed distance in pixels from the edge of a box (negative inside), and the direction of the nearest edge.
vec3 edge(vec2 p, vec2 halfSize, vec2 scale, vec4 corners) {
    vec2 side = p.x > 0.0 ? corners.yz : corners.xw;
    vec2 round = (p.y > 0.0 ? side.y : side.x) * scale;
    vec2 q = abs(p) - halfSize;
    vec2 k = (q + round) / max(round, 0.0001);
    if (min(k.x, k.y) > 0.0 && round.x > 0.0) {
        float l = length(k);
        vec2 slope = k / round;
        float steep = length(slope);
        return vec3((l - 1.0) * l / steep, slope / steep);
    }
    return q.x > q.y ? vec3(q.x, 1.0, 0.0) : vec3(q.y, 0.0, 1.0);
}

// Adds noise against visible steps in dark gradients.
vec3 grain(vec4 fill) {
    float part = fract(52.983 * fract(dot(floor(pixel), vec2(0.06711, 0.00584)))) - 0.5;
    return fill.rgb + fill.a * part / 255.0;
}

#if !SOFT && PICTURE
void main() {
    colour = texture(texture0, spot) * tint;
}
#elif !SOFT && !GRADIENT
void main() {
    colour = tint;
}
#elif !SOFT
void main() {
    colour = mix(firsts, seconds, clamp(at.x, 0.0, 1.0));
    colour.rgb *= colour.a;
    colour.rgb = grain(colour);
}
#else
void main() {
    const bool boxes = bool(BOX), pictures = bool(PICTURE), meshes = bool(MESH);
    bool mesh = meshes && (!(boxes || pictures) || runs.w > 1.5);
    bool picture = pictures && (!(boxes || meshes) || (runs.w > 0.5 && runs.w < 1.5));
    float cover, ring = 0.0;
    if (mesh) {
        cover = clamp(min(min(at.x, at.y), at.z) + 0.5, 0.0, 1.0);
    } else if (picture) {
        vec2 beyond = abs(at.xy) - sizes.xy;
        cover = clamp(0.5 - max(beyond.x, beyond.y), 0.0, 1.0);
    } else {
        vec3 near = edge(at.xy, sizes.xy, sizes.zw, shapes);
        cover = clamp(0.5 - near.x, 0.0, 1.0);
        ring = clamp(0.5 + near.x + runs.x * length(near.yz * sizes.zw), 0.0, 1.0);
    }
#if CLIP
    cover *= float(all(greaterThanEqual(pixel, clips.xy)) && all(lessThan(pixel, clips.zw)));
#endif
#if MASK
    vec2 own = mat2(maskAxes.xy, maskAxes.zw) * pixel + maskPlace.xy;
    vec2 middle = (own - 0.5 * maskPlace.zw) * maskScale.xy;
    cover *= clamp(0.5 - edge(middle, 0.5 * maskPlace.zw * maskScale.xy, maskScale.xy, maskCorners).x, 0.0, 1.0);
#endif
#if CUT
    if (cover < 0.5) discard;
#endif

    if (picture) {
        vec2 uv = clamp(at.zw, shapes.xy, shapes.zw);
#if !SPECIAL
        colour = textureLod(texture0, uv, sizes.w) * (firsts * cover);
#else
        vec4 texel = textureLod(texture0, uv, sizes.w);
        vec3 plain = texel.rgb / max(texel.a, 0.001);
#if FILTER
        if (flags > 1.5) {
            vec4 filtered = clamp(matrix * vec4(plain, texel.a) + offset, 0.0, 1.0);
            plain = filtered.rgb;
            texel.a = filtered.a;
        }
#endif
        plain = clamp(plain * firsts.rgb + seconds.rgb, 0.0, 1.0);
        float alpha = clamp(texel.a * firsts.a, 0.0, 1.0) * cover;
        colour = vec4(plain * alpha, alpha);
#endif
    } else {
        float position = mod(flags, 2.0) > 0.5 ? at.z : at.w;
        vec4 fill = mix(firsts, seconds, clamp((position - runs.y) * runs.z, 0.0, 1.0));
        fill.rgb *= fill.a;
        ring *= lines.a;
        colour = (vec4(lines.rgb, 1.0) * ring + fill * (1.0 - ring)) * cover;
        if (firsts != seconds) colour.rgb = grain(colour);
    }
}
#endif

#endif
