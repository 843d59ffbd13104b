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
    constexpr Field fields[] = {
        {offsetof(Instance, a), 4, Type::Float},     {offsetof(Instance, tx), 4, Type::Float},
        {offsetof(Instance, clip), 4, Type::Float},  {offsetof(Instance, shape), 4, Type::Float},
        {offsetof(Instance, first), 4, Type::Short}, {offsetof(Instance, second), 4, Type::Short},
        {offsetof(Instance, line), 4, Type::Short},  {offsetof(Instance, lineWidth), 3, Type::Float},
        {offsetof(Instance, kind), 4, Type::Byte},
    };
    std::vector<Attribute> attributes;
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

ShaderSource displayProgram(int abilities) {
    const auto can = [&](int ability) { return int((abilities & ability) != 0); };
    return {"display",
            displayText,
            {{"COLOUR_UNIT", colourUnit},
             {"FILTER", can(feature::Filter)},
             {"CUT", can(feature::Cut)},
             {"MASK", can(feature::Mask)},
             {"CLIP", can(feature::Clip)},
             {"SPECIAL", can(feature::Special)},
             {"BOX", can(feature::Box)},
             {"PICTURE", can(feature::Picture)},
             {"MESH", can(feature::Mesh)},
             {"SOFT", can(feature::Soft)},
             {"GRADIENT", can(feature::Gradient)}}};
}

}  // namespace rt::gpu
