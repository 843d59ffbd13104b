/*
 * Parses XML from its own copy of the text, which stays in memory to turn byte offsets into line
 * numbers for messages.
 */
#include "runtime/skin/Source.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace rt {

Source::Source(std::string file, std::string_view text) : file_(std::move(file)), text_(text) {
    if (const auto result = document_.load_buffer(text_.data(), text_.size()); !result)
        throw std::runtime_error(fmt::format("line {}: {}", line(result.offset), result.description()));
}

std::string Source::place(const pugi::xml_node& node) const {
    return fmt::format("{}:{}", file_, line(node.offset_debug()));
}

std::ptrdiff_t Source::line(std::ptrdiff_t offset) const {
    const auto end = std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(text_));
    return 1 + std::count(text_.begin(), text_.begin() + end, '\n');
}

}  // namespace rt
