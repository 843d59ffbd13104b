/*
 * Keeps a node's place, look and pointer listeners within the tree. Transform setters store their
 * value and set `moved_`; settle() later turns it into `block_` and `screen_`, during repaint() or
 * on demand through settleNow(). The state of the surrounding containers arrives as an
 * InheritedState, and settle() returns the one for the next level down. Bounds, corners and look
 * are computed from `block_`, so they show the last settled transform. Touch events travel the
 * other way, from a node up through its parents.
 */
#include "tarnBones/DisplayObject.h"

#include "tarnBones/Stage.h"
#include "tarnBones/TriangleUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace korvale::tarn {
namespace {

constexpr std::size_t maxFilters = 3;

float radians(float degrees) {
    return degrees * (std::numbers::pi_v<float> / 180);
}

void requireNumbers(float x, float y) {
    // A NaN would spread through the products in place() to nodes further down. It also differs
    // from itself, so settle() would see a change each time it compares the inherited state.
    if (std::isnan(x) || std::isnan(y)) throw std::invalid_argument("position or scale is NaN");
}

}  // namespace

DisplayObject::DisplayObject() {
    // Not synchronised, so nodes have to be created on one thread.
    static std::uint32_t count = 0;
    name = fmt::format("instance{}", ++count);
}

DisplayObject::~DisplayObject() = default;

void DisplayObject::setPosition(float x, float y) {
    requireNumbers(x, y);
    position_ = {x, y};
    moved_ = true;
}

void DisplayObject::setScale(float x, float y) {
    requireNumbers(x, y);
    scale_ = {x, y};
    moved_ = true;
}

void DisplayObject::setSkew(float x, float y) {
    skew_ = {x, y};
    // With two different angles there is no single rotation, and the previous value stays.
    if (x == y) rotation_ = x;
    moved_ = true;
}

void DisplayObject::setPivot(float x, float y) {
    pivot_ = {x, y};
    moved_ = true;
}

void DisplayObject::setAlpha(float alpha) {
    alpha_ = std::clamp(alpha, 0.f, 1.f);
    // Written directly into the block, since alpha doesn't affect the geometry and needs no
    // place(). Nodes inside get it through the state that settle() returns.
    block_.alpha = around_.alpha * alpha_;
}

void DisplayObject::setVisible(bool visible) {
    visible_ = visible;
    moved_ = true;
}

void DisplayObject::setWidth(float width) {
    // Content 50 wide with a wanted width of 100 gives a scale of 2. Without content there is
    // nothing to divide by, and the scale stays.
    if (const float own = contentSize().x; own > 0) setScale(width / own, scale_.y);
}

void DisplayObject::setHeight(float height) {
    if (const float own = contentSize().y; own > 0) setScale(scale_.x, height / own);
}

void DisplayObject::reset() {
    const auto self = weak_from_this().lock();  // keeps the node alive if only its container owned it
    removeFromParent();
    setPosition(0, 0);
    setScale(1);
    setSkew(0, 0);
    setPivot(0, 0);
    setAlpha(1);
    setVisible(true);
    touchable = touchTarget = true;
    touchRect = false;
    passSpeed = 1;
    blendMode = Blend::Normal;
    // Disconnected after removeFromParent(), so a signal raised by the removal still reaches its
    // listeners.
    addedToStage.disconnectAll();
    removedFromStage.disconnectAll();
    if (touches_)
        for (auto& touch : *touches_) touch.disconnectAll();
}

void DisplayObject::removeFromParent() {
    if (parent_) parent_->removeChild(*this);
}

void DisplayObject::setStage(Stage* stage) {
    if (stage == stage_) return;
    // Compared before `stage_` is replaced. A direct change from one stage to another emits
    // neither signal, and listeners already see the new stage.
    const bool comes = !stage_, goes = !stage;
    stage_ = stage;
    moved_ = true;
    if (comes) addedToStage.emit();
    if (goes) removedFromStage.emit();
}

rt::Point DisplayObject::localToGlobal(rt::Point point) const {
    // Local points are offsets in stage pixels: the conversions shift by `screen_` but undo
    // neither scale nor rotation. This fits getBounds(), whose mapped result already includes
    // both.
    return {screen_.x + point.x, screen_.y + point.y};
}

rt::Point DisplayObject::globalToLocal(rt::Point point) const {
    return {point.x - screen_.x, point.y - screen_.y};
}

