/*
 * Asks the loaded bundles in order for a name and stops at the first that has it. Skins are built
 * from the part that their bundle keeps, under a guard against endless nesting. Where a skin can't
 * be created or a picture is unknown, skin() and the picture methods return visible marks instead.
 */
#include "runtime/skin/Library.h"

#include "runtime/base/Contains.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

#include <algorithm>

namespace rt {
namespace {

// Tracks the skins being created, to detect one that contains itself.
class CreationGuard {
public:
    // If A contains B and B contains A, the second A is found in {A, B} and throws. This happens
    // before the push, and the destructor then doesn't run, so the list stays balanced.
    explicit CreationGuard(std::string_view name) {
        if (rt::contains(active, name)) throw std::runtime_error(fmt::format("{} contains itself", name));
        active.emplace_back(name);
    }
    ~CreationGuard() { active.pop_back(); }

private:
    // One list per thread, so that creating the same skin on two threads at once isn't taken for
    // nesting.
    static inline thread_local std::vector<std::string> active;
};

std::shared_ptr<Clip> placeholder(std::string_view name) {
    const art::Plate mark{{wholePlace, {}}, Colour{0xFF00FF, 0.25f}, {0xFF00FF, 1}, 2};
    auto clip = make<Clip>();
    clip->add(make<Artwork>(std::make_shared<Art>(Point{240, 80}, std::vector<art::Part>{{mark, {}}})));
    clip->add(make<TextField>(TextStyle{}, Point{240, 80})).setText(name);
    // Without a dot, npos + 1 wraps to 0 and the whole name is used.
    clip->setName(std::string(name.substr(name.rfind('.') + 1)));
    return clip;
}

}  // namespace

Library::Library() {
    auto image = std::make_shared<Image>(16, 16);
    image->fill({0, 0, 16, 16}, 0xFFFF00FF);
    placeholder_ = ImageRegion(image);
}

std::shared_ptr<const Bundle> Library::load(const std::string& name, Data zip) {
    return bundles_.emplace_back(std::make_shared<const Bundle>(name, std::move(zip)));
}

void Library::unload(const std::shared_ptr<const Bundle>& bundle) {
    // Compares pointers, not names: another bundle loaded under the same name stays.
    std::erase(bundles_, bundle);
}

// Unless it is the empty theme, the result belongs to a bundle, so the reference must not outlive
// that.
const Theme& Library::theme() const {
    static const Theme empty;
    for (const auto& bundle : bundles_)
        if (bundle->theme()) return *bundle->theme();
    return empty;
}

std::shared_ptr<Clip> Library::create(std::string_view name) const {
    const CreationGuard guard(name);
    // If a bundle has the skin but reading it throws, the search ends there and later bundles
    // aren't asked. The cast relies on the root part of a skin becoming a Clip.
    for (const auto& bundle : bundles_)
        if (const SkinPart* part = bundle->skin(name, *this)) return std::static_pointer_cast<Clip>(make(*part, *this));
    throw std::runtime_error(fmt::format("{} definition not found", name));
}

std::shared_ptr<Clip> Library::skin(std::string_view name) const {
    try {
        return create(name);
    } catch (const std::exception& e) {
        reportException(e.what(), std::source_location::current());
        return placeholder(name);
    }
}

bool Library::hasPicture(std::string_view name) const {
    return std::ranges::any_of(bundles_, [name](const auto& bundle) { return bool(bundle->picture(name)); });
}

ImageRegion Library::picture(std::string_view name) const {
    if (!hasPicture(name)) logError("picture {} definition not found", name);
    return pictureOrMark(name);
}

ImageRegion Library::pictureOrMark(std::string_view name) const {
    for (const auto& bundle : bundles_)
        if (ImagePtr image = bundle->picture(name)) return image;
    return placeholder_;
}

SoundPtr Library::sound(std::string_view name) const {
    for (const auto& bundle : bundles_)
        if (SoundPtr sound = bundle->sound(name)) return sound;
    return nullptr;
}

SharedData Library::font(std::string_view name) const {
    for (const auto& bundle : bundles_)
        if (SharedData file = bundle->font(name)) return file;
    return nullptr;
}

}  // namespace rt
