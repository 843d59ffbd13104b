/*
 * Holds the GLSL texts with which the match is drawn and turns a text into a GPU program on first
 * request. The texts are put together from shared macros: inputs and constants come first, then
 * the helper functions that read them, then main. Colours leave the fragment stages premultiplied,
 * so a shadow is plain black with an alpha. The ball's patches follow the unturned point on the
 * sphere, while its light follows the turned one, so the pattern rolls and the lit side stays put.
 */
#include "render3d/MatchPrograms.h"

#include <map>
#include <memory>
#include <string>

namespace korvale::programs {

// Looks the program up by device and then by text.name. The name alone is the key: a second text
// under a name already in use would get the first one's program, so names must differ. A change of
// device state reaches this cache through the renewed signal, which empties the shelf, and the
// next call then translates the text again.
rt::gpu::ProgramPtr made(rt::gpu::Device& device, const rt::gpu::ProgramText& text) {
    struct Shelf {
        std::weak_ptr<rt::Link> standing;  // as long as the device does
        std::map<std::string, rt::gpu::ProgramPtr> programs;
    };
    static std::map<rt::gpu::Device*, std::shared_ptr<Shelf>> shelves;
    // This must come before the lookup. The key is a bare address, and a new device may be created
    // where a dead one stood; without the clearing it would find the old shelf with programs of
    // the dead device.
    std::erase_if(shelves, [](const auto& each) { return each.second->standing.expired(); });
    std::shared_ptr<Shelf>& shelf = shelves[&device];
    if (!shelf) {
        // The handler below keeps a plain pointer to the shelf. It stays valid because the shelf
        // has its own place on the heap and is erased only after the connection has expired.
        shelf = std::make_shared<Shelf>();
        // Before all others hear of it, and make their things anew.
        shelf->standing = device.renewed.connect([own = shelf.get()] { own->programs.clear(); }, 1);
    }
    // The lookup inserts a null pointer for a new name, and the next line fills it. If making the
    // program throws, the null stays and the following call tries again.
    rt::gpu::ProgramPtr& program = shelf->programs[text.name];
    if (!program) program = device.makeProgram(text);
    return program;
}

// Each component of the result is the dot product of one row of the view with the point, so the
// matrix must be supplied by rows. The text uses `view`, and GLSL wants names declared before use,
// so it goes after the block of constants.
#define VIEW                                                                                         \
    "vec4 seen(vec3 p) {\n"                                                                          \
    "  vec4 q = vec4(p, 1.0);\n"                                                                     \
    "  return onTarget(vec4(dot(view[0], q), dot(view[1], q), dot(view[2], q), dot(view[3], q)));\n" \
    "}\n"
// A shadow falls to the left and towards the camera.
#define FALL "vec3 fallen(vec3 p) { return vec3(p.x + 0.3 * p.y, 0.0, p.z + 0.5 * p.y); }\n"
// The meaning of `more` depends on the program: the solid one takes a lift from x and a strength
// from y, the shadow one takes its darkness from y, and the ground and the spots don't read it.
#define SOLID_IN                             \
    "layout(location = 0) in vec3 place;\n"  \
    "layout(location = 1) in vec2 spot;\n"   \
    "layout(location = 2) in vec4 colour;\n" \
    "uniform VertexConstants { vec4 view[4]; vec4 more; };\n"
// A bone is three rows of a 3 by 4 matrix, and a figure takes 39 rows, thus 13 bones. The 858 rows
// hold 22 figures. Slot 1 with bone 2 starts at row 39 + 6 = 45; the last, slot 21 with bone 12,
// starts at 855 and ends at 857. A change to one of these numbers needs the others changed too. In
// placed(), w = 1 moves a point and w = 0 only turns a direction.
#define FIGURE_IN                                                                                                    \
    "layout(location = 0) in vec3 place;\n"                                                                          \
    "layout(location = 1) in vec3 normal;\n"                                                                         \
    "layout(location = 2) in vec2 spot;\n"                                                                           \
    "layout(location = 3) in float bone;\n"                                                                          \
    "layout(location = 4) in float slot;\n"                                                                          \
    "uniform VertexConstants { vec4 view[4]; vec4 more; vec4 bones[858]; };\n"                                       \
    "int boneAt() { return int(slot) * 39 + int(bone) * 3; }\n"                                                      \
    "vec3 placed(vec4 p) { int i = boneAt(); return vec3(dot(bones[i], p), dot(bones[i + 1], p), dot(bones[i + 2], " \
    "p)); }\n"

// The grass picture is laid by position and spans 7.6 units, whatever the mesh looks like, while
// the second picture is laid by the mesh's own coordinates. That one is premultiplied: where its
// alpha is 0.25, three quarters of the grass remain and its colour is added unscaled.
const rt::gpu::ProgramText ground{"match ground",
                                  SOLID_IN VIEW
                                  "out vec2 tile; out vec2 at;\n"
                                  "void main() { gl_Position = seen(place); tile = place.xz / 7.6; at = spot; }\n",
                                  "uniform sampler2D texture0; uniform sampler2D texture1;\n"
                                  "in vec2 tile; in vec2 at; out vec4 colour;\n"
                                  "void main() {\n"
                                  "  vec4 over = texture(texture1, at);\n"
                                  "  colour = vec4(texture(texture0, tile).rgb * (1.0 - over.a) + over.rgb, 1.0);\n"
                                  "}\n"};

// Because y points down, a positive more.x raises the mesh. The factor more.y scales all four
// channels together, which keeps the colour premultiplied: 0.5 halves both the light and the
// opacity.
const rt::gpu::ProgramText solid{"match solid",
                                 SOLID_IN VIEW
                                 "out vec2 at; out vec4 tint;\n"
                                 "void main() {\n"
                                 "  gl_Position = seen(vec3(place.x, place.y - more.x, place.z));\n"
                                 "  at = spot; tint = colour * more.y;\n"
                                 "}\n",
                                 "uniform sampler2D texture0;\n"
                                 "in vec2 at; in vec4 tint; out vec4 colour;\n"
                                 "void main() { colour = texture(texture0, at) * tint; }\n"};

// A point 2 above the ground, y = -2, lands 0.6 further left and 1 nearer in z, at y = 0. The
// picture's alpha decides where the shadow is, so transparent parts cast none; its colours and
// those of the vertices play no part.
const rt::gpu::ProgramText cast{"match shadow",
                                SOLID_IN VIEW FALL
                                "out vec2 at; out float dark;\n"
                                "void main() { gl_Position = seen(fallen(place)); at = spot; dark = more.y; }\n",
                                "uniform sampler2D texture0;\n"
                                "in vec2 at; in float dark; out vec4 colour;\n"
                                "void main() { colour = vec4(0.0, 0.0, 0.0, texture(texture0, at).a * dark); }\n"};

// Here `spot` is measured from the middle of the disc, with the rim at length 1. Strength falls
// with the square of that length: 0.75 halfway out and 0 at the rim. The corners of a quad lie
// beyond it, at up to 2 when squared, and max() keeps them from going negative. The darkness is
// the vertex colour's alpha.
const rt::gpu::ProgramText spots{"match spots",
                                 SOLID_IN VIEW
                                 "out vec2 at; out float dark;\n"
                                 "void main() { gl_Position = seen(place); at = spot; dark = colour.a; }\n",
                                 "in vec2 at; in float dark; out vec4 colour;\n"
                                 "void main() {\n"
                                 "  float soft = max(0.0, 1.0 - dot(at, at));\n"
                                 "  colour = vec4(0.0, 0.03, 0.04, 1.0) * (dark * soft);\n"
                                 "}\n"};

// The slot chooses both the bones and the layer of the texture array, so one call can draw figures
// with different pictures. The light's direction isn't of unit length: the dot product can reach
// 1.73 and is cut at 1, so surfaces within about 55 degrees of that direction are fully lit. An
// upward normal, (0, -1, 0), gives exactly 1. light.x is the share without direction, light.y the
// directed one.
const rt::gpu::ProgramText figure{"match figures",
                                  FIGURE_IN VIEW
                                  "out vec3 at; out vec3 upright;\n"
                                  "void main() {\n"
                                  "  gl_Position = seen(placed(vec4(place, 1.0)));\n"
                                  "  upright = placed(vec4(normal, 0.0));\n"
                                  "  at = vec3(spot, slot);\n"
                                  "}\n",
                                  "uniform sampler2DArray texture0;\n"
                                  "uniform FragmentConstants { vec4 light; };\n"
                                  "in vec3 at; in vec3 upright; out vec4 colour;\n"
                                  "void main() {\n"
                                  "  float lit = clamp(dot(normalize(upright), vec3(1.0, -1.0, 1.0)), 0.0, 1.0);\n"
                                  "  colour = vec4(texture(texture0, at).rgb * (light.x + light.y * lit), 1.0);\n"
                                  "}\n"};

// Bones are applied before the fall, so the shadow takes the pose of the figure. It shares the
// vertex inputs with the figures' program, though it doesn't read the normal or the spot.
const rt::gpu::ProgramText figureCast{"match figures' shadows",
                                      FIGURE_IN VIEW FALL
                                      "void main() { gl_Position = seen(fallen(placed(vec4(place, 1.0)))); }\n",
                                      "out vec4 colour;\n"
                                      "void main() { colour = vec4(0.0, 0.0, 0.0, 0.3); }\n"};

// White with twelve dark patches, round the corners of an icosahedron.
const rt::gpu::ProgramText ball{
    "match ball",
    "layout(location = 0) in vec3 place;\n"
    "uniform VertexConstants { vec4 view[4]; vec4 more; vec4 turn[3]; };\n" VIEW
    "out vec3 own; out vec3 upright;\n"
    "void main() {\n"
    "  upright = vec3(dot(turn[0].xyz, place), dot(turn[1].xyz, place), dot(turn[2].xyz, place));\n"
    "  gl_Position = seen(upright * more.w + more.xyz);\n"
    "  own = place;\n"
    "}\n",
    "in vec3 own; in vec3 upright; out vec4 colour;\n"
    "void main() {\n"
    "  vec3 n = abs(normalize(own));\n"
    "  float near = max(max(0.851 * n.x + 0.526 * n.y, 0.851 * n.y + 0.526 * n.z),\n"
    "                   0.851 * n.z + 0.526 * n.x);\n"
    "  float light = 0.72 + 0.3 * clamp(dot(normalize(upright), vec3(0.58, -0.58, 0.1)), 0.0, 1.0);\n"
    "  colour = vec4(mix(vec3(0.97), vec3(0.06, 0.08, 0.11), smoothstep(0.925, 0.955, near)) * light, 1.0);\n"
    "}\n"};

const rt::gpu::ProgramText particles{"match particles",
                                     "layout(location = 0) in vec3 start;\n"
                                     "layout(location = 1) in vec3 drift;\n"
                                     "layout(location = 2) in vec2 span;\n"  // birth, life
                                     "uniform VertexConstants { vec4 view[4]; vec4 right; vec4 up; vec4 look; };\n" VIEW
                                     "out vec2 at; out float strength;\n"
                                     "void main() {\n"
                                     "  float age = (look.x - span.x) / span.y;\n"
                                     "  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);\n"
                                     "  vec3 aside = right.xyz * (corner.x - 0.5) + up.xyz * (corner.y - 0.5);\n"
                                     "  gl_Position = seen(start + drift * age + aside * (look.z + look.w * age));\n"
                                     "  at = vec2(corner.x, 1.0 - corner.y); strength = (1.0 - age) / look.y;\n"
                                     "}\n",
                                     "uniform sampler2D texture0;\n"
                                     "in vec2 at; in float strength; out vec4 colour;\n"
                                     "void main() {\n"
                                     "  vec4 own = texture(texture0, at);\n"
                                     "  colour = own * min(strength, 1.0 / max(own.a, 0.001));\n"
                                     "}\n"};

}  // namespace korvale::programs