rt::Rect DisplayObject::seenArea() {
    // The visible range is 2 units wide in clip space, so 2 / 0.0025 means a stage of 800 pixels.
    // The margin keeps nodes whose blur reaches in from outside.
    const rt::Rect seen = rt::Rect{0, 0, 2 / block_.scaleX, 2 / block_.scaleY}.grown(BlurFilter::MAX_BLUR);
    const rt::Rect area = getBounds().moved(screen_.x, screen_.y).intersected(seen);
    return area.empty() ? rt::Rect{} : area;
}

bool DisplayObject::containsPoint(rt::Point point) {
    const rt::Rect area = getBounds();
    return point.x >= area.x && point.x <= area.right() && point.y >= area.y && point.y <= area.bottom();
}

rt::Point DisplayObject::mouse() const {
    if (!stage_) throw std::logic_error("no stage");
    return globalToLocal(stage_->pointer);
}

// Colours and blur.

void DisplayObject::addColorFilter(std::shared_ptr<const ColorFilter> filter) {
    // Compares pointers, so two filters with equal matrices can both be added. Whether a filter is
    // set matters only here; later changes to its matrix show up because look() reads it anew.
    if (!filter || !filter->isSet() || std::ranges::count(colours_, filter)) return;
    colours_.push_back(std::move(filter));
}

void DisplayObject::clearColorFilter(const ColorFilter* filter) {
    // Null removes all filters.
    std::erase_if(colours_, [filter](const auto& own) { return !filter || own.get() == filter; });
}

void DisplayObject::setBlurFilter(std::shared_ptr<BlurFilter> filter) {
    // A blur and a render container exclude each other: the blur is ignored here, and setting a
    // container drops an existing one.
    if (!container_) blur_ = std::move(filter);
}

void DisplayObject::setRenderContainer(std::shared_ptr<const RenderContainerData> container) {
    container_ = std::move(container);
    if (container_) blur_ = nullptr;
}

NodeLook DisplayObject::look() {
    // The returned look points into these two buffers, so it is valid until the next call of
    // look() on this node.
    colourBytes_.clear();
    blurBytes_.clear();
    if (blur_ && !container_) {
        const rt::Rect area = getBounds();
        // Has to precede write(), which stores the resulting size. A blurred node writes no colour
        // matrices.
        blur_->updateRenderFilterSize(area);
        blurBytes_.add(blendMode);
        blur_->write(blurBytes_, &area);
    } else {
        // Filters beyond `maxFilters` stay in the list unused and move up when earlier ones are
        // removed.
        for (std::size_t i = 0; i < std::min(colours_.size(), maxFilters); ++i) colourBytes_.add(colours_[i]->matrix());
    }
    return {.transform = block_,
            .colourMatrices = colourBytes_.all(),
            .blur = blurBytes_.all(),
            .blend = blendMode,
            .clip = clip_,
            .container = container_.get()};
}

void DisplayObject::setClipRect(const std::optional<rt::Rect>& area) {
    if (!stage_) return;
    // Brings `screen_` up to date, as the node or a container may have moved since the last frame.
    settleNow();
    clipTo(area ? area->moved(screen_.x, screen_.y) : area);
}

// Transform.

DisplayObject::InheritedState DisplayObject::repaint(const InheritedState& around) {
    // Settled first so that update() works with the current transform.
    const InheritedState inner = settle(around);
    update();
    return inner;
}

DisplayObject::InheritedState DisplayObject::settleNow() {
    // Climbs to the root before settling on the way back down, so pending moves of the containers
    // count too. The root reuses the state it was last given.
    return settle(parent_ ? parent_->settleNow() : around_);
}

DisplayObject::InheritedState DisplayObject::settle(const InheritedState& around) {
    // The inherited state is compared as a whole, so a change further up reaches this node without
    // marking it as moved. `around_` is stored first because place() reads it.
    if (moved_ || around != around_) {
        around_ = around;
        moved_ = false;
        place();
    }
    return {.at = screen_,
            .scale = {around.scale.x * scale_.x, around.scale.y * scale_.y},
            .skew = {std::fmod(around.skew.x + skew_.x, 360.f), std::fmod(around.skew.y + skew_.y, 360.f)},
            .scene = around.scene,
            .alpha = around.alpha * alpha_};
}

