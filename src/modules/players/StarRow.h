#pragma once

#include "ui/view/BaseView.h"

#include <array>
#include <cstdint>
#include <functional>

namespace korvale {

struct PlayerInfo;

// The stars that a player has, and the places of those that he can still win. The next one is a shot: it curls into its
// place, or comes back off the frame.
class StarRow : public BaseView {
public:
    explicit StarRow(Skin skin);

    void show(const PlayerInfo& player);
    // `place` counts from 0; `told` when it has been hit, and where that is.
    void score(std::int32_t place, std::function<void(rt::Point)> told);
    void miss(std::int32_t place, std::function<void(rt::Point)> told);
    void drop(std::int32_t place);  // it comes down to its size

private:
    static constexpr std::size_t most = 5;

    void shoot(std::int32_t place, std::function<void(rt::Point)> arrived);
    void drawTrail(rt::Point to);
    void bounce(rt::Point from);

    std::array<rt::Clip*, most> stars_{};
    rt::DisplayObject &shot_ = part("shot"), &shadow_ = part("shadow"), &shine_ = part("shine"), &hit_ = part("hit");
    rt::Shape &trail_ = shape("trail"), &way_ = shape("way");
    float flown_ = 0;
    rt::Scope flying_;
};

}  // namespace korvale
