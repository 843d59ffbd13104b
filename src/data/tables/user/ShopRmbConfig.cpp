/*
 * Fills the recharge list from a table document, replacing the earlier list.
 */
#include "data/tables/user/ShopRmbConfig.h"

#include "data/tables/reading/RowReader.h"

namespace korvale {

void ShopRmbConfig::loadTable(const XmlElement& root) {
    entries_ = fillList<ShopRmbVo>(root, "shopRMBs");
}

}  // namespace korvale
