#pragma once

#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// An entry of the recharge list.
struct ShopRmbVo {
    std::int32_t id = 0;     // goods id of the recharge
    std::int32_t price = 0;  // in the channel's currency
    std::string name;

    static void fields(auto field) {
        field("id", &ShopRmbVo::id);
        field("price", &ShopRmbVo::price);
        field("name", &ShopRmbVo::name);
    }
};

class ShopRmbConfig : public TableManager<ShopRmbConfig> {
public:
    void loadTable(const XmlElement& root);
    const std::vector<ShopRmbVo>& entries() const { return entries_; }

private:
    std::vector<ShopRmbVo> entries_;
};

}  // namespace korvale
