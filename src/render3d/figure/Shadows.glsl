// Shadows of players: the joints of each limb are projected to the ground, once for each tower. The higher a limb, the
// softer its shadow.
#if VERTEX

layout(location = 0) in vec3 from;  // both joints, in the figure's own space
layout(location = 1) in vec3 to;
layout(location = 2) in vec3 corner;  // across, -1 to 1; which end, 0 or 1; half the limb's thickness
layout(location = 3) in vec3 kind;    // bones of both joints; index of the tower, or TOWERS for the contact shadow
layout(location = 4) in float man;
uniform VertexConstants { mat4 view; mat3x4 bones[MEN * BONES]; vec4 towers[TOWERS]; };
out vec4 at;  // across; distances from both ends in soft edges; darkness at the centre

void main() {
    int first = int(man) * BONES;
    vec3 a = vec4(from, 1.0) * bones[first + int(kind.x)], b = vec4(to, 1.0) * bones[first + int(kind.y)];
    float thick = corner.z, dark = 0.51, soft = 0.0;
    vec2 fall = vec2(0.0);
    if (kind.z == 0.0) {
        fall = towers[0].xy;
        dark = 0.30;
    } else if (kind.z < float(TOWERS)) {
        vec4 tower = towers[int(kind.z)];
        fall = (a.xz - tower.xy) / tower.z;
        dark = 0.20 / max(1.0, 0.55 + 0.45 * dot(fall, fall));
        soft = 0.045;
    }
    // Above the ground, y is negative.
    vec2 start = a.xz - fall * a.y, end = b.xz - fall * b.y, way = end - start;
    vec2 ends = thick - soft * vec2(a.y, b.y);
    float size = length(way);
    vec2 along = size > 0.0001 ? way / size : vec2(1.0, 0.0);
    float here = corner.y == 0.0 ? ends.x : ends.y;
    float reached = corner.y == 0.0 ? -ends.x : size + ends.y;
    vec2 place = start + along * reached + vec2(-along.y, along.x) * (corner.x * here);
    gl_Position = onTarget(view * vec4(place.x, 0.0, place.y, 1.0));
    at = vec4(corner.x, 0.5 + reached / (2.0 * ends.x), 0.5 + (size - reached) / (2.0 * ends.y),
              dark * 2.0 * thick / (ends.x + ends.y));
}

#else

in vec4 at;
out vec4 colour;

void main() {
    float near = 1.0 - at.x * at.x;
    float dark = at.w * near * (2.0 - near) * clamp(at.y, 0.0, 1.0) * clamp(at.z, 0.0, 1.0);
    colour = vec4(0.0, 0.01, 0.02, 1.0) * dark;
}

#endif
