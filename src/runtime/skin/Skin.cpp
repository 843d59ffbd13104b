/*
 * Builds a tree of display objects from the description of a skin. make() lets a visitor create
 * the object for the part's kind, recursing for groups, and then applies the common properties
 * such as position, scale and visibility. Masks and focus marks refer to siblings by name, so they
 * are connected once the siblings exist. Anchored objects get handlers that move or stretch them
 * when they enter the stage and when it is resized.
 */
#include "runtime/skin/Skin.h"

#include "runtime/base/Contains.h"
#include "runtime/display/Picture.h"
#include "runtime/display/Shape.h"
#include "runtime/display/Stage.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextInput.h"

#include <algorithm>
#include <cmath>

namespace rt {
namespace {

void write(TextField& field, const SkinPart::Text& text) {
    field.setWrap(text.manyLines);
    field.setMiddle(text.middle);
    field.setEllipsis(text.cut);
    if (!text.size) {
        constexpr AutoSize sizes[] = {AutoSize::Left, AutoSize::Centre, AutoSize::Right};
        field.setAutoSize(sizes[std::size_t(text.style.align)]);
    }
    text.markup ? field.setMarkup(text.text) : field.setText(text.text);
}

// A field without a size is one line high, and its position is the middle of that line.
Point boxOf(const SkinPart::Text& text) {
    // With a style size of 20 the box is 40 high, and its middle lies 20 below its top.
    return text.size.value_or(Point{0, 2 * text.style.size});
}

// A group that contains only Artwork resizes its parts instead of scaling them.
class SkinClip final : public Clip {
public:
    using Clip::Clip;

    void setWidth(float width) override {
        if (!eachPart([&](Artwork& part) { part.setWidth(own(width, scaleX())); })) Clip::setWidth(width);
    }
    void setHeight(float height) override {
        if (!eachPart([&](Artwork& part) { part.setHeight(own(height, scaleY())); })) Clip::setHeight(height);
    }

private:
    // Converts a size in the parent's units to the group's own: 100 at a scale of -2 gives 50. A
    // scale of 0 gives 0 instead of a division by zero.
    static float own(float size, float scale) { return scale == 0 ? 0 : size / std::abs(scale); }

    template <class F>
    bool eachPart(F resize) {
        // All or nothing: one child that isn't an Artwork leaves a null pointer here, and then
        // none is resized and the caller scales the whole group. An empty group is scaled too.
        std::vector<Artwork*> parts;
        for (const auto& child : children()) parts.push_back(dynamic_cast<Artwork*>(child.get()));
        if (parts.empty() || rt::contains(parts, nullptr)) return false;
        for (Artwork* part : parts) resize(*part);
        return true;
    }
};

struct Maker {
    const Library& library;
    const SkinPart& part;

    std::shared_ptr<DisplayObject> operator()(const std::shared_ptr<const Art>& art) const {
        return make<Artwork>(art);
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Text& text) const {
        auto field = make<TextField>(text.style, boxOf(text));
        // make() doesn't set the position of a text without a size again, so it has to be set
        // here.
        field->setPosition(part.initial.x, part.initial.y);
        write(*field, text);
        return field;
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Input& input) const {
        auto field = make<TextInput>(input.text.style, boxOf(input.text));
        field->setPrompt(input.prompt);
        field->setAllowed(input.allowed);
        field->setMaxLength(input.maxLength);
        field->setMasked(input.masked);
        field->setMultiline(input.text.manyLines);
        field->setCaretColour(input.caret);
        write(*field, input.text);
        return field;
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Image& image) const {
        auto picture = make<Picture>(image.image);
        picture->setBox(image.size);
        return picture;
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Canvas&) const { return make<Shape>(); }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Other& other) const { return library.skin(other.name); }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Group& group) const {
        auto clip = make<SkinClip>(group.frames, group.plays);
        for (const auto& [frame, label] : group.labels) clip->setLabel(frame, label);
        // Has the same order as group.children, so that the second loop can pair both by index.
        std::vector<std::shared_ptr<DisplayObject>> children;
        for (const SkinPart& child : group.children) {
            const auto& object = children.emplace_back(rt::make(child, library));
            // A start of 0 becomes frame 1 and an end of 0 the last frame: from 5 to 0 in a group
            // of 12 frames means 5 to 12.
            if (child.from > 0 || !child.keys.empty())
                clip->addTimed(object, std::max(1, child.from), child.to > 0 ? child.to : group.frames, child.keys);
            else
                clip->add(object);
        }
        if (!group.initialLabel.empty()) clip->gotoAndStop(group.initialLabel);
        const auto neighbour = [&](const std::string& name) -> std::shared_ptr<DisplayObject> {
            if (name.empty()) return nullptr;
            for (const auto& child : children)
                if (child->name() == name) return child;
            return nullptr;
        };
        // A second pass, because a mask or mark may come after the object that names it. Unknown
        // names are ignored.
        for (std::size_t i = 0; i < children.size(); ++i) {
            const SkinPart& child = group.children[i];
            if (auto mask = neighbour(child.mask)) children[i]->setMask(mask);
            if (const auto* input = std::get_if<SkinPart::Input>(&child.kind))
                if (auto mark = neighbour(input->focusMark))
                    showWithFocus(static_cast<TextInput&>(*children[i]), *mark);
        }
        return clip;
    }

