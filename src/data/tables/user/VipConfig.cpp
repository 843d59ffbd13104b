/*
 * Loads the VIP tables and looks up levels, gifts and raises of an allowance. Each loader replaces
 * its own data and can run separately.
 */
#include "data/tables/user/VipConfig.h"

#include "data/tables/reading/RowReader.h"

#include <algorithm>

namespace korvale {

void VipConfig::init(const XmlElement& root) {
    vips_ = fillListBy(&VipVo::vipLevel, root, "vips");
    levels_ = {};
    for (const VipVo& vip : vips_) levels_.set(vip.vipLevel, vip.vipExp);
}

void VipConfig::loadVipGifts(const XmlElement& root) {
    gifts_ = {};
    fillMap(gifts_, &Gift::vipLv, root, nullptr);
}

void VipConfig::loadTimeBuys(const XmlElement& root) {
    timeBuys_ = {};
    fillMap(timeBuys_, &TimeBuyVo::id, root, "buys");
}

void VipConfig::loadPrivilegeTexts(const XmlElement& root) {
    privileges_ = {};
    for (const XmlElement& row : rowsOf(root)) {
        auto text = readValue<std::string>(row, "privilege");
        // Shrinks each run of line breaks to one: "a\n\n\nb" becomes "a\nb". The erase is needed
        // because unique only moves the kept characters forward.
        const auto repeated = std::ranges::unique(text, [](char a, char b) { return a == '\n' && b == '\n'; });
        text.erase(repeated.begin(), repeated.end());
        privileges_.put(readValue<std::int32_t>(row, "vipLv"), std::move(text));
    }
}

const VipVo* VipConfig::getVip(std::int32_t level) const {
    return level >= 0 && level <= maxVipLevel() ? &vips_[std::size_t(level)] : nullptr;
}

const VipVo* VipConfig::findNextRaise(std::int32_t fromLevel, std::int32_t VipVo::*allowance) const {
    // Compares neighbouring levels. With allowances 1, 1, 3 for levels 0 to 2, a search from 0
    // passes the equal pair and returns level 2. It ends when getVip gives null above the highest
    // level.
    for (const VipVo* vip = getVip(fromLevel); vip; vip = getVip(vip->vipLevel + 1)) {
        const VipVo* next = getVip(vip->vipLevel + 1);
        if (next && vip->*allowance < next->*allowance) return next;
    }
    return nullptr;
}

const VipConfig::Gift& VipConfig::gift(std::int32_t level) const {
    // Shared by all levels without a gift; being static, it lets getGiftGoods return a reference
    // that stays valid.
    static const Gift none;
    const Gift* found = gifts_.find(level);
    return found ? *found : none;
}

}  // namespace korvale
