/*
 * Fills entries_ from the "shopRMBs" rows, replacing the list held before.
 */
#include "data/tables/ShopRmbConfig.h"

#include "data/tables/RowReader.h"

namespace korvale {

void ShopRmbConfig::loadTable(const XmlElement& root) {
    entries_ = fillList<ShopRmbVo>(root, "shopRMBs");
}

}  // namespace korvale
