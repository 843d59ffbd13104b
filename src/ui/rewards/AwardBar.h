#pragma once

#include "data/Goods.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A box of rewards for a certain number of points.
struct AwardBox {
    std::int32_t points = 0;
    bool taken = false;
    std::vector<GoodsInfo> goods{};
};

// A progress bar with reward boxes along it. A tap on a locked box shows its content, a tap on an unlocked one emits
// `take`.
//
//     AwardBar stars_{clip("mcStars"), "个星可以获得"};
//     stars_.show(chapter.stars, {{7, false, firstGoods}, …});
//     stars_.take.connect(scope_, [this](int box) { … });
//
// Boxes are clips with three frames: locked, unlocked, taken.
class AwardBar : public BaseView {
public:
    struct Parts {
        // Names of the parts; boxes and points are numbered: "box0", "points0", …
        std::string_view box = "box", points = "points", bar = "bar";
        int first = 0;                                  // the first number in these names
        float (*share)(std::int32_t points) = nullptr;  // returns the filled fraction of the bar; null: linear
    };
    // `words` is shown after the required points in the tip of a locked box.
    AwardBar(Skin skin, std::string_view words) : AwardBar(std::move(skin), words, Parts()) {}
    AwardBar(Skin skin, std::string_view words, Parts parts);

    // If the skin has more boxes than `boxes`, the last ones are hidden.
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
