#pragma once

#include "data/Goods.h"
#include "ui/celebration/CelebrationLight.h"
#include "ui/cells/ItemCell.h"
#include "ui/image/PictureSlot.h"

#include <memory>
#include <vector>

namespace korvale {

class CelebrationStage;

// Goods that drop onto the celebration stage, the best one last. A single one is shown large, several in one or two
// rows. They take no touches.
class CelebrationGoods {
public:
    static constexpr std::size_t maxGoods = 12;  // in two rows
    static constexpr float rowsScale = 1.28f;    // of the cells in two rows

    CelebrationGoods(rt::Container& holder, std::vector<GoodsInfo> goods);
    ~CelebrationGoods();

    void fall(CelebrationStage& stage);

    // Returns the light for the best player or piece; neutral for other goods.
    static CelebrationLight lightOf(const std::vector<GoodsInfo>& goods);

private:
    class SingleItem;
    struct Piece {
        std::shared_ptr<rt::Container> holder;  // its origin is the middle of the cell
        std::unique_ptr<BaseView> ground{}, view{};
        rt::Point at;
        float scale = 1;
    };
    void addSingleItem(const GoodsInfo& goods);
    void addCell(const GoodsInfo& goods, rt::Point at, float scale);
    void land(CelebrationStage& stage, Piece& piece, bool best);

    rt::Container& holder_;
    std::vector<Piece> pieces_;
    std::size_t best_ = 0;
    bool hasQuality_ = false;
    rt::Scope falling_;
};

}  // namespace korvale
