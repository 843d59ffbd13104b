/*
 * Plays one moment, a movement and a frame, of shared baked data, and drives whatever hangs on the
 * figure. advanceFrame() moves the clock and picks the frame, update() then measures it and places
 * inner children and the rider, and render() writes it to the batches. Worn animations keep their
 * own data and movement, but take their frame, position and inherited state from the wearer in
 * place(), which runs again for each layer. Shadows are recorded while the clock advances and
 * written before the figure. Code that changes the moment of a stopped animation has to call
 * measure() itself, because update() measures only while playing.
 */
#include "tarnBones/Animation.h"

#include "tarnBones/DisplayObjectContainer.h"
#include "tarnBones/TriangleUtils.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>

namespace korvale::tarn {

Animation::Animation(std::shared_ptr<const AnimationData> data, std::size_t movement) : data_(std::move(data)) {
    setScale(data_->scale(), data_->scale());
    show(movement);
}

// Playback.

void Animation::show(std::size_t movement) {
    // The modulo lets playNextAction() pass one more than the last id: with 3 movements, 2 + 1
    // gives movement 0. The frame isn't named here, so it returns to its initial value.
    moment_ = {.movement = movement % data_->movementCount()};
    clock_ = 0;
    sounded_ = false;
    measure();
}

void Animation::measure() {
    const Outline& outline = data_->boundsOf(moment_);
    setSize({outline.bounds.width, outline.bounds.height});
    setContent(outline.bounds, &outline.corners);
}

std::size_t Animation::lastFrame() const {
    const std::size_t length = data_->getMovementLength(moment_.movement);
    // A movement without frames gives 0, because length - 1 would wrap round to a huge unsigned
    // number.
    return length > 0 ? length - 1 : 0;
}

void Animation::play() {
    playing_ = true;
    for (const auto& [type, worn] : equipment_) worn.animation->play();
}

void Animation::stop() {
    playing_ = false;
    for (const auto& [type, worn] : equipment_) worn.animation->stop();
}

void Animation::stop(std::string_view movement, std::size_t frame) {
    // An empty name keeps the current movement, and an unknown one gives movement 0. show() resets
    // frame and clock, so it has to come before the frame is set.
    if (!movement.empty()) show(data_->getMovementIDByName(movement));
    moment_.frame = std::min(frame, lastFrame());
    // The clock follows the frame, so that a later play() goes on from here. A request for frame 9
    // of a movement with 5 frames ends at frame 4.
    clock_ = float(moment_.frame);
    measure();
    stop();
}

void Animation::playMovement(std::string_view name, bool loop) {
    show(data_->getMovementIDByName(name));
    playing_ = true;
    loop_ = loop || data_->movement(moment_.movement).loop;
    // Equipment gets the caller's `loop`, not the combined loop_, so each animation adds the flag
    // of its own movement. It looks the name up in its own data, where the id can differ.
    for (const auto& [type, worn] : equipment_) worn.animation->playMovement(name, loop);
}

void Animation::playNextAction() {
    show(moment_.movement + 1);
    // Equipment steps on from its own movement and wraps at its own count. Neither playing_ nor
    // loop_ changes.
    for (const auto& [type, worn] : equipment_) worn.animation->playNextAction();
}

void Animation::synchroFrameNumber() {
    clock_ = 0;
    moment_.frame = 0;
}

void Animation::setPlaySound(std::function<void()> sound, std::size_t frame, int count) {
    sound_ = std::move(sound);
    soundFrame_ = frame;
    // A negative count is never used up, and 0 plays nothing.
    soundsLeft_ = count;
    sounded_ = false;
}

void Animation::playFrameSound() {
    if (moment_.frame != soundFrame_) sounded_ = false;
    // Several advances can fall into one frame: with the clock at 3.2 and then 3.6, frame 3 sounds
    // only the first time. The exchange runs only on the sound's frame, and leaving that frame
    // arms it again.
    if (moment_.frame != soundFrame_ || std::exchange(sounded_, true) || !sound_ || soundsLeft_ == 0) return;
    if (soundsLeft_ > 0) --soundsLeft_;
    const std::function<void()> sound = sound_;  // a copy, because it may set another one
    sound();
}

void Animation::advanceFrame(float frames) {
    if (!playing_) return;
    // Runs before the clock moves, so a new shadow records the frame that was shown until now.
    // Shadows of a stopped animation don't age.
    ageShadows(frames * frameMillis);
    clock_ += frames;
    // At the end the last frame is shown for this step and the clock restarts at 0. With 10
    // frames, 9.6 + 0.6 gives frame 9, and the excess 0.2 is dropped.
    if (clock_ >= float(data_->getMovementLength(moment_.movement))) {
        moment_.frame = lastFrame();
        // Needed here because update() no longer measures once playing_ is false.
        measure();
        if (!onLoopCallback && !loop_) {
            playing_ = false;
            return;
        }
        clock_ = 0;
        // In a movement with a single frame the frame number never changes, so only this arms the
        // sound again.
        sounded_ = false;
        const std::function<void()> callback = onLoopCallback;  // a copy, because it may set another one
        // Comes last because the callback may start another movement, whose clock and frame must
        // not be overwritten afterwards.
        if (callback) callback();
        return;
    }
    moment_.frame = std::size_t(clock_);
    playFrameSound();
}

void Animation::update() {
    if (playing_) measure();
    if (!inner_.empty()) {
        // The data lists children by their position in inner_, so the order of the addInnerChild()
        // calls matters.
        const std::vector<int> seen = data_->getInnerChildren(moment_);
        for (std::size_t i = 0; i < inner_.size(); ++i) {
            inner_[i]->setVisible(std::ranges::count(seen, int(i)) > 0);
            // The children belong to the figure's container, not to the figure. They move along
            // when the figure gets another container.
            if (parent() && inner_[i]->parent() != parent()) parent()->addChild(inner_[i]);
        }
    }
    // The rider gets the figure's total scale and skew: scales multiply and skews add up. A rider
    // that no longer exists is skipped.
    if (const auto rider = mountMovie.lock())
        if (const auto bone = data_->getChildNode(moment_))
            rider->updateNode(*bone, {around().scale.x * scale().x, around().scale.y * scale().y},
                              {around().skew.x + skew().x, around().skew.y + skew().y});
}

// Removes the inner children together with the animation.
void Animation::setStage(Stage* stage) {
    DisplayObject::setStage(stage);
    if (parent()) return;
    // inner_ still holds the children, so update() adds them again once the figure has a parent.
    // The loop runs over a copy, so a removal that changes inner_ can't disturb it.
    for (const auto& child : std::vector(inner_)) child->removeFromParent();
}

void Animation::addInnerChild(std::shared_ptr<DisplayObject> child) {
    child->setVisible(false);
    inner_.push_back(std::move(child));
}

rt::Point Animation::ridePosition() const {
    const auto bone = data_->getChildNode({});
    return bone ? bone->at : rt::Point{};
}

// Drawing.

rt::Rect Animation::withEquipment(rt::Rect own) const {
    for (const auto& [type, worn] : equipment_) own = own.united(worn.area);
    return own;
}

rt::Rect Animation::getMaxRect() {
    // Covers all frames of the figure's own movement, but equipment only with the area from its
    // last placement.
    return withEquipment(mapped(data_->animationMaxRect(moment_.movement)));
}

void Animation::render(FrameBatches& frame) {
    ++frame.seen.animations;
    frame.seen.equipped += hasEquip();
    frame.seen.mounted += !mountMovie.expired();
    // Written first, so they lie behind the figure. Equipment inside a blurred figure has a
    // container and therefore writes no shadows.
    if (!container_) writeShadows(frame);
    if (equipment_.empty())
        data_->write(frame, look(), moment_, isPerfectAnimation);
    else
        renderFigure(frame);
}

void Animation::addAnimationByType(int type, std::shared_ptr<Animation> equipment, bool followOwner) {
    // A cycle would make play(), render() and the other recursive calls endless. The check comes
    // before the erase, so a refused call leaves the old equipment in place.
    if (equipment && equipment->wears(*this)) throw std::invalid_argument("a figure can't wear itself");
    equipment_.erase(type);
    if (!equipment) return;
    equipment->playMovement(movement());
    equipment_[type] = {std::move(equipment), followOwner};
}

bool Animation::wears(const Animation& other) const {
    return this == &other || std::ranges::any_of(equipment_ | std::views::values,
                                                 [&](const Equipment& worn) { return worn.animation->wears(other); });
}

Animation* Animation::getAnimationByEquipType(int type) const {
    const auto at = equipment_.find(type);
    // The pointer doesn't own the animation, which can go away when this type is replaced or
    // removed.
    return at == equipment_.end() ? nullptr : at->second.animation.get();
}

void Animation::renderFigure(FrameBatches& frame) {
    const std::vector<AnimationData::Layer>& layers = data_->getEquipLayer(moment_);
    // place() only ever extends an area, so last frame's areas must be cleared. Equipment without
    // a layer in this frame then adds nothing.
    for (auto& [type, worn] : equipment_) worn.area = {};
    // The figure and its equipment are blurred as one.
    const auto blurred = hasBlurFilter() ? std::make_shared<RenderContainerData>() : nullptr;
    if (blurred) {
        // The blur needs the area before anything is drawn, so all equipment is placed once in
        // advance. The loop below places it again, now with container_ set for place() to pass on.
        for (const AnimationData::Layer& layer : layers) attachEquipment(layer);
        blurred->begin(frame, transform(), blendMode, *blur_, seenArea());
        container_ = blurred;
    }
    for (const AnimationData::Layer& layer : layers) {
        // Rendered directly after placing, because several layers can show the same equipment on
        // different bones. Layers of other types than 0 draw nothing if nothing is worn there.
        if (Animation* worn = attachEquipment(layer))
            worn->render(frame);
        else if (layer.equipType == 0)
            data_->writeLayer(frame, look(), moment_, layer, isPerfectAnimation);
    }
    if (!blurred) return;
    blurred->end(frame, clipRect());
    container_ = nullptr;
}

// Places the equipment of this type on its bone. Returns null if there is none.
Animation* Animation::attachEquipment(const AnimationData::Layer& layer) {
    const auto worn = equipment_.find(layer.equipType);
    if (worn == equipment_.end()) return nullptr;
    const std::map<int, AnimationData::Node>& bones = data_->getEquipNode(moment_);
    const auto bone = bones.find(layer.frameNodeKey);
    if (bone == bones.end()) return nullptr;
    place(worn->second, bone->second);
    return worn->second.animation.get();
}

void Animation::place(Equipment& worn, const AnimationData::Node& bone) {
    Animation& child = *worn.animation;
    const TransformBlock& own = transform();
    InheritedState around = this->around();
    around.alpha *= alpha();
    around.at = screen();
    if (worn.followOwner) {
        child.setScale(scale().x, scale().y);
        child.setSkew(skew().x, skew().y);
    } else {
        // Puts the bone's offset through the wearer's matrix, where b and c count negatively, as
        // in checkHinder(). With a = d = 2, b = c = 0 and the wearer at (100, 50), a bone at (10,
        // 5) gives (120, 60).
        around.at = {around.at.x + own.a * bone.node.at.x - own.c * bone.node.at.y,
                     around.at.y + own.d * bone.node.at.y - own.b * bone.node.at.x};
        around.scale = {around.scale.x * scale().x, around.scale.y * scale().y};
        around.skew = {around.skew.x + skew().x, around.skew.y + skew().y};
        // A flip on exactly one axis reverses the direction of skew: scale (-1, 1) turns a skew of
        // 15 into -15, while (-1, -1) leaves it.
        const float mirrored = (around.scale.x < 0) != (around.scale.y < 0) ? -1 : 1;
        child.setScale(bone.node.scale.x, bone.node.scale.y);
        child.setSkew(bone.node.skew.x * mirrored, bone.node.skew.y * mirrored);
    }
    if (colorFilters().empty() && !hasBlurFilter()) {
        // Cleared first because this runs for each layer in each frame, and the filters would pile
        // up.
        child.clearColorFilter();
        child.addColorFilter(bone.colorFilter);
    }
    // Equipment with a shorter movement keeps the frame it had: with 4 frames it doesn't follow
    // the wearer to frame 6.
    if (moment_.frame < child.data_->getMovementLength(child.moment_.movement)) child.moment_.frame = moment_.frame;
    child.setRenderContainer(container_);
    child.repaint(around);
    const rt::Point at = child.screen() - screen();
    worn.area = worn.area.united(child.getBounds().moved(at.x, at.y));
}

// Shadows.

void Animation::setShadowEffect(int count, int gap, int lifetime, std::weak_ptr<const DisplayObject> reference) {
    shadowsLeft_ = count;
    shadowGap_ = gap;
    // At least 1, because writeShadows() divides by it.
    shadowLife_ = std::max(1, lifetime);
    sinceShadow_ = 0;
    for (const auto& [type, worn] : equipment_) worn.animation->setShadowEffect(count, gap, lifetime, reference);
    // Moved only now, because the loop above still copies the reference to the equipment.
    shadowReference_ = std::move(reference);
}

void Animation::clearShadowEffect() {
    shadows_.clear();
    shadowsLeft_ = 0;
    shadowReference_.reset();
    for (const auto& [type, worn] : equipment_) worn.animation->clearShadowEffect();
}

bool Animation::leavesShadows() const {
    return shadowsLeft_ > 0 || std::ranges::any_of(equipment_ | std::views::values, [](const Equipment& worn) {
               return worn.animation->leavesShadows();
           });
}

void Animation::ageShadows(float millis) {
    if (!leavesShadows()) return;
    settleNow();  // new shadows use the positions in this frame, not in the last one
    // Equipment must be on its current bones before it records shadows of its own. It ages them
    // even if the figure itself has none left.
    if (!equipment_.empty())
        for (const AnimationData::Layer& layer : data_->getEquipLayer(moment_)) attachEquipment(layer);
    for (const auto& [type, worn] : equipment_) worn.animation->ageShadows(millis);
    if (shadowsLeft_ == 0) return;
    for (Shadow& shadow : shadows_) shadow.age += millis;
    // Each faded shadow uses up one of the count, and no more are added than are left. With a
    // count of 2, exactly two appear, even if the first fades while the second is still visible.
    shadowsLeft_ -=
        int(std::erase_if(shadows_, [this](const Shadow& shadow) { return shadow.age > float(shadowLife_); }));
    sinceShadow_ += millis;
    if (sinceShadow_ < float(shadowGap_) || int(shadows_.size()) >= shadowsLeft_) return;
    sinceShadow_ = 0;
    const auto reference = shadowReference_.lock();
    // Keeps the reference's position at this time, from which writeShadows() works out how far it
    // has moved since.
    shadows_.push_back({transform(), moment_, reference ? rt::Point{reference->x(), reference->y()} : rt::Point{}});
}

void Animation::writeShadows(FrameBatches& frame) {
    const auto reference = shadowReference_.lock();
    for (const Shadow& shadow : shadows_ | std::views::reverse) {
        NodeLook look = this->look();
        look.blur = {};
        look.blend = Blend::Normal;
        look.transform = shadow.transform;
        if (reference) {
            const rt::Point scale = reference->around().scale;
            // A reference that went from x = 100 to 90 takes the shadow 10 to the left at scale 1.
            // Without a reference the shadow stays where it was left.
            look.transform.x += (reference->x() - shadow.reference.x) * scale.x * look.transform.scaleX;
            look.transform.y -= (reference->y() - shadow.reference.y) * scale.y * look.transform.scaleY;
        }
        // Fades linearly: at an age of 50 in a lifetime of 200, three quarters of the inherited
        // alpha remain.
        look.transform.alpha = around().alpha * (1 - shadow.age / float(shadowLife_));
        data_->write(frame, look, shadow.moment, isPerfectAnimation);
    }
}

// Pointer.

bool Animation::hitTest(rt::Point point) {
    // If there are masks, they alone decide for the figure itself. The base class's triangles are
    // used because the override would add the equipment, which is tested below with its own masks.
    const bool own =
        data_->hasHinderData() ? checkHinder(point) : TriangleUtils::check(DisplayObject::triangles(), point);
    return own || std::ranges::any_of(equipment_ | std::views::values, [&](const Equipment& worn) {
               return worn.animation->hitTest(point + screen() - worn.animation->screen());
           });
}

// The masks refer to the figure without its transform.
bool Animation::checkHinder(rt::Point point) const {
    const auto mask = data_->getHinderData(moment_);
    const TransformBlock& t = transform();
    // Undoes scale and skew: at scale 2, the point (20, 10) becomes (10, 5).
    const rt::Point baked = rt::Matrix{t.a, -t.b, -t.c, t.d}.inverse() * point;
    const rt::Rect& area = data_->boundsOf(moment_).bounds;
    // A frame without a mask is never hit. The mask counts from the corner of the bounds, hence
    // the subtraction.
    return mask && area.contains(baked) && mask->isSolid({baked.x - area.x, baked.y - area.y});
}

std::vector<rt::Point> Animation::triangles() const {
    std::vector<rt::Point> all = DisplayObject::triangles();
    for (const auto& [type, worn] : equipment_) {
        // Corners are relative to their own animation, so the equipment's have to be shifted by
        // its distance from the wearer.
        const rt::Point by = worn.animation->screen() - screen();
        for (const rt::Point corner : worn.animation->triangles()) all.push_back({corner.x + by.x, corner.y - by.y});
    }
    return all;
}

void Animation::dispatch(TouchEvent& event) {
    // Set before the base class handles the event; a target that is already there stays.
    if (!event.target && parent()) event.target = parent();
    DisplayObject::dispatch(event);
}

}  // namespace korvale::tarn
