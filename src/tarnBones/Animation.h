#pragma once

#include "tarnBones/AnimationData.h"
#include "tarnBones/DisplayObject.h"

#include <functional>

namespace korvale::tarn {

// Follows a bone of an animation, and sets its own position.
class IBoneRide {
public:
    virtual ~IBoneRide() = default;
    virtual void updateNode(const BoneTransform& bone, rt::Point scale, rt::Point skew) = 0;
};

// Plays a baked animation. A figure can wear other animations on its bones, have children that are only visible in
// certain frames, be followed by an object, and leave fading shadows. Its pointer events have its container as
// target.
class Animation final : public DisplayObject {
public:
    explicit Animation(std::shared_ptr<const AnimationData> data, std::size_t movement = 0);

    void play();
    void stop();
    void stop(std::string_view movement, std::size_t frame = 0);  // and shows this frame
    // If neither `loop` nor the animation's data make it loop, the movement stops on its last frame.
    void playMovement(std::string_view name, bool loop = true);
    void playNextAction();
    void synchroFrameNumber();  // back to the first frame

    bool isPlaying() const { return playing_; }
    const std::string& movement() const { return data_->movement(moment_.movement).name; }
    std::size_t movementID() const { return moment_.movement; }
    std::size_t frameID() const { return moment_.frame; }
    float currentTime() const { return clock_ * frameMillis; }
    const AnimationData& animationData() const { return *data_; }

    // Called whenever the movement ends. If set, the movement restarts even if it doesn't loop.
    std::function<void()> onLoopCallback;
    // Called whenever `frame` is reached, `count` times or always (-1). See BoneSoundManager.
    void setPlaySound(std::function<void()> sound, std::size_t frame, int count = -1);
    bool isPerfectAnimation = true;  // parts keep the colours and blend modes of the animation

    // Wears an animation instead of the layers of this type; null removes it. It lies on the bone of these layers or,
    // with `followOwner`, moves like its wearer. Throws std::invalid_argument if a figure would wear itself.
    void addAnimationByType(int type, std::shared_ptr<Animation> equipment, bool followOwner = false);
    Animation* getAnimationByEquipType(int type) const;
    bool hasEquip() const { return !equipment_.empty(); }
    // The child is only visible in frames that list it. It is added to the figure's container, and removed with the
    // figure.
    void addInnerChild(std::shared_ptr<DisplayObject> child);
    std::weak_ptr<IBoneRide> mountMovie;
    rt::Point ridePosition() const;  // initial position of a rider

    // Leaves up to `count` copies behind, one every `gap` ms, which fade within `lifetime` ms. They move with the
    // reference, for example a scrolling ground.
    void setShadowEffect(int count, int gap = 50, int lifetime = 200,
                         std::weak_ptr<const DisplayObject> reference = {});
    void clearShadowEffect();
    int numShadow() const { return shadowsLeft_; }  // that haven't faded yet

    void advanceFrame(float frames) override;
    void render(FrameBatches& frame) override;
    rt::Rect getBounds() override { return withEquipment(bounds()); }
    rt::Rect getMaxRect() override;
    bool hitTest(rt::Point point) override;
    std::vector<rt::Point> triangles() const override;
    void dispatch(TouchEvent& event) override;

private:
    static constexpr float frameMillis = 40;

    struct Shadow {
        TransformBlock transform;
        AnimationData::Moment moment;
        rt::Point reference;
        float age = 0;
    };
    struct Equipment {
        std::shared_ptr<Animation> animation;
        bool followOwner = false;
        rt::Rect area{};  // covered area in the last frame, relative to the wearer
    };

    void update() override;
    void setStage(Stage* stage) override;
    void show(std::size_t movement);
    void measure();  // updates size and bounds for the current frame
    std::size_t lastFrame() const;
    void playFrameSound();
    bool checkHinder(rt::Point point) const;
    rt::Rect withEquipment(rt::Rect own) const;
    bool leavesShadows() const;  // itself or its equipment
    void ageShadows(float millis);
    void writeShadows(FrameBatches& frame);
    bool wears(const Animation& other) const;
    void renderFigure(FrameBatches& frame);
    Animation* attachEquipment(const AnimationData::Layer& layer);
    void place(Equipment& worn, const AnimationData::Node& bone);

    std::shared_ptr<const AnimationData> data_;
    AnimationData::Moment moment_;
    float clock_ = 0;  // in frames
    bool playing_ = true, loop_ = true;
    std::function<void()> sound_;
    std::size_t soundFrame_ = 0;
    int soundsLeft_ = 0;
    bool sounded_ = false;  // whether the sound was played for the current frame
    std::map<int, Equipment> equipment_;
    std::vector<std::shared_ptr<DisplayObject>> inner_;
    std::vector<Shadow> shadows_;  // the oldest first
    int shadowsLeft_ = 0, shadowGap_ = 0, shadowLife_ = 1;
    float sinceShadow_ = 0;
    std::weak_ptr<const DisplayObject> shadowReference_;
};

}  // namespace korvale::tarn
