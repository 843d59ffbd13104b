#pragma once

#include "data/Goods.h"
#include "ui/celebration/CelebrationLight.h"
#include "ui/cells/ItemCell.h"
#include "ui/image/PictureSlot.h"

#include <memory>
#include <vector>

namespace korvale {

class CelebrationStage;

// Goods that fall onto the stage of joy, the best one last: one alone as large as can be, others in a row or two. Takes
// no touches.
class CelebrationGoods {
public:
    static constexpr std::size_t most = 12;    // that have room, in two rows
    static constexpr float rowsScale = 1.28f;  // of their cells

    CelebrationGoods(rt::Container& holder, std::vector<GoodsInfo> goods);
    ~CelebrationGoods();

    void fall(CelebrationStage& stage);

    static CelebrationLight lightOf(
        const std::vector<GoodsInfo>& goods);  // of the best player or piece; things have none

private:
    class Thing;
    struct Piece {
        std::shared_ptr<rt::Container> holder;  // around the middle
        std::unique_ptr<BaseView> ground{}, view{};
        rt::Point at;
        float scale = 1;
    };
    void addThing(const GoodsInfo& goods);
    void addCell(const GoodsInfo& goods, rt::Point at, float scale);
    void land(CelebrationStage& stage, Piece& piece, bool best);

    rt::Container& holder_;
    std::vector<Piece> pieces_;
    std::size_t best_ = 0;
    bool precious_ = false;
    rt::Scope falling_;
};

}  // namespace korvale
