#pragma once

#include "ui/view/BaseView.h"

#include <memory>
#include <vector>

namespace korvale {

// The mountains of the peak duel, with a summit for each club. Beaten summits have a flag, the ball marks the next one,
// the others are in fog. A searchlight points at the selected one.
class PeakRidge : public BaseView {
public:
    struct Summit {
        bool beaten = false, locked = false;
        friend bool operator==(const Summit&, const Summit&) = default;
    };

    // Position of the ball: on the first summit that is unlocked and not beaten, else at the last flag.
    struct BallPlace {
        int summit = -1;  // none
        bool atFlag = false;
        friend bool operator==(const BallPlace&, const BallPlace&) = default;
    };

    explicit PeakRidge(Skin skin);
    ~PeakRidge() override;

    static float topOf(int index);  // y of the summit
    static BallPlace ballPlace(const std::vector<Summit>& summits);

    // With `won`, animates the new flag and the ball.
    void show(const std::vector<Summit>& summits, bool won);
    void choose(int index);
    void slideTo(float position);  // `position`: of the list in front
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
    float flown_ = 0;  // fraction of the ball's path
    int chosen_ = -1;
};

}  // namespace korvale
