/*
 * Connects the Instance struct with the display program: its memory layout becomes vertex
 * attributes, and a set of feature bits becomes the named constants of one variant of the program.
 * Both functions return plain descriptions, and no GPU call happens here.
 */
#include "runtime/gpu/DisplayProgram.h"

#include <cstddef>
#include <string_view>

namespace rt::gpu {

extern const std::string_view displayText;

std::vector<Attribute> instanceAttributes(const Buffer& buffer, int firstInstance) {
    using Type = Attribute::Type;
    struct Field {
        std::size_t offset;
        int count;
        Type type;
    };
    // The position in this table becomes the attribute's location, so reordering rows renumbers
    // the program's inputs. Some rows read on into the following fields: the one at tx takes tx,
    // ty, width and height, the one at kind also level, flags and unused.
    constexpr Field fields[] = {
        {offsetof(Instance, a), 4, Type::Float},     {offsetof(Instance, tx), 4, Type::Float},
        {offsetof(Instance, clip), 4, Type::Float},  {offsetof(Instance, shape), 4, Type::Float},
        {offsetof(Instance, first), 4, Type::Short}, {offsetof(Instance, second), 4, Type::Short},
        {offsetof(Instance, line), 4, Type::Short},  {offsetof(Instance, lineWidth), 3, Type::Float},
        {offsetof(Instance, kind), 4, Type::Byte},
    };
    std::vector<Attribute> attributes;
    // With 104 bytes per instance and firstInstance 2, the row at tx, 16 bytes in, starts at 2 *
    // 104 + 16 = 224.
    for (const Field& field : fields)
        attributes.push_back({.location = int(attributes.size()),
                              .buffer = &buffer,
                              .offset = int(firstInstance * sizeof(Instance) + field.offset),
                              .stride = sizeof(Instance),
                              .count = field.count,
                              .type = field.type,
                              .perInstance = true});
    return attributes;
}

ShaderSource displayProgram(int features) {
    const auto has = [&](int bit) { return int((features & bit) != 0); };
    return {"display",
            displayText,
            {{"COLOUR_UNIT", colourUnit},
             {"FILTER", has(feature::Filter)},
             {"CUT", has(feature::Cut)},
             {"MASK", has(feature::Mask)},
             {"CLIP", has(feature::Clip)},
             {"SPECIAL", has(feature::Special)},
             {"BOX", has(feature::Box)},
             {"PICTURE", has(feature::Picture)},
             {"MESH", has(feature::Mesh)},
             {"SOFT", has(feature::Soft)},
             {"GRADIENT", has(feature::Gradient)}}};
}

}  // namespace rt::gpu
