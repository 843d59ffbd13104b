/*
 * Reads the XML of a skin into a tree of parts from which display objects can be made. readSkin()
 * sets up the outermost group and a Reader, whose children() and element() call each other down
 * the tree and append to the group in the current Space. Consecutive plain shapes are merged into
 * one Art, while elements with a name, keys or similar attributes become objects of their own. A
 * runtime_error in an element costs only that element, which gets a visible mark; an exception
 * that reaches readSkin() replaces the whole skin by a mark.
 */
#include "runtime/skin/SkinReader.h"

#include "runtime/base/Log.h"
#include "runtime/base/Numbers.h"
#include "runtime/skin/Component.h"
#include "runtime/skin/Library.h"
#include "runtime/skin/ObjectParts.h"
#include "runtime/skin/PlainParts.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

namespace rt {
namespace {

using Group = SkinPart::Group;

constexpr int maxElements = 50'000;  // including those of components, and each repetition
// The check comes before the depth goes up, so 33 levels pass and the 34th throws.
constexpr int maxNesting = 32;

// Aborts the whole skin; other errors only skip one element.
struct TooLarge : std::length_error {
    using std::length_error::length_error;
};

// Marks an invalid element, without blocking the pointer.
art::Part errorMarkAt(const Place& place) {
    return {art::Plate{{place, {}}, Colour{0xFF00FF, 0.25f}, {0xFF00FF, 1}, 2, true}, {}};
}

// The context in which elements are read.
struct Space {
    Group& group;  // receives the new parts
    Point size;    // of the group
    const Source& source;
    const Parameters& parameters;  // of the current component
    Place place = wholePlace;      // of the current component, in the group
    std::optional<art::Body> cut = {};
    int from = 0, to = 0;
    SkinPart::Edge edge{};
};

// "5": one frame, "5-12": several, "5-": all from there on.
std::pair<int, int> readFrames(const std::string& text) {
    const std::size_t dash = text.find('-');
    const auto from = parseInt(std::string_view(text).substr(0, dash));
    // "5-12" gives 5 and 12, "5" gives 5 twice, and "5-" gives 5 and 0, where 0 stands for the
    // last frame.
    const auto to = dash == std::string::npos ? from
                    : dash + 1 == text.size() ? std::optional<std::int64_t>(0)
                                              : parseInt(std::string_view(text).substr(dash + 1));
    constexpr int max = 10'000;
    if (!from || *from < 1 || *from > max || !to || *to < 0 || *to > max)
        throw std::runtime_error(fmt::format("'{}' isn't a range of frames", text));
    return {int(*from), int(*to)};
}

// "right top", "bottom", "top bottom" and so on. "33%": a third of the height below the top.
SkinPart::Edge readEdge(std::string_view text) {
    SkinPart::Edge edge;
    for (std::size_t at = 0; at < text.size();) {
        const std::string_view word = text.substr(at, text.find(' ', at) - at);
        at += word.size() + 1;
        if (word == "left" || word == "right")
            edge.side.x = word == "left" ? -1 : 1;
        else if (word == "bottom" && edge.side.y < 0)
            edge.stretches = true;
        else if (word == "top" || word == "bottom")
            edge.side.y = word == "top" ? -1 : 1;
        else if (const auto percent = word.ends_with('%') ? parseInt(word.substr(0, word.size() - 1)) : std::nullopt)
            edge.side.y = float(*percent) / 50 - 1;
        else
            throw std::runtime_error(fmt::format("'{}' isn't an edge", word));
    }
    return edge;
}

// Reads one skin. The counters for depth and elements cover the whole skin, including its
// components, so each skin needs a new Reader.
class Reader {
public:
    explicit Reader(const Library& library) : library_(library), theme_(library.theme()) {}

    void children(const pugi::xml_node& parent, const Space& space) {
        for (const pugi::xml_node node : parent.children()) {
            if (node.type() != pugi::node_element) continue;
            // Errors of one element end here, so its siblings are still read. TooLarge isn't a
            // runtime_error and passes through to readSkin().
            try {
                node.attribute("count") ? repeat(node, space) : element(node, space);
            } catch (const std::runtime_error& e) {
                logError("{}: {}", space.source.place(node), e.what());
                artOf(space).parts.push_back(errorMarkAt(placeOf(node, space)));
            }
        }
    }

