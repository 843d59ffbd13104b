/*
 * Decides by the position in the award look, which only players and their pieces get, whether the
 * cell or the picture is shown.
 */
#include "ui/cells/BenchGoods.h"

namespace korvale {

BenchGoods::BenchGoods(BaseView& view) : thing_(view.picture("thing")) {
    cell_.placeIn(view.clip("goods"));
}

bool BenchGoods::show(const GoodsInfo& goods) {
    CellLook look = awardLook(goods);
    look.name.clear();
    const bool isFootballer = look.pos > 0;
    thing_.show(isFootballer ? "" : iconPathOf(goods.srcID));
    cell_.setVisible(isFootballer);
    if (isFootballer) cell_.show(look);
    return isFootballer;
}

}  // namespace korvale
