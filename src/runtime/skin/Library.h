#pragma once

#include "runtime/base/Current.h"
#include "runtime/skin/Bundle.h"

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace rt {

// The loaded bundles' skins, pictures, sounds and fonts, by their class names. Of two bundles with one name the one
// that came first holds.
class Library : public Current<Library> {
public:
    Library();

    // Throws std::runtime_error when the data is no bundle. The bundle's own names stay with it after unloading.
    std::shared_ptr<const Bundle> load(const std::string& name, Data zip);
    void add(std::shared_ptr<const Bundle> bundle) { bundles_.push_back(std::move(bundle)); }  // made by any thread
    void unload(const std::shared_ptr<const Bundle>& bundle);
    std::span<const std::shared_ptr<const Bundle>> bundles() const { return bundles_; }
    const Theme& theme() const;

    // A new object, named by the last word of its class. Throws std::runtime_error "… definition not found".
    std::shared_ptr<Clip> create(std::string_view name) const;
    // The same for views, which go on with whatever they get: a fault is reported and a marked box is given.
    std::shared_ptr<Clip> skin(std::string_view name) const;
    ImageRegion picture(std::string_view name) const;        // unknown: logged, and a marked square
    ImageRegion pictureOrMark(std::string_view name) const;  // the same without a word
    bool hasPicture(std::string_view name) const;
    SoundPtr sound(std::string_view name) const;   // null when unknown
    SharedData font(std::string_view name) const;  // the file, for Fonts::add; null when unknown

private:
    std::vector<std::shared_ptr<const Bundle>> bundles_;
    ImageRegion unknown_;
};

inline Library& library() {
    return Library::current();
}

}  // namespace rt