    // Makes the group's bounds as large as its size on each frame, even if less is drawn.
    static void reserveSize(Group& group, Point size) {
        // Frames count from 1, so index 0 is unused and the search below starts after it.
        std::vector<bool> covered(std::size_t(group.frames) + 1);
        for (SkinPart& child : group.children) {
            const auto* art = std::get_if<std::shared_ptr<const Art>>(&child.kind);
            if (!art || !child.name.empty()) continue;
            // The cast is valid because the reader creates each Art as a non-const object.
            std::const_pointer_cast<Art>(*art)->measuresSize = true;
            // Limits the end to the group's frames, which keeps the index within `covered`. In a
            // group of 10 frames, a child from 4 to 0 covers 4 to 10 and leaves 1 to 3 for the
            // background.
            const int last = child.to > 0 ? std::min(child.to, group.frames) : group.frames;
            for (int f = std::max(1, child.from); f <= last; ++f) covered[std::size_t(f)] = true;
        }
        if (std::find(covered.begin() + 1, covered.end(), false) == covered.end()) return;
        SkinPart background;
        auto art = std::make_shared<Art>(size);
        art->measuresSize = true;
        background.kind = std::shared_ptr<const Art>(std::move(art));
        group.children.insert(group.children.begin(), std::move(background));
    }

    static Group readTimeline(const Attributes& a) {
        Group group;
        group.frames = std::max(1, a.count("frames", 1));
        // The default depends on the attribute only: frames that <frame> elements add later don't
        // make the group play.
        group.plays = a.is("play", group.frames > 1);
        return group;
    }

private:
    // The place of an invalid element, as far as it can be read.
    static Place placeOf(const pugi::xml_node& node, const Space& space) {
        try {
            return Attributes(node, space.parameters).place(space.place);
        } catch (const std::runtime_error&) {
            return space.place;
        }
    }

    // Repeats an element `count` times, `step` apart. The parameter {i} is the index, from 0.
    void repeat(const pugi::xml_node& node, const Space& space) {
        const Attributes a(node, space.parameters);
        const int count = a.count("count", 1);
        const Point step = a.point("step", {});
        for (int i = 0; i < count; ++i) {
            Parameters parameters = space.parameters;
            parameters["i"] = std::to_string(i);
            // Built anew because a reference member can't be pointed at other parameters. The copy
            // of the parameters lives until this repetition has been read.
            Space one{space.group, space.size, space.source, parameters, space.place,
                      space.cut,   space.from, space.to,     space.edge};
            // Moves the surrounding place, not the element's own: with a step of 40 the third
            // repetition starts 80 further.
            one.place.x.constant += step.x * float(i);
            one.place.y.constant += step.y * float(i);
            element(node, one);
        }
    }

    void element(const pugi::xml_node& node, Space space) {
        if (depth_ > maxNesting)
            throw TooLarge("elements are nested too deeply, or components use each other recursively");
        // Each repetition passes here, so a huge count is stopped as well.
        if (++elements_ > maxElements) throw TooLarge(fmt::format("more than {} elements", maxElements));
        const DepthGuard guard(depth_);
        const Attributes a(node, space.parameters);
        // The raw attribute tells that a condition was written, has() whether it holds with the
        // current parameters. A skipped element has already been counted.
        if ((node.attribute("if") && !a.has("if")) || a.has("unless")) return;
        // The Space is a copy, so frames and edge apply to this element and its content but not to
        // its siblings.
        if (a.has("frame")) std::tie(space.from, space.to) = readFrames(a.text("frame"));
        if (a.has("follow")) space.edge = readEdge(a.text("follow"));
        if (a.has("src") && !library_.hasPicture(a.text("src")))
            logError("{}: unknown picture '{}'", space.source.place(node), a.text("src"));
        const std::string_view kind = node.name();
        if (kind == "use") return use(node, a, space);
        if (kind == "frame") return frame(node, a, space);
        if (kind == "cut") return cut(node, a, space);
        if (kind == "group") return group(node, a, space);
        if (kind == "key") return;
        if (kind == "label") {
            space.group.labels[a.count("frame", 1)] = a.text("name");
            return;
        }
        const Rect area = a.place(space.place).of(space.size);
        if (kind == "text") return add(node, a, space, readText(node, a, area, space.parameters, theme_), area);
        if (kind == "input") return add(node, a, space, readInput(node, a, area, space.parameters, theme_), area);
        if (kind == "shape") return add(node, a, space, SkinPart::Canvas{}, area);
        if (kind == "picture" && isObject(node, a)) return add(node, a, space, readImage(a, area, library_), area);
        plain(node, a, space);
    }

