#pragma once

#include "runtime/display/Clip.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/skin/Artwork.h"
#include "runtime/text/TextInput.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace rt {

// Access to the named children of a skin, for its view: `TextField& name_ = skin_.text("nameTxt");`. Paths like
// "mcLogin/btnLogin" lead to deeper ones. If a child is missing, this is logged and an invisible placeholder of the
// right type is returned.
class Children {
public:
    explicit Children(Container& skin) : skin_(&skin) {}

    TextField& text(std::string_view path) { return get<TextField>(path); }
    TextInput& input(std::string_view path) { return get<TextInput>(path); }
    Clip& clip(std::string_view path) { return get<Clip>(path); }
    Picture& picture(std::string_view path) { return get<Picture>(path); }
    Shape& shape(std::string_view path) { return get<Shape>(path); }
    // A child of any type, to show, hide, move or resize it.
    DisplayObject& part(std::string_view path) {
        DisplayObject* child = skin_->findPath(path);
        return child ? *child : get<Clip>(path);
    }

    template <class T>
    T& get(std::string_view path) {
        if (T* child = find<T>(path)) return *child;
        for (const auto& [name, placeholder] : placeholders_)
            if (T* same = name == path ? dynamic_cast<T*>(placeholder.get()) : nullptr) return *same;
        auto placeholder = make<T>();
        report(path, skin_->findPath(path) != nullptr);
        placeholders_.emplace_back(path, placeholder);
        return *placeholder;
    }
    // For optional children: returns null if the child is missing.
    template <class T = Clip>
    T* find(std::string_view path) const {
        return skin_->findAs<T>(path);
    }

private:
    void report(std::string_view path, bool wrongType) const;

    Container* skin_;
    std::vector<std::pair<std::string, std::shared_ptr<DisplayObject>>> placeholders_;
};

}  // namespace rt
