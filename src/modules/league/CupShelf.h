#pragma once

#include "ui/view/BaseView.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A cup on a shelf. Its animation plays if `count` exceeds `before`, the number already seen.
struct ShelfCup {
    std::string name, place;       // "西班牙金杯", "职业联赛冠军"
    std::string picture, outline;  // the outline is shown if there is no cup
    std::uint32_t count = 0, before = 0;
};

// A slot of the cabinet, lit and lined with cloth once it has a cup.
class CupPlace : public BaseView {
public:
    using BaseView::BaseView;

    void show(const ShelfCup& cup, int cloth);

private:
    void rest(std::uint32_t count);
    void bring(std::uint32_t count);

    rt::Scope coming_;
};

// The inside of the cabinet: the four cups of a league, or the three cups for clubs of all leagues.
class CupShelf : public BaseView {
public:
    explicit CupShelf(Skin skin);

    void show(const std::vector<ShelfCup>& cups, int cloth);  // `cloth`: frame of the slots' cloth

private:
    std::vector<std::unique_ptr<CupPlace>> league_, first_;
};

}  // namespace korvale
