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

// The named children of a skin, for the view that drives them: `TextField& name_ = skin_.text("nameTxt");`. Paths
// like "mcLogin/btnLogin" reach further down. A child that the skin lacks is logged with both names, and the view
// gets an object of the right kind that is never seen.
class Children {
public:
    explicit Children(Container& skin) : skin_(&skin) {}

    TextField& text(std::string_view path) { return get<TextField>(path); }
    TextInput& input(std::string_view path) { return get<TextInput>(path); }
    Clip& clip(std::string_view path) { return get<Clip>(path); }
    Picture& picture(std::string_view path) { return get<Picture>(path); }
    Shape& shape(std::string_view path) { return get<Shape>(path); }
    // Of any kind: what is only shown, hidden, moved or sized.
    DisplayObject& part(std::string_view path) {
        DisplayObject* child = skin_->findPath(path);
        return child ? *child : get<Clip>(path);
    }

    template <class T>
    T& get(std::string_view path) {
        if (T* child = find<T>(path)) return *child;
        for (const auto& [name, standIn] : standIns_)
            if (T* same = name == path ? dynamic_cast<T*>(standIn.get()) : nullptr) return *same;
        auto standIn = make<T>();
        report(path, skin_->findPath(path) != nullptr);
        standIns_.emplace_back(path, standIn);
        return *standIn;
    }
    // For children that a skin may leave out.
    template <class T = Clip>
    T* find(std::string_view path) const {
        return skin_->findAs<T>(path);
    }

private:
    void report(std::string_view path, bool otherKind) const;

    Container* skin_;
    std::vector<std::pair<std::string, std::shared_ptr<DisplayObject>>> standIns_;
};

}  // namespace rt
