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

void write(TextField& field, const SkinPart::Text& words) {
    field.setWrap(words.manyLines);
    field.setMiddle(words.middle);
    field.setEllipsis(words.cut);
    if (!words.size) {
        constexpr AutoSize sizes[] = {AutoSize::Left, AutoSize::Centre, AutoSize::Right};
        field.setAutoSize(sizes[std::size_t(words.style.align)]);
    }
    words.markup ? field.setMarkup(words.text) : field.setText(words.text);
}

// A field without a size of its own is one line high, and its place is the middle of that line.
Point boxOf(const SkinPart::Text& words) {
    return words.size.value_or(Point{0, 2 * words.style.size});
}

// A group of nothing but plain parts grows as they do, without being stretched.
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
    static float own(float size, float scale) { return scale == 0 ? 0 : size / std::abs(scale); }

    template <class F>
    bool eachPart(F act) {
        std::vector<Artwork*> parts;
        for (const auto& child : children()) parts.push_back(dynamic_cast<Artwork*>(child.get()));
        if (parts.empty() || rt::contains(parts, nullptr)) return false;
        for (Artwork* part : parts) act(*part);
        return true;
    }
};

struct Maker {
    const Library& library;
    const SkinPart& part;

    std::shared_ptr<DisplayObject> operator()(const std::shared_ptr<const Art>& art) const {
        return make<Artwork>(art);
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Text& words) const {
        auto field = make<TextField>(words.style, boxOf(words));
        field->setPosition(part.stand.x, part.stand.y);
        write(*field, words);
        return field;
    }
    std::shared_ptr<DisplayObject> operator()(const SkinPart::Input& entry) const {
        auto field = make<TextInput>(entry.words.style, boxOf(entry.words));
        field->setPrompt(entry.prompt);
        field->setAllowed(entry.allowed);
        field->setMaxLength(entry.longest);
        field->setMasked(entry.masked);
        field->setMultiline(entry.words.manyLines);
        field->setCaretColour(entry.caret);
        write(*field, entry.words);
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
        std::vector<std::shared_ptr<DisplayObject>> children;
        for (const SkinPart& child : group.children) {
            const auto& object = children.emplace_back(rt::make(child, library));
            if (child.from > 0 || !child.keys.empty())
                clip->addTimed(object, std::max(1, child.from), child.to > 0 ? child.to : group.frames, child.keys);
            else
                clip->add(object);
        }
        if (!group.rest.empty()) clip->gotoAndStop(group.rest);
        const auto neighbour = [&](const std::string& name) -> std::shared_ptr<DisplayObject> {
            if (name.empty()) return nullptr;
            for (const auto& child : children)
                if (child->name() == name) return child;
            return nullptr;
        };
        for (std::size_t i = 0; i < children.size(); ++i) {
            const SkinPart& child = group.children[i];
            if (auto mask = neighbour(child.mask)) children[i]->setMask(mask);
            if (const auto* entry = std::get_if<SkinPart::Input>(&child.kind))
                if (auto mark = neighbour(entry->focusMark)) follow(static_cast<TextInput&>(*children[i]), *mark);
        }
        return clip;
    }

    // The mark is seen while the field is typed into. It stands beside the field, and both go together.
    static void follow(TextInput& field, DisplayObject& mark) {
        mark.setVisible(false);
        const auto show = [weak = mark.weak_from_this()](bool seen) {
            if (const auto mark = weak.lock()) mark->setVisible(seen);
        };
        field.focusIn.connect([show] { show(true); });
        field.focusOut.connect([show] { show(false); });
    }

    template <class T, class... Args>
    static std::shared_ptr<T> make(Args&&... args) {
        return rt::make<T>(std::forward<Args>(args)...);
    }
};

// Where the picture shows more than the layer's design, the object keeps its distance from the picture's edge, or
// grows. It lives by signals of its own and of the stage, since only few objects do this.
void keepAtEdge(DisplayObject& object, const SkinPart& part) {
    constexpr float besideTablet = 120;  // what a picture of 4:3 shows above the design
    const auto* art = std::get_if<std::shared_ptr<const Art>>(&part.kind);
    const float usual = art ? (*art)->size.y : 0;
    struct Change {
        Point by{};
        float scale = 1;
    };
    const auto place = [&object, usual, edge = part.edge, tall = part.tall, middle = part.middle, scroll = part.scroll,
                        before = std::make_shared<Change>()] {
        const DisplayObject* layer = &object;
        while (layer->parent() && layer->parent() != object.stage()) layer = layer->parent();
        // The design stands in the middle: what one side shows beside it, the other does, too.
        const Point beside = layer == &object ? Point{} : layer->toLocal({0, 0}) * -1;
        const Point by{edge.side.x * std::max(0.0f, beside.x), edge.side.y * std::max(0.0f, beside.y)};
        const float scale = 1 + (tall - 1) * std::clamp(beside.y / besideTablet, 0.0f, 1.0f);
        const Change change{by - middle * (scale - 1), scale};
        object.setPosition(object.position() - before->by + change.by);
        if (scale != before->scale)
            object.setScale(object.scaleX() / before->scale * scale, object.scaleY() / before->scale * scale);
        *before = change;
        if (!edge.reaches) return;
        if (scroll) object.setScrollRect(Rect{scroll->x, scroll->y, scroll->width, scroll->height - 2 * by.y});
        if (auto* clip = dynamic_cast<Clip*>(&object)) clip->extraHeightChanged.emit(-2 * by.y);
        if (auto* drawing = dynamic_cast<Artwork*>(&object)) drawing->setHeight(usual - 2 * by.y);
    };
    object.enteredStage.connect([&object, place, resizes = std::make_shared<Scope>()] {
        resizes->end();
        object.stage()->resized.connect(*resizes, place);
        place();
    });
}

}  // namespace

std::shared_ptr<DisplayObject> make(const SkinPart& part, const Library& library) {
    auto object = std::visit(Maker{library, part}, part.kind);
    if (!part.name.empty()) object->setName(part.name);
    const auto* words = std::get_if<SkinPart::Text>(&part.kind);
    if (!words || words->size) object->setPosition(part.stand.x, part.stand.y);
    if (part.stand.scaleX != 1 || part.stand.scaleY != 1) object->setScale(part.stand.scaleX, part.stand.scaleY);
    if (part.stand.rotation != 0) object->setRotation(part.stand.rotation);
    if (part.stand.alpha != 1) object->setAlpha(part.stand.alpha);
    object->setVisible(part.visible);
    object->setInteractive(part.isInteractive);
    object->setCoversStage(part.coversStage);
    if (part.hit) object->setHitArea(part.hit);
    if (part.scroll) object->setScrollRect(part.scroll);
    if (part.edge != SkinPart::Edge{} || part.tall != 1) keepAtEdge(*object, part);
    return object;
}

}  // namespace rt
