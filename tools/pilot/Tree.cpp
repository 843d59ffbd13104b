/*
 * Finds display objects by path, describes them as text and works out where a tap reaches them.
 * findAll hands the path to the recursive find, which compares one name per level through isNamed
 * and steps through grouping containers without using up a name; pathOf leaves out the same
 * containers. shownText supplies the text for "=" names and for descriptions. The functions keep
 * no state of their own and read the display tree as it is at the call.
 */
#include "tools/pilot/Tree.h"

#include "runtime/base/Numbers.h"
#include "runtime/display/Picture.h"
#include "runtime/text/TextField.h"
#include "tools/pilot/Script.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace korvale::pilot {

using rt::Container;
using rt::DisplayObject;

namespace {

// For "#2" the index counts all direct children of this parent, hidden and grouping ones included.
// Inside a grouping container the count starts again at 0.
bool isNamed(const Container& parent, std::size_t index, std::string_view name) {
    const DisplayObject& child = parent.at(index);
    if (name.starts_with('#')) return rt::parseInt(name.substr(1)) == std::int64_t(index);
    if (name.starts_with('=')) return matchesWildcard(shownText(child), name.substr(1));
    return child.name() == name;
}

// Whether the object only groups or clips its children, as lists do with their rows. Paths leave such objects out.
bool onlyGroups(const DisplayObject& object) {
    return typeid(object) == typeid(Container) && object.name().starts_with("instance");
}

void find(const Container& parent, std::string_view path, bool anyDepth, std::vector<DisplayObject*>& found) {
    const auto slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    const std::string_view rest = slash == path.npos ? "" : path.substr(slash + 1);
    if (name == "*" && !rest.empty()) return find(parent, rest, true, found);
    for (std::size_t i = 0; i < parent.count(); ++i) {
        DisplayObject& child = parent.at(i);
        const auto* inner = dynamic_cast<const Container*>(&child);
        if (onlyGroups(child)) {
            // The path is passed on whole, as if the group's children belonged to this parent.
            // inner can't be null here, because onlyGroups accepts plain containers only.
            find(*inner, path, anyDepth, found);
            continue;
        }
        if (isNamed(parent, i, name)) {
            if (rest.empty())
                found.push_back(&child);
            else if (inner)
                find(*inner, rest, false, found);
        }
        // Runs even after a match, so an object of the same name further inside is found too.
        if (anyDepth && inner) find(*inner, path, true, found);
    }
}

std::string kindOf(const DisplayObject& object) {
    int status = 0;
    // Demangling allocates with malloc, hence std::free. On failure it gives null, and the raw
    // type name is used.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, &status), std::free);
    const std::string full = name ? name.get() : typeid(object).name();
    // Without a colon rfind gives npos, and npos + 1 is 0, so the whole name stays. "a::b::Clip"
    // becomes "Clip".
    return full.substr(full.rfind(':') + 1);
}

// The object must be on a stage, since its bounds are measured in stage coordinates. An indent of
// 3 gives six spaces; a depth of 0 ends after the object's own line.
void describe(const DisplayObject& object, int indent, int depth, std::string& out) {
    const rt::Rect bounds = object.boundsIn(*object.stage());
    out +=
        fmt::format("{:{}}{} {} at {:.0f},{:.0f} size {:.0f}x{:.0f}{}", "", indent * 2, object.name(), kindOf(object),
                    bounds.x, bounds.y, bounds.width, bounds.height, object.visible() ? "" : " hidden");
    if (dynamic_cast<const rt::TextField*>(&object)) out += fmt::format(" \"{}\"", shownText(object));
    out += '\n';
    if (const auto* container = dynamic_cast<const Container*>(&object); container && depth > 0)
        for (const auto& child : container->children()) describe(*child, indent + 1, depth - 1, out);
}

// The requester is an address that is compared but never read, so it may belong to an object that
// is gone.
const DisplayObject* findDrawRequester(const DisplayObject& object, const void* requester) {
    if (&object == requester || object.mask() == requester) return &object;
    if (const auto* picture = dynamic_cast<const rt::Picture*>(&object))
        return picture->image().image.get() == requester ? picture : nullptr;
    if (const auto* container = dynamic_cast<const Container*>(&object))
        for (const auto& child : container->children())
            if (const auto* found = findDrawRequester(*child, requester)) return found;
    return nullptr;
}

}  // namespace