    // Shows the mark while the field has the focus. Both are siblings, so they are destroyed together.
    static void showWithFocus(TextInput& field, DisplayObject& mark) {
        mark.setVisible(false);
        // The handlers hold the mark weakly, so they neither keep it alive nor use it after its
        // end.
        const auto show = [weak = mark.weak_from_this()](bool visible) {
            if (const auto mark = weak.lock()) mark->setVisible(visible);
        };
        field.focusIn.connect([show] { show(true); });
        field.focusOut.connect([show] { show(false); });
    }

    template <class T, class... Args>
    static std::shared_ptr<T> make(Args&&... args) {
        return rt::make<T>(std::forward<Args>(args)...);
    }
};

// Anchors an object to the screen edge if the screen shows more than the layer's design: moves or stretches it. The
// state is kept in signal handlers, not in a member, because only few objects need it.
void anchorToEdge(DisplayObject& object, const SkinPart& part) {
    const auto* art = std::get_if<std::shared_ptr<const Art>>(&part.kind);
    const float designHeight = art ? (*art)->size.y : 0;
    struct Change {
        Point by{};
        float scale = 1;
    };
    // `before` is shared because the signal's copy of this function and the one called directly
    // must know the same last change.
    const auto place = [&object, designHeight, edge = part.edge, tall = part.tall, middle = part.middle,
                        scroll = part.scroll, before = std::make_shared<Change>()] {
        const DisplayObject* layer = &object;
        while (layer->parent() && layer->parent() != object.stage()) layer = layer->parent();
        // The design is centred, so both sides show the same extra size.
        const Point extra = layer == &object ? Point{} : layer->toLocal({0, 0}) * -1;
        // When the screen's corner is at (0, -60) in the layer, extra is (0, 60): a side.y of 1
        // moves the object down by 60, -1 up by 60. A screen that shows less doesn't move it.
        const Point by{edge.side.x * std::max(0.0f, extra.x), edge.side.y * std::max(0.0f, extra.y)};
        // With tall 1.2 and 60 extra, tallness is 0.5 and the scale 1.1. Subtracting middle * 0.1
        // from the offset keeps that point in place.
        const float scale = 1 + (tall - 1) * tallness(extra.y);
        const Change change{by - middle * (scale - 1), scale};
        // Takes back the last change before applying the new one, so that resizes don't add up and
        // moves made by other code are kept.
        object.setPosition(object.position() - before->by + change.by);
        if (scale != before->scale)
            object.setScale(object.scaleX() / before->scale * scale, object.scaleY() / before->scale * scale);
        *before = change;
        // For "top bottom" side.y is -1: with 60 extra, by.y is -60, so the object starts 60
        // higher and becomes 120 taller.
        if (!edge.stretches) return;
        if (scroll) object.setScrollRect(Rect{scroll->x, scroll->y, scroll->width, scroll->height - 2 * by.y});
        if (auto* clip = dynamic_cast<Clip*>(&object)) clip->extraHeightChanged.emit(-2 * by.y);
        if (auto* drawing = dynamic_cast<Artwork*>(&object)) drawing->setHeight(designHeight - 2 * by.y);
    };
    object.enteredStage.connect([&object, place, resizes = std::make_shared<Scope>()] {
        // Drops the connection of an earlier stay on the stage, which would otherwise remain
        // beside the new one.
        resizes->end();
        object.stage()->resized.connect(*resizes, place);
        place();
    });
}

}  // namespace

std::shared_ptr<DisplayObject> make(const SkinPart& part, const Library& library) {
    auto object = std::visit(Maker{library, part}, part.kind);
    if (!part.name.empty()) object->setName(part.name);
    const auto* text = std::get_if<SkinPart::Text>(&part.kind);
    if (!text || text->size) object->setPosition(part.initial.x, part.initial.y);
    if (part.initial.scaleX != 1 || part.initial.scaleY != 1)
        object->setScale(part.initial.scaleX, part.initial.scaleY);
    if (part.initial.rotation != 0) object->setRotation(part.initial.rotation);
    if (part.initial.alpha != 1) object->setAlpha(part.initial.alpha);
    object->setVisible(part.visible);
    object->setInteractive(part.isInteractive);
    object->setCoversStage(part.coversStage);
    if (part.hit) object->setHitArea(part.hit);
    if (part.scroll) object->setScrollRect(part.scroll);
    // Only connects handlers; the offsets are added to the position and scale set above once the
    // object enters the stage.
    if (part.edge != SkinPart::Edge{} || part.tall != 1) anchorToEdge(*object, part);
    return object;
}

}  // namespace rt
