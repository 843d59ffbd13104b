#pragma once

#include "ui/view/BaseView.h"

#include <array>
#include <cstdint>
#include <functional>

namespace korvale {

struct PlayerInfo;

// A player's stars, and empty slots for those he can still get. A new star is shot like a ball: it curls into its slot
// or bounces off the frame.
class StarRow : public BaseView {
public:
    explicit StarRow(Skin skin);

    void show(const PlayerInfo& player);
    // `place` counts from 0. When the star has arrived, `done` is called with its position.
    void score(std::int32_t place, std::function<void(rt::Point)> done);
    void miss(std::int32_t place, std::function<void(rt::Point)> done);
    void drop(std::int32_t place);  // shows the star enlarged, then shrinks it to its size

private:
    static constexpr std::size_t maxStars = 5;

    void shoot(std::int32_t place, std::function<void(rt::Point)> arrived);
    void drawTrail(rt::Point to);
    void bounce(rt::Point from);

    std::array<rt::Clip*, maxStars> stars_{};
    rt::DisplayObject &shot_ = part("shot"), &shadow_ = part("shadow"), &shine_ = part("shine"), &hit_ = part("hit");
    rt::Shape &trail_ = shape("trail"), &path_ = shape("way");
    float flown_ = 0;
    rt::Scope flying_;
};

}  // namespace korvale
