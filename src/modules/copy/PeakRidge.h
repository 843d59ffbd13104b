#pragma once

#include "ui/view/BaseView.h"

#include <memory>
#include <vector>

namespace korvale {

// The mountains of the peak duel. The player's flag flies on the summits that are beaten, the ball lies on the next
// one, the rest stands in the mist, and a searchlight rests on the one that is chosen.
class PeakRidge : public BaseView {
public:
    struct Summit {
        bool beaten = false, locked = false;
        friend bool operator==(const Summit&, const Summit&) = default;
    };

    // Where the ball lies: on the first summit that is open and not beaten, else at the foot of the last flag.
    struct BallPlace {
        int summit = -1;  // none
        bool atFlag = false;
        friend bool operator==(const BallPlace&, const BallPlace&) = default;
    };

    explicit PeakRidge(Skin skin);
    ~PeakRidge() override;

    static float topOf(int index);  // where a summit ends
    static BallPlace ballPlace(const std::vector<Summit>& summits);

    // With `won`, the player sees how a flag goes up and the ball flies on.
    void show(const std::vector<Summit>& summits, bool won);
    void choose(int index);
    void slideTo(float position);  // of the list that stands before it
    int ballAt() const { return ballPlace_.summit; }

private:
    struct Mountain;
    void paint();
    void moveBall(bool flies);

    std::vector<Summit> summits_;
    std::vector<std::unique_ptr<Mountain>> mountains_;
    rt::DisplayObject &far_ = part("far"), &near_ = part("near"), &light_ = part("near/light");
    rt::DisplayObject& ball_ = part("near/ball");
    BallPlace ballPlace_;
    float flown_ = 0;  // of the ball's way, up to 1
    int chosen_ = -1;
};

}  // namespace korvale
