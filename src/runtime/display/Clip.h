#pragma once

#include "runtime/display/Container.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace rt {

// A container with a timeline: frames from 1, labels, and children that exist, move or fade by frame.
// It plays by logical frames while it stands on the stage, and begins again after its last frame. One that does so by
// itself, as decorations do, waits there for the next touch when nobody has touched the stage for a while.
// A movie inside it that comes back on a later frame begins anew.
class Clip : public Container {
public:
    // A key of a child: how it stands from `frame` on; with `glide` it moves evenly to its next one.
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
    // Frames outside the timeline are brought to its nearest end; an unknown label leaves the clip where it is.
    void gotoAndPlay(int frame);
    void gotoAndStop(int frame);
    void gotoAndPlay(std::string_view label);
    void gotoAndStop(std::string_view label);
    // From its first frame to its last, where it stays.
    void playOnce(std::function<void()> ended = {});
    // With all clips inside.
    void playAll(bool fromStart = false);
    void stopAll(bool itself = true);

    void setLabel(int frame, std::string label) { labels_[frame] = std::move(label); }
    const std::string& labelAt(int frame) const;  // of exactly this frame; empty where it has none
    int frameOf(std::string_view label) const;    // 0: no such label
    // Runs when the frame is entered, in place of the action that it had; an empty one takes it away.
    void setAction(int frame, std::function<void()> action);

    // A child that exists from frame `from` to `to` and follows its keys. Timed children lie in the order of
    // adding below all others, so a clip that has some adds its lasting ones in the same way.
    void addTimed(std::shared_ptr<DisplayObject> child, int from, int to, std::vector<Keyframe> keys = {});

    // Of a skin's group that reaches from the upper edge of the picture to the lower one: by how much it is higher than
    // drawn. What is laid into it has to follow.
    Signal<float> extraHeightChanged;

protected:
    void setStage(Stage* stage) override;

private:
    struct Track {
        std::shared_ptr<DisplayObject> child;
        std::weak_ptr<DisplayObject> below;  // the lasting child that it stands on
        int from, to;
        std::vector<Keyframe> keys;
        std::ptrdiff_t applied = -1;  // the key that the child was last put to
        bool stands = false, stoodBefore = false;
    };
    void enter(int frame);
    void act(int frame);
    void arrange();
    void beginAnew();
    void follow();

    int frames_;
    const bool plays_;  // by itself, from its first frame on
    int current_ = 1;
    bool playing_;
    std::map<int, std::string> labels_;
    std::map<int, std::function<void()>> actions_;
    std::vector<Track> tracks_;
    Scope following_;
};

}  // namespace rt