    // Consecutive shapes share one object, unless they have attributes that need an object of their own.
    static bool isObject(const pugi::xml_node& node, const Attributes& a) {
        for (const char* word :
             {"name", "alpha", "scale", "rotation", "visible", "touch", "cover", "hit", "scroll", "mask", "tall"})
            if (a.has(word)) return true;
        return !node.child("key").empty();
    }

    void plain(const pugi::xml_node& node, const Attributes& a, const Space& space) {
        const Place place = a.place(space.place);
        const bool several = std::string_view(node.name()) == "art";
        if (!isObject(node, a)) {
            if (several) {
                Space inside = space;
                inside.place = place;
                return children(node, inside);
            }
            artOf(space).parts.push_back({readPlainPart(node.name(), a, place, library_), space.cut});
            return;
        }
        const Rect area = place.of(space.size);
        // The drawing has its own coordinates, so its shape fills wholePlace, and add() puts the
        // position on the object. Using `place` for the shape would apply it twice.
        auto art = std::make_shared<Art>(Point{area.width, area.height});
        // Also keeps artOf() from adding later shapes to this drawing.
        art->measuresSize = true;
        if (several) {
            // A temporary group: its drawings are joined into one, in order, and the group is
            // dropped.
            Group parts;
            children(node, {parts, art->size, space.source, space.parameters});
            for (SkinPart& part : parts.children) {
                const auto* one = std::get_if<std::shared_ptr<const Art>>(&part.kind);
                if (!one) throw std::runtime_error("<art> can only contain shapes");
                art->parts.insert(art->parts.end(), (*one)->parts.begin(), (*one)->parts.end());
            }
        } else {
            art->parts.push_back({readPlainPart(node.name(), a, wholePlace, library_), {}});
        }
        add(node, a, space, std::shared_ptr<const Art>(std::move(art)));
    }

    // Returns the drawing for the next plain shape. Only the last child can be continued, because
    // going back past others would change the drawing order: two boxes in a row share one Art, but
    // a text between them leads to two. Frames and edge must match, since they belong to the whole
    // object.
    Art& artOf(const Space& space) const {
        auto& children = space.group.children;
        if (!children.empty()) {
            SkinPart& last = children.back();
            const auto* art = std::get_if<std::shared_ptr<const Art>>(&last.kind);
            if (art && last.name.empty() && !(*art)->measuresSize && last.from == space.from && last.to == space.to &&
                last.edge == space.edge)
                return const_cast<Art&>(**art);
        }
        auto art = std::make_shared<Art>(space.size);
        SkinPart& part = children.emplace_back();
        part.from = space.from;
        part.to = space.to;
        part.edge = space.edge;
        part.kind = std::shared_ptr<const Art>(art);
        return *art;
    }

    template <class Kind>
    void add(const pugi::xml_node& node, const Attributes& a, const Space& space, Kind kind) {
        add(node, a, space, std::move(kind), a.place(space.place).of(space.size));
    }
    template <class Kind>
    void add(const pugi::xml_node& node, const Attributes& a, const Space& space, Kind kind, const Rect& area) {
        SkinPart part = readObject(a, area);
        if constexpr (std::is_same_v<Kind, SkinPart::Text>)
            if (!kind.size) part.initial.y -= kind.style.size;  // the position is the middle of the line
        part.from = space.from;
        part.to = space.to;
        part.edge = space.edge;
        // Comes after the correction of y and the frames, because readKeys() gets the part.
        part.keys = readKeys(node, space.parameters, part);
        part.kind = std::move(kind);
        space.group.children.push_back(std::move(part));
    }

    void cut(const pugi::xml_node& node, const Attributes& a, Space space) {
        const Place place = a.place(space.place);
        // Replaces an outer cut instead of intersecting with it. The content keeps the surrounding
        // place and isn't moved to the cut.
        space.cut = art::Body{place, readCorners(a, place)};
        children(node, space);
    }

    void frame(const pugi::xml_node& node, const Attributes& a, Space space) {
        // The number is the position among the <frame> siblings: the third is frame 3, even if one
        // before it was skipped by a condition.
        int number = 1;
        for (pugi::xml_node before = node.previous_sibling("frame"); before; before = before.previous_sibling("frame"))
            ++number;
        space.group.frames = std::max(space.group.frames, number);
        if (a.has("label")) space.group.labels[number] = a.text("label");
        space.from = space.to = number;
        children(node, space);
    }

