#pragma once

#include "tarnBones/AnimationData.h"
#include "tarnBones/DisplayObject.h"

#include <functional>

namespace korvale::tarn {

// Something that follows a bone of an animation. Places itself.
class IBoneRide {
public:
    virtual ~IBoneRide() = default;
    virtual void updateNode(const BoneTransform& bone, rt::Point scale, rt::Point skew) = 0;
};

// Plays a baked animation. A figure may wear others on its bones, have children that come and go with its frames, be
// followed by something, and leave a trail. Who touches it touches the container around it.
class Animation final : public DisplayObject {
public:
    explicit Animation(std::shared_ptr<const AnimationData> data, std::size_t movement = 0);

    void play();
    void stop();
    void stop(std::string_view movement, std::size_t frame = 0);  // and shows this
    // A movement that doesn't loop by itself stops on its last frame.
    void playMovement(std::string_view name, bool loop = true);
    void playNextAction();
    void synchroFrameNumber();  // begins anew

    bool isPlaying() const { return playing_; }
    const std::string& movement() const { return data_->movement(moment_.movement).name; }
    std::size_t movementID() const { return moment_.movement; }
    std::size_t frameID() const { return moment_.frame; }
    float currentTime() const { return clock_ * frameMillis; }
    const AnimationData& animationData() const { return *data_; }

    // Each time the movement is over; it begins anew then, whether it loops or not.
    std::function<void()> onLoopCallback;
    // Whenever the frame comes; so often, or always. See BoneSoundManager.
    void setPlaySound(std::function<void()> sound, std::size_t frame, int count = -1);
    bool isPerfectAnimation = true;  // parts keep the colours and blends that the animation gives them

    // What is worn instead of the layers of a kind; null takes it off. It lies on their bone, or as its wearer does.
    // Nothing can wear itself: throws std::invalid_argument.
    void addAnimationByType(int type, std::shared_ptr<Animation> equipment, bool followOwner = false);
    Animation* getAnimationByEquipType(int type) const;
    bool hasEquip() const { return !equipment_.empty(); }
    // Seen only in the frames that name it. It comes into the container around the figure, and leaves with that.
    void addInnerChild(std::shared_ptr<DisplayObject> child);
    std::weak_ptr<IBoneRide> mountMovie;
    rt::Point ridePosition() const;  // where a rider sits at first

    // So many pictures of where it was, each fading within its life; milliseconds. They move as the reference does: a
    // ground, for one, that is scrolled.
    void setShadowEffect(int count, int gap = 50, int lifetime = 200,
                         std::weak_ptr<const DisplayObject> reference = {});
    void clearShadowEffect();
    int numShadow() const { return shadowsLeft_; }  // that are still to fade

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
        rt::Rect area{};  // that it covers in the last picture, from its wearer's origin
    };

    void update() override;
    void setStage(Stage* stage) override;
    void show(std::size_t movement);
    void measure();  // by the present frame
    std::size_t lastFrame() const;
    void playFrameSound();
    bool checkHinder(rt::Point point) const;
    rt::Rect withEquipment(rt::Rect own) const;
    void ageShadows(float millis);
    void writeShadows(FrameBatches& frame);
    bool wears(const Animation& other) const;
    void renderFigure(FrameBatches& frame);
    Animation* dress(const AnimationData::Layer& layer);
    void place(Equipment& worn, const AnimationData::Node& bone);

    std::shared_ptr<const AnimationData> data_;
    AnimationData::Moment moment_;
    float clock_ = 0;  // in frames
    bool playing_ = true, loop_ = true;
    std::function<void()> sound_;
    std::size_t soundFrame_ = 0;
    int soundsLeft_ = 0;
    bool sounded_ = false;  // since its frame came
    std::map<int, Equipment> equipment_;
    std::vector<std::shared_ptr<DisplayObject>> inner_;
    std::vector<Shadow> shadows_;  // the oldest first
    int shadowsLeft_ = 0, shadowGap_ = 0, shadowLife_ = 1;
    float sinceShadow_ = 0;
    std::weak_ptr<const DisplayObject> shadowReference_;
};

}  // namespace korvale::tarn
