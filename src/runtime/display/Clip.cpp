#include "runtime/display/Clip.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <utility>

namespace rt {
namespace {
template <class F>
void eachClip(Container& root, F act) {
    const std::vector<std::shared_ptr<DisplayObject>> stood(root.children().begin(), root.children().end());
    for (auto& child : stood) {
        if (auto* clip = dynamic_cast<Clip*>(child.get())) act(*clip);
        if (auto* container = dynamic_cast<Container*>(child.get())) eachClip(*container, act);
    }
}

Clip::Keyframe between(const Clip::Keyframe& a, const Clip::Keyframe& b, int frame) {
    const float t = float(frame - a.frame) / float(b.frame - a.frame);
    const auto mix = [t](float from, float to) { return from + (to - from) * t; };
    return {frame,
            mix(a.x, b.x),
            mix(a.y, b.y),
            mix(a.scaleX, b.scaleX),
            mix(a.scaleY, b.scaleY),
            mix(a.rotation, b.rotation),
            mix(a.alpha, b.alpha),
            true};
}
}  // namespace

Clip::Clip(int frames, bool plays) : frames_(std::max(1, frames)), plays_(plays), playing_(plays) {}

void Clip::play() {
    playing_ = true;
    follow();
}

void Clip::stop() {
    playing_ = false;
    following_.end();
}

void Clip::gotoAndPlay(int frame) {
    play();
    enter(frame);
}

void Clip::gotoAndStop(int frame) {
    stop();
    enter(frame);
}

void Clip::gotoAndPlay(std::string_view label) {
    const int frame = frameOf(label);
    gotoAndPlay(frame > 0 ? frame : current_);
}

void Clip::gotoAndStop(std::string_view label) {
    const int frame = frameOf(label);
    gotoAndStop(frame > 0 ? frame : current_);
}

void Clip::playOnce(std::function<void()> ended) {
    setAction(frames_, [this, ended = std::move(ended)] {
        stop();
        if (ended) ended();
    });
    gotoAndPlay(1);
    if (frames_ == 1) act(1);  // it stood on its last one already
}

void Clip::playAll(bool fromStart) {
    const auto start = [fromStart](Clip& clip) { fromStart ? clip.gotoAndPlay(1) : clip.play(); };
    start(*this);
    eachClip(*this, start);
}

void Clip::stopAll(bool itself) {
    if (itself) stop();
    eachClip(*this, [](Clip& clip) { clip.stop(); });
}

const std::string& Clip::labelAt(int frame) const {
    static const std::string none;
    const auto at = labels_.find(frame);
    return at == labels_.end() ? none : at->second;
}

int Clip::frameOf(std::string_view label) const {
    const auto at = std::find_if(labels_.begin(), labels_.end(), [&](auto& l) { return l.second == label; });
    return at == labels_.end() ? 0 : at->first;
}

void Clip::setAction(int frame, std::function<void()> action) {
    if (action)
        actions_[frame] = std::move(action);
    else
        actions_.erase(frame);
}

void Clip::addTimed(std::shared_ptr<DisplayObject> child, int from, int to, std::vector<Keyframe> keys) {
    std::stable_sort(keys.begin(), keys.end(), [](const Keyframe& a, const Keyframe& b) { return a.frame < b.frame; });
    std::weak_ptr<DisplayObject> below;
    for (const auto& lasting : children())
        if (std::ranges::none_of(tracks_, [&](const Track& t) { return t.child == lasting; })) below = lasting;
    tracks_.push_back({std::move(child), below, from, to, std::move(keys)});
    arrange();
}

void Clip::setStage(Stage* stage) {
    Container::setStage(stage);
    follow();
}

// Only a clip that plays on the stage takes part in the frames.
void Clip::follow() {
    following_.end();
    if (playing_ && frames_ > 1 && onStage())
        frames().every(following_, [this] {
            if (current_ < frames_) return enter(current_ + 1);
            if (!(plays_ && stage()->isIdle())) enter(1);
        });
}

void Clip::enter(int frame) {
    frame = std::clamp(frame, 1, frames_);
    if (frame == current_) return;
    current_ = frame;
    const auto keep = weak_from_this().lock();
    arrange();
    act(frame);
}

void Clip::act(int frame) {
    const auto at = actions_.find(frame);
    if (at == actions_.end()) return;
    const auto action = at->second;  // it may put another in its place
    guarded(action);
}

void Clip::arrange() {
    std::size_t above = 0;  // where the next timed child belongs
    std::vector<std::shared_ptr<DisplayObject>> back;
    for (Track& track : tracks_) {
        DisplayObject& child = *track.child;
        const bool stood = std::exchange(track.stands, current_ >= track.from && current_ <= track.to);
        if (!track.stands) {
            if (child.parent() == this) remove(child);
            track.applied = -1;
            continue;
        }
        if (const auto below = track.below.lock(); below && below->parent() == this)
            above = std::max(above, static_cast<std::size_t>(indexOf(*below)) + 1);
        if (!stood) {
            insert(track.child, std::min(above, count()));
            if (std::exchange(track.stoodBefore, true)) back.push_back(track.child);
        }
        if (child.parent() != this) continue;  // code has taken it out
        above = static_cast<std::size_t>(std::max(0, indexOf(child))) + 1;
        const auto next = std::upper_bound(track.keys.begin(), track.keys.end(), current_,
                                           [](int f, const Keyframe& k) { return f < k.frame; });
        if (next == track.keys.begin()) continue;
        const Keyframe& last = *(next - 1);
        const bool glides = last.glide && next != track.keys.end();
        // A child that rests stays where code has put it until its next key.
        if (std::exchange(track.applied, &last - track.keys.data()) == &last - track.keys.data() && !glides) continue;
        const Keyframe now = glides ? between(last, *next, current_) : last;
        child.setPosition(now.x, now.y);
        child.setScale(now.scaleX, now.scaleY);
        child.setRotation(now.rotation);
        child.setAlpha(now.alpha);
    }
    for (const auto& child : back) {
        if (auto* clip = dynamic_cast<Clip*>(child.get())) clip->beginAnew();
        if (auto* container = dynamic_cast<Container*>(child.get()))
            eachClip(*container, [](Clip& clip) { clip.beginAnew(); });
    }
}

void Clip::beginAnew() {
    if (plays_) gotoAndPlay(1);
}

}  // namespace rt
