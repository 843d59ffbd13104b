/*
 * Runs a timeline. While a clip plays on the stage, a frame callback held by playingScope_ moves
 * it on. Changes of the frame go through enter(), which updates the timed children first and then
 * runs the frame's action. Tracks place their children among the permanent ones and apply
 * keyframes to them. Actions and listeners may call back into the clip or change the tree, so the
 * code works on copies and checks the parent again after inserting.
 */
#include "runtime/display/Clip.h"

#include "runtime/Frames.h"
#include "runtime/display/Stage.h"

#include <algorithm>
#include <utility>

namespace rt {
namespace {
// Visits a clip before the clips inside it, and looks through plain containers too. The copy keeps
// the children alive if a visit changes the tree.
template <class F>
void eachClip(Container& root, F visit) {
    const std::vector<std::shared_ptr<DisplayObject>> children(root.children().begin(), root.children().end());
    for (auto& child : children) {
        if (auto* clip = dynamic_cast<Clip*>(child.get())) visit(*clip);
        if (auto* container = dynamic_cast<Container*>(child.get())) eachClip(*container, visit);
    }
}

// Needs b.frame > a.frame. From x 0 at frame 5 to x 100 at frame 15, frame 8 gives t = 0.3 and x =
// 30.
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

Clip::Clip(int frames, bool plays) : frames_(std::max(1, frames)), autoPlays_(plays), playing_(plays) {}

void Clip::play() {
    playing_ = true;
    updatePlayback();
}

void Clip::stop() {
    playing_ = false;
    playingScope_.end();
}

void Clip::gotoAndPlay(int frame) {
    // Comes first, so that a stop() in the frame's action has the last word.
    play();
    enter(frame);
}

void Clip::gotoAndStop(int frame) {
    stop();
    enter(frame);
}

void Clip::gotoAndStop(std::string_view label) {
    const int frame = frameOf(label);
    // For an unknown label, enter() gets the current frame and does nothing, but the clip still
    // stops.
    gotoAndStop(frame > 0 ? frame : current_);
}

void Clip::playOnce(std::function<void()> ended) {
    // Replaces the last frame's action and stays set, so later entries into that frame stop the
    // clip too and call `ended` again.
    setAction(frames_, [this, ended = std::move(ended)] {
        stop();
        if (ended) ended();
    });
    gotoAndPlay(1);
    if (frames_ == 1) runAction(1);  // gotoAndPlay() runs no action if the frame is already the current one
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
    // Stable, so that of two keys with the same frame the one given last applies.
    std::stable_sort(keys.begin(), keys.end(), [](const Keyframe& a, const Keyframe& b) { return a.frame < b.frame; });
    std::weak_ptr<DisplayObject> below;
    // Ends with the topmost child that no track owns, or null if there is none.
    for (const auto& permanent : children())
        if (std::ranges::none_of(tracks_, [&](const Track& t) { return t.child == permanent; })) below = permanent;
    tracks_.push_back({std::move(child), below, from, to, std::move(keys)});
    updateTimedChildren();
}

void Clip::setStage(Stage* stage) {
    Container::setStage(stage);
    updatePlayback();
}

// Listens to the frames only while the clip plays and is on the stage.
void Clip::updatePlayback() {
    // Ending the scope first keeps a second play() from adding a second callback.
    playingScope_.end();
    if (playing_ && frames_ > 1 && onStage())
        frames().every(playingScope_, [this] {
            if (current_ < frames_) return enter(current_ + 1);
            if (!(autoPlays_ && stage()->isIdle())) enter(1);
        });
}

void Clip::enter(int frame) {
    frame = std::clamp(frame, 1, frames_);
    if (frame == current_) return;
    current_ = frame;
    // Holds the clip, because a listener or the action may drop the last other reference to it.
    const auto keep = weak_from_this().lock();
    updateTimedChildren();
    runAction(frame);
}

void Clip::runAction(int frame) {
    const auto at = actions_.find(frame);
    if (at == actions_.end()) return;
    const auto action = at->second;  // copied, because it may replace itself
    guarded(action);
}

void Clip::updateTimedChildren() {
    std::size_t above = 0;  // the index of the next timed child
    std::vector<std::shared_ptr<DisplayObject>> reappeared;
    for (Track& track : tracks_) {
        DisplayObject& child = *track.child;
        const bool existed = std::exchange(track.exists, current_ >= track.from && current_ <= track.to);
        if (!track.exists) {
            if (child.parent() == this) remove(child);
            // Makes the current key apply again when the child reappears.
            track.applied = -1;
            continue;
        }
        // With `below` at index 2, the child goes to index 3 or higher.
        if (const auto below = track.below.lock(); below && below->parent() == this)
            above = std::max(above, static_cast<std::size_t>(indexOf(*below)) + 1);
        if (!existed) {
            insert(track.child, std::min(above, count()));
            if (std::exchange(track.existedBefore, true)) reappeared.push_back(track.child);
        }
        if (child.parent() != this) continue;  // removed by code
        above = static_cast<std::size_t>(std::max(0, indexOf(child))) + 1;
        // Finds the first key after the current frame. With keys at 1, 10 and 20, frame 12 gives
        // 20, so the key at 10 applies.
        const auto next = std::upper_bound(track.keys.begin(), track.keys.end(), current_,
                                           [](int f, const Keyframe& k) { return f < k.frame; });
        if (next == track.keys.begin()) continue;
        const Keyframe& last = *(next - 1);
        const bool glides = last.glide && next != track.keys.end();
        // Between keys, code may move a child that isn't interpolated.
        if (std::exchange(track.applied, &last - track.keys.data()) == &last - track.keys.data() && !glides) continue;
        const Keyframe now = glides ? between(last, *next, current_) : last;
        child.setPosition(now.x, now.y);
        child.setScale(now.scaleX, now.scaleY);
        child.setRotation(now.rotation);
        child.setAlpha(now.alpha);
    }
    // Restarted after the loop, because restart() can run actions, and these may change tracks_
    // through addTimed().
    for (const auto& child : reappeared) {
        if (auto* clip = dynamic_cast<Clip*>(child.get())) clip->restart();
        if (auto* container = dynamic_cast<Container*>(child.get()))
            eachClip(*container, [](Clip& clip) { clip.restart(); });
    }
}

void Clip::restart() {
    if (autoPlays_) gotoAndPlay(1);
}

}  // namespace rt