void DisplayObject::place() {
    const float kx = radians(around_.skew.x + skew_.x), ky = radians(around_.skew.y + skew_.y);
    const rt::Point all{around_.scale.x * scale_.x, around_.scale.y * scale_.y};
    block_ = {.scaleX = around_.scene.x,
              .scaleY = around_.scene.y,
              .c = std::sin(kx) * all.y,
              .d = std::cos(kx) * all.y,
              .b = -std::sin(ky) * all.x,
              .a = std::cos(ky) * all.x,
              .alpha = around_.alpha * alpha_};

    // The pivot is a fraction of the content size: 0.5 on a width of 100 gives 50.
    rt::Point from;  // the pivot, unscaled
    if (pivot_ != rt::Point{}) {
        const rt::Point size = contentSize();
        from = {pivot_.x * size.x, pivot_.y * size.y};
    }
    const rt::Point turned{from.x * std::cos(ky) + from.y * std::sin(kx),
                           from.y * std::cos(kx) - from.x * std::sin(ky)};
    // Adding `from` back keeps the pivot where it would be at scale 1. For an unrotated node at
    // 100 with a pivot of 50, scale 2 and an unscaled container at 0, the origin lands at 100 -
    // 100 + 50 = 50, and the pivot at 50 + 2 * 50 = 150.
    screen_ = {around_.at.x + position_.x * around_.scale.x - turned.x * all.x + from.x,
               around_.at.y + position_.y * around_.scale.y - turned.y * all.y + from.y};
    // Turns pixels into clip space: on a stage 800 wide, x = 0 gives -1 and x = 400 gives 0. y is
    // flipped, so the top edge is 1.
    block_.x = screen_.x * block_.scaleX - 1;
    block_.y = 1 - screen_.y * block_.scaleY;
}

void DisplayObject::setContent(const rt::Rect& bounds, const std::vector<rt::Point>* corners) {
    content_ = bounds;
    // Only the pointer is kept, so the vector has to outlive its use by this node. Null means that
    // triangles() returns nothing.
    corners_ = corners;
}

rt::Rect DisplayObject::bounds() const {
    return mapped(content_);
}

// The result always contains the origin.
rt::Rect DisplayObject::mapped(const rt::Rect& area) const {
    if (area == rt::Rect{}) return {};
    float left = 0, right = 0, top = 0, bottom = 0;
    for (const rt::Point p :
         {rt::Point{area.x, area.y}, {area.right(), area.y}, {area.right(), area.bottom()}, {area.x, area.bottom()}}) {
        // `block_` is meant for y upward, but the area has y downward, hence the minus signs; the
        // corners below already have y upward. With both skews at 90 degrees, (10, 0) becomes (0,
        // 10).
        const float x = block_.a * p.x - block_.c * p.y, y = block_.d * p.y - block_.b * p.x;
        left = std::min(left, x);
        right = std::max(right, x);
        top = std::min(top, y);
        bottom = std::max(bottom, y);
    }
    return {left, top, right - left, bottom - top};
}

std::vector<rt::Point> DisplayObject::mapped(const std::vector<rt::Point>& corners) const {
    std::vector<rt::Point> found;
    found.reserve(corners.size());
    for (const rt::Point p : corners)
        found.push_back({block_.a * p.x + block_.c * p.y, block_.b * p.x + block_.d * p.y});
    return found;
}

// Pointer.

bool DisplayObject::hitTest(rt::Point point) {
    return TriangleUtils::check(triangles(), point);
}

std::vector<rt::Point> DisplayObject::triangles() const {
    return corners_ ? mapped(*corners_) : std::vector<rt::Point>();
}

rt::Signal<TouchEvent&>& DisplayObject::on(TouchType type) {
    // Created on first use. The array is never replaced afterwards, so the returned reference
    // stays valid as long as the node lives.
    if (!touches_) touches_ = std::make_unique<std::array<rt::Signal<TouchEvent&>, 6>>();
    return (*touches_)[std::size_t(type)];
}

void DisplayObject::dispatch(TouchEvent& event) {
    const auto self = weak_from_this().lock();  // keeps the node alive if a listener removes it
    event.currentTarget = this;
    if (!event.target) event.target = this;
    // Nodes without `touchTarget` pass the event on: the outermost of them becomes the target.
    DisplayObject* last = nullptr;
    for (DisplayObject* node = event.target; node && !node->touchTarget; node = node->parent_) last = node;
    if (last) event.target = last;
    if (touches_) (*touches_)[std::size_t(event.type)].emit(event);
    // Checked after the listeners have run, as they may have removed the node or taken its parent
    // off the stage; the event then ends here.
    if (!parent_ || !parent_->stage()) return;
    // Computed from the unchanged stage position, because `at` is relative to the node that
    // currently handles the event.
    event.at = parent_->globalToLocal(event.stage);
    parent_->dispatch(event);
}

}  // namespace korvale::tarn
