#pragma once

#include "data/Goods.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A box of goods for who has reached so many points.
struct AwardBox {
    std::int32_t points = 0;
    bool taken = false;
    std::vector<GoodsInfo> goods{};
};

// A bar of points with award boxes along it. A tap on a box that isn't reached yet shows what it holds; one that waits
// is taken.
//
//     AwardBar stars_{clip("mcStars"), "个星可以获得"};
//     stars_.show(chapter.stars, {{7, false, firstGoods}, …});
//     stars_.take.connect(scope_, [this](int box) { … });
//
// Boxes are clips with three frames: locked, to be taken, taken.
class AwardBar : public BaseView {
public:
    struct Parts {
        std::string_view box = "box", points = "points", bar = "bar";  // "box0", "points0", …
        int first = 0;                                                 // the number in the first names
        float (*share)(std::int32_t points) = nullptr;  // how much of the bar they fill; null: it is even
    };
    // `words` follow the points that must be reached.
    AwardBar(Skin skin, std::string_view words) : AwardBar(std::move(skin), words, Parts()) {}
    AwardBar(Skin skin, std::string_view words, Parts parts);

    // Where there are fewer boxes than places, the last ones stay empty.
    void show(std::int32_t reached, std::vector<AwardBox> boxes);
    std::int32_t reached() const { return reached_; }
    const std::vector<AwardBox>& boxes() const { return boxes_; }

    rt::Signal<int> take;

private:
    struct Place {
        rt::Clip* box;
        rt::TextField* points;
    };
    void tap(int index);

    float shareOf(std::int32_t points) const;

    std::string words_;
    float (*const share_)(std::int32_t points);
    std::vector<Place> places_;
    rt::DisplayObject& bar_;
    std::int32_t reached_ = 0;
    std::vector<AwardBox> boxes_;
};

}  // namespace korvale
