#pragma once

#include "runtime/base/Current.h"
#include "runtime/skin/Bundle.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

// Finds skins, pictures, sounds and fonts of all loaded bundles by class name. If several bundles have the same name,
// the first one wins.
class Library : public Current<Library> {
public:
    Library();

    // Throws std::runtime_error if the data isn't a bundle. After unloading, its content remains usable through the
    // returned pointer.
    std::shared_ptr<const Bundle> load(const std::string& name, Data zip);
    void add(std::shared_ptr<const Bundle> bundle) {
        bundles_.push_back(std::move(bundle));
    }  // a bundle created on a background thread
    void unload(const std::shared_ptr<const Bundle>& bundle);
    std::span<const std::shared_ptr<const Bundle>> bundles() const { return bundles_; }
    const Theme& theme() const;

    // Creates an object, named after the last part of its class name. Throws std::runtime_error "… definition not
    // found".
    std::shared_ptr<Clip> create(std::string_view name) const;
    // Like create(), but reports errors and returns a marked box instead of throwing.
    std::shared_ptr<Clip> skin(std::string_view name) const;
    ImageRegion picture(std::string_view name) const;        // unknown names are logged and give a marked square
    ImageRegion pictureOrMark(std::string_view name) const;  // the same without logging
    bool hasPicture(std::string_view name) const;
    SoundPtr sound(std::string_view name) const;   // null if unknown
    SharedData font(std::string_view name) const;  // the file for Fonts::add(); null if unknown

private:
    std::vector<std::shared_ptr<const Bundle>> bundles_;
    ImageRegion placeholder_;
};

inline Library& library() {
    return Library::current();
}

}  // namespace rt