std::vector<DisplayObject*> findAll(const Container& root, std::string_view path) {
    std::vector<DisplayObject*> found;
    find(root, path, true, found);
    return found;
}

bool isVisible(const DisplayObject& object) {
    for (const DisplayObject* o = &object; o; o = o->parent())
        if (!o->visible()) return false;
    return true;
}

DisplayObject& firstVisible(const std::string& path) {
    const auto found = findAll(rt::stage(), path);
    const auto at = std::ranges::find_if(found, [](auto* object) { return isVisible(*object); });
    if (at == found.end()) throw std::runtime_error(path + (found.empty() ? " not found" : " is hidden"));
    return **at;
}

// Hidden and textless children add nothing, not even a space: "A", "" and "B" give "A B". The
// visibility of the object itself isn't tested.
std::string shownText(const DisplayObject& object) {
    if (const auto* field = dynamic_cast<const rt::TextField*>(&object)) return field->text();
    std::string text;
    if (const auto* container = dynamic_cast<const Container*>(&object))
        for (const auto& child : container->children()) {
            const std::string inner = child->visible() ? shownText(*child) : "";
            if (!inner.empty()) text += (text.empty() ? "" : " ") + inner;
        }
    return text;
}

std::string pathOf(const DisplayObject& object) {
    if (object.parent() && onlyGroups(object)) return pathOf(*object.parent());
    const bool below = object.parent() && object.parent() != object.stage();
    return below ? pathOf(*object.parent()) + "/" + object.name() : object.name();
}

std::string describeDrawRequester(const rt::Stage& stage) {
    // Null is sorted out first, because an object without a mask would compare equal to it.
    const auto* view = stage.drawRequester() ? findDrawRequester(stage, stage.drawRequester()) : nullptr;
    if (!view) return "no view that still exists";
    std::string details = describe(*view, 0);
    details.pop_back();  // the line break
    return fmt::format("{} ({})", pathOf(*view), details);
}

std::string describe(const DisplayObject& object, int depth) {
    std::string out;
    describe(object, 0, depth, out);
    return out;
}

rt::Point pointOn(rt::Stage& stage, const DisplayObject& object) {
    const rt::Rect screen{0, 0, float(stage.stageWidth()), float(stage.stageHeight())};
    const rt::Rect area = object.boundsIn(stage).intersected(screen);
    if (area.empty()) throw std::runtime_error(fmt::format("{} lies outside the screen", pathOf(object)));

    // A label that ignores the pointer is tapped through its parent.
    const DisplayObject& whole = object.isInteractive() || !object.parent() ? object : *object.parent();
    const DisplayObject* above = nullptr;
    for (const float dy : {0.5f, 0.25f, 0.75f})
        for (const float dx : {0.5f, 0.25f, 0.75f}) {
            // An area of 100x40 at 10,20 is tried at 60,40 first, then at 35,40 and 85,40, and
            // after that in the rows at y 30 and 50.
            const rt::Point at{area.x + dx * area.width, area.y + dy * area.height};
            const DisplayObject* taker = stage.hitTest(at);
            // Hits on descendants count, as do hits on an ancestor that intercepts its children's events.
            if (taker && taker != &stage && (taker->isInside(whole) || object.isInside(*taker))) return at;
            if (!above) above = taker;
        }
    if (!above || above == &stage) throw std::runtime_error(fmt::format("{} takes no pointer", pathOf(object)));
    throw std::runtime_error(fmt::format("{} covers {}", pathOf(*above), pathOf(object)));
}

}  // namespace korvale::pilot
