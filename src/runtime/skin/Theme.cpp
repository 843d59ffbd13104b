/*
 * Fills name tables from the children of the theme's root element and resolves the short texts of
 * skins against them. The constructor reads the elements in document order with the same parsers
 * that later callers use, so a colour or gradient can refer only to names defined above it. An
 * error there is logged with its place and reading goes on, whereas later lookups throw to their
 * caller.
 */
#include "runtime/skin/Theme.h"

#include "runtime/base/Log.h"
#include "runtime/base/Numbers.h"

#include <fmt/format.h>

#include <stdexcept>

namespace rt {
namespace {

template <class Map>
const typename Map::mapped_type& findIn(const Map& map, std::string_view name, std::string_view kind) {
    // The maps compare with std::less<>, so a string_view is looked up without building a
    // std::string.
    const auto at = map.find(name);
    if (at == map.end()) throw std::runtime_error(fmt::format("unknown {} '{}'", kind, name));
    return at->second;
}

}  // namespace

std::vector<std::string_view> splitText(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> parts;
    // Runs of separators give no empty parts, and a text of separators alone gives no parts. The
    // parts are views into the text, which must outlive them.
    for (std::size_t at = 0; (at = text.find_first_not_of(separators, at)) != std::string_view::npos;) {
        const std::size_t end = std::min(text.find_first_of(separators, at), text.size());
        parts.push_back(text.substr(at, end - at));
        at = end;
    }
    return parts;
}

// The nodes in components_ are handles into the document, which the shared source keeps alive.
Theme::Theme(std::shared_ptr<const Source> source) : source_(std::move(source)) {
    for (const pugi::xml_node node : source_->root().children()) {
        const std::string_view kind = node.name();
        const std::string name = node.attribute("name").value();
        try {
            // The right side of an assignment is evaluated first, so a colour or gradient that
            // throws leaves no entry behind.
            if (kind == "colour")
                colours_[name] = colour(node.attribute("value").value());
            else if (kind == "gradient")
                gradients_[name] = fill(node.attribute("value").value());
            else if (kind == "letters")
                letters_[name].size = node.attribute("size").as_float(20),
                letters_[name].colour = colour(node.attribute("colour").value());
            else if (kind == "component")
                components_[name] = node;
            else if (node.type() == pugi::node_element)
                throw std::runtime_error(fmt::format("unknown element <{}>", kind));
        } catch (const std::runtime_error& e) {
            logError("{}: {}", source_->place(node), e.what());
        }
    }
}

Colour Theme::colour(std::string_view text) const {
    const auto parts = splitText(text);
    if (parts.empty() || parts.size() > 2) throw std::runtime_error(fmt::format("'{}' isn't a colour", text));
    const auto alpha = parts.size() == 2 ? parseDouble(parts[1]) : 1.0;
    if (!alpha) throw std::runtime_error(fmt::format("'{}' isn't an opacity", parts[1]));
    if (parts[0].starts_with('#')) {
        const auto rgb = colourValue(parts[0]);
        if (!rgb) throw std::runtime_error(fmt::format("'{}' isn't a colour", parts[0]));
        return {*rgb, float(*alpha)};
    }
    Colour named = findIn(colours_, parts[0], "colour");
    // The opacities multiply: if a named colour has .5, asking for it with .5 gives .25.
    named.alpha *= float(*alpha);
    return named;
}

Fill Theme::fill(std::string_view text) const {
    // Gradient names come first, so they win over a colour with the same name.
    if (const auto named = gradients_.find(text); named != gradients_.end()) return named->second;
    const std::size_t arrow = text.find('>');
    if (arrow == std::string_view::npos) return colour(text);
    const bool right = text.substr(arrow).starts_with(">>");
    std::string_view second = text.substr(arrow + (right ? 2 : 1));
    float end = 1;
    if (second.ends_with('%')) {
        const std::size_t blank = second.rfind(' ');
        // For "night 0 > night .9 60%" the text between the last blank and the % is "60": end
        // becomes 0.6, and " night .9" remains as the second colour.
        const auto percent = parseDouble(second.substr(blank + 1, second.size() - blank - 2));
        if (!percent) throw std::runtime_error(fmt::format("'{}' isn't a gradient", text));
        end = float(*percent) / 100;
        second = second.substr(0, blank);
    }
    return {colour(text.substr(0, arrow)), colour(second), right ? Fill::Direction::Right : Fill::Direction::Down, 0,
            end};
}

const TextStyle& Theme::letters(std::string_view name) const {
    return findIn(letters_, name, "letters");
}

pugi::xml_node Theme::component(std::string_view name) const {
    return findIn(components_, name, "component");
}

}  // namespace rt
