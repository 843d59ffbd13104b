/*
 * Ties a view to its skin, which it holds by shared pointer, so that the skin survives removal
 * from the display tree for as long as the view exists.
 */
#include "ui/view/BaseView.h"

#include "runtime/skin/Library.h"

namespace korvale {

Skin::Skin(std::string_view className) : clip_(rt::library().skin(className)) {}

Skin::Skin(rt::Clip& part) : clip_(std::static_pointer_cast<rt::Clip>(part.shared_from_this())) {}

BaseView::BaseView(Skin skin) : skin_(skin.clip()), children_(*skin_) {
    setSize();
}

BaseView::~BaseView() {
    // The scope ends first, so that nothing bound to it runs during the removal.
    scope_.end();
    removeFromParent();
}

void BaseView::setSize(float width, float height) {
    // Each side is decided separately: setSize(50) sets the width and measures the height.
    sizeRect_ = {0, 0, width < 0 ? skin_->width() : width, height < 0 ? skin_->height() : height};
}

void BaseView::addChild(const BaseView& child) {
    content().add(child.content().shared_from_this());
}

void BaseView::placeIn(rt::Container& holder) {
    setPosition(0, 0);
    holder.add(content().shared_from_this());
}

rt::Clip& BaseView::clip(std::string_view path) {
    rt::Clip& found = children_.clip(path);
    found.stop();
    return found;
}

}  // namespace korvale
