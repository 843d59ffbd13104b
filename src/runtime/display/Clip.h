#pragma once

#include "runtime/display/Container.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace rt {

// A container with a timeline: frames from 1, labels, and children that exist, move or fade by frame. It plays in
// logical frames while it is on the stage, and loops. Clips that play automatically (decorations) stop at the last
// frame while the stage is idle, and go on after the next input. A clip inside it restarts when it reappears on a later
// frame.
class Clip : public Container {
public:
    // State of a child from `frame` on. With `glide`, it is interpolated up to the next key.
    struct Keyframe {
        int frame = 1;
        float x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1;
        bool glide = false;
    };

    explicit Clip(int frames = 1, bool plays = true);

    int currentFrame() const { return current_; }
    int totalFrames() const { return frames_; }
    bool playing() const { return playing_; }

    void play();
    void stop();
    // Clamps the frame to the timeline. An unknown label leaves the clip at its frame.
    void gotoAndPlay(int frame);
    void gotoAndStop(int frame);
    void gotoAndStop(std::string_view label);
    // Plays from the first frame to the last, stops there and calls `ended`.
    void playOnce(std::function<void()> ended = {});
    // Play or stop this clip and all clips inside it.
    void playAll(bool fromStart = false);
    void stopAll(bool itself = true);

    void setLabel(int frame, std::string label) { labels_[frame] = std::move(label); }
    const std::string& labelAt(int frame) const;  // empty if this frame has no label
    int frameOf(std::string_view label) const;    // 0: unknown label
    // Sets the action that runs when the frame is entered, instead of the previous one. An empty one removes it.
    void setAction(int frame, std::function<void()> action);

    // Adds a child that exists from frame `from` to `to` and follows its keys. Timed children are drawn in the order of
    // adding, above the permanent children that exist already and below those added later.
    void addTimed(std::shared_ptr<DisplayObject> child, int from, int to, std::vector<Keyframe> keys = {});

    // Emitted for a skin group stretched between the top and bottom of the screen: its extra height over the design.
    // Code that fills the group adapts its layout.
    Signal<float> extraHeightChanged;

protected:
    void setStage(Stage* stage) override;

private:
    struct Track {
        std::shared_ptr<DisplayObject> child;
        std::weak_ptr<DisplayObject> below;  // the permanent child that it lies above
        int from, to;
        std::vector<Keyframe> keys;
        std::ptrdiff_t applied = -1;  // the key applied last
        bool exists = false, existedBefore = false;
    };
    void enter(int frame);
    void runAction(int frame);
    void updateTimedChildren();
    void restart();
    void updatePlayback();

    int frames_;
    const bool autoPlays_;
    int current_ = 1;
    bool playing_;
    std::map<int, std::string> labels_;
    std::map<int, std::function<void()>> actions_;
    std::vector<Track> tracks_;
    Scope playingScope_;
};

}  // namespace rt