    void group(const pugi::xml_node& node, const Attributes& a, const Space& space) {
        const Rect area = a.place(space.place).of(space.size);
        Group group = readTimeline(a);
        // The content starts with a new Space: frames, edge and position belong to the group's own
        // object, which add() creates afterwards.
        children(node, {group, {area.width, area.height}, space.source, space.parameters});
        if (group.frames == 1 && std::ranges::any_of(group.children, [](auto& child) { return child.keys.size() > 1; }))
            logError("{}: keys have no effect in a group without frames", space.source.place(node));
        if (a.has("size")) reserveSize(group, {area.width, area.height});
        group.initialLabel = a.text("rest");
        add(node, a, space, std::move(group));
    }

    void use(const pugi::xml_node& node, const Attributes& a, const Space& space) {
        if (a.has("skin")) return add(node, a, space, SkinPart::Other{a.text("skin")});
        if (!a.has("style")) return;
        // Must stay alive while its layers are read, as their Space refers to its parameters.
        const Component component = findComponent(a, space.source, theme_);
        const Place place = a.place(space.place, component.defaultSize);
        // Layers come first and the content of <use> last, thus on top. Layers see the component's
        // parameters, the content those of the place of use.
        const auto read = [&](const Space& inside) {
            for (const auto& [layer, source] : component.layers)
                children(layer, {inside.group, inside.size, *source, component.parameters, inside.place, inside.cut,
                                 inside.from, inside.to, inside.edge});
            children(node, inside);
        };
        // Without frames or attributes of its own no object is needed, so the parts go straight
        // into the surrounding group.
        if (!component.hasFrames && !isObject(node, a)) {
            Space inside = space;
            inside.place = place;
            return read(inside);
        }
        const Rect area = place.of(space.size);
        Group group = readTimeline(Attributes(component.layers.front().node, component.parameters));
        read({group, {area.width, area.height}, space.source, space.parameters});
        reserveSize(group, {area.width, area.height});
        group.initialLabel = a.text("rest");
        add(node, a, space, std::move(group), area);
    }

    struct DepthGuard {
        // The destructor counts down again, so the depth is right even after an exception that
        // children() catches.
        explicit DepthGuard(int& depth) : depth(depth) { ++depth; }
        ~DepthGuard() { --depth; }
        int& depth;
    };

    const Library& library_;
    const Theme& theme_;
    int depth_ = 0, elements_ = 0;
};

// If a skin consists of a single component with frames, the skin gets its frames. This makes the class of a button skin
// a button.
void adoptFrames(Group& skin) {
    if (skin.frames > 1 || skin.children.size() != 1) return;
    const SkinPart& only = skin.children.front();
    const auto* group = std::get_if<Group>(&only.kind);
    // The component's name and position would be lost, so it must be unnamed and at the origin.
    if (!group || group->frames == 1 || !only.name.empty() || only.initial.x != 0 || only.initial.y != 0) return;
    // Copies first, because the group is inside skin.children, which the assignment replaces.
    skin = Group(*group);
}

}  // namespace

SkinPart readSkin(const Source& source, const pugi::xml_node& skin, const Library& library) {
    static const Parameters none;
    const Attributes a(skin, none);
    SkinPart part;
    Group group;
    try {
        const Place place = a.place(wholePlace);
        // A width of half the screen gives 640, a height of half gives 360.
        const Point size{place.width.of({1280, 720}), place.height.of({1280, 720})};
        group = Reader::readTimeline(a);
        Space space{group, size, source, none};
        space.place.x = place.x;
        space.place.y = place.y;
        Reader(library).children(skin, space);
        // Comes before reserveSize(), whose background would be a second child and prevent the
        // adoption.
        adoptFrames(group);
        // Skins with a screen position keep the bounds of their content.
        if (a.has("size") && !a.has("at")) Reader::reserveSize(group, size);
    } catch (const std::exception& e) {
        logError("{}: {}", source.place(skin), e.what());
        group = Group();
        auto mark = std::make_shared<Art>(Point{240, 80});
        mark->parts.push_back(errorMarkAt(wholePlace));
        group.children.emplace_back().kind = std::shared_ptr<const Art>(std::move(mark));
    }
    const std::string name = skin.attribute("class").value();
    // Keeps what follows the last dot: "ui.Button" gives "Button". Without a dot rfind() returns
    // npos, and npos + 1 is 0, so the whole name stays.
    part.name = name.substr(name.rfind('.') + 1);
    part.kind = std::move(group);
    return part;
}

}  // namespace rt
