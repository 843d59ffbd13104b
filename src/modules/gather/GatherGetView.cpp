/*
 * Lists the places where a footballer can be won and passes the chosen one to the callback given
 * at construction. show() fills a fixed set of rows from the footballer's entry in PlayerWayConfig
 * and then opens the panel. Locked ways are disabled and show the reason in place of the link.
 */
#include "modules/gather/GatherGetView.h"

#include "data/Markup.h"
#include "data/league/CopyData.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserData.h"
#include "runtime/text/TextField.h"
#include "ui/util/TextUtil.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr const char* goText = "前往>>";

// The reason why a way is locked, or an empty string.
std::string lockReason(const PlayerWayVo::Place& place) {
    // Compares club ids: a highest starred club of 12 opens 12 and locks 13. For other places the
    // level is checked first, so a player below it is told the level he needs.
    if (place.clubId) return CopyData::instance().highestStarredClubId() >= place.clubId ? "" : "未通关";
    const std::int32_t level = ModuleOpenConfig::instance().getOpenLevel(place.functionId);
    if (UserData::instance().userInfo.lv() < level) return fmt::format("{}级后解锁", level);
    return isFunctionOpen(place.functionId) ? "" : "功能未解锁";
}

}  // namespace

GatherGetView::GatherGetView(std::function<void(const PlayerWayVo::Place&)> go)
    : PopUpPanel("assets.gether.GetView"), go_(std::move(go)) {
    for (std::size_t i = 0; i < ways_.size(); ++i)
        ways_[i].clicked.connect(scope_, [this, i] {
            // Copied before closing, so that the callback does not depend on places_, which the
            // next show() replaces.
            const PlayerWayVo::Place place = places_[i];
            close();
            go_(place);
        });
}

void GatherGetView::show(const PlayerConfigInfo& player, bool activated) {
    cell_.show(player, GetherCollectCell::State::Joined);
    text("txtName").setText(player.name);
    text("txtState").setText(activated ? "收集：已激活" : "收集：未激活");
    clip("posMark").setVisible(player.pos > 0);
    clip("posMark").gotoAndStop(player.pos);

    const PlayerWayVo* way = PlayerWayConfig::instance().map().find(player.configId);
    places_ = way ? way->places() : std::vector<PlayerWayVo::Place>();
    for (std::size_t i = 0; i < ways_.size(); ++i) {
        const std::string number = std::to_string(i + 1);
        ways_[i].setVisible(i < places_.size());
        // Rows without a place are hidden and skipped; places beyond the number of rows are not
        // shown.
        if (i >= places_.size()) continue;
        text("way" + number + "/txt_getDes" + number).setMarkup(places_[i].name);
        const std::string lock = lockReason(places_[i]);
        ways_[i].setEnabled(lock.empty());
        text("way" + number + "/txtGo" + number)
            .setMarkup(lock.empty() ? colorText(TextUtil::underlineText(goText), themeColour("turf")) : lock);
    }
    open();
}

}  // namespace korvale
