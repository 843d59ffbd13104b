/*
 * Turns the server's loot records into match rows for one scroll list, which a popup panel and a
 * full-screen module both embed. Opening either of them sends the request; the answer is mapped
 * row by row and replaces the list's data in one go.
 */
#include "modules/pvp/RobViewLogPanel.h"

#include "data/tables/goods/PropConfigUtil.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

MatchLine lootLine(const wire::LootRecordMsg& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    MatchLine line;
    line.leftName = user.name, line.leftIcon = user.icon;
    line.rightName = match.target_name(), line.rightIcon = match.target_icon();
    line.score = fmt::format("{}: {}", match.self_score(), match.target_score());
    // A draw counts as won: 2 against 2 gives true, 1 against 2 gives false.
    line.won = match.self_score() >= match.target_score();
    // A lost_debris of 0 means that nothing was lost; other values are looked up as a prop for its
    // name.
    line.info =
        match.lost_debris() == 0 ? "没有损失任何碎片" : "损失了一张" + PropConfigUtil::getName(match.lost_debris());
    return line;
}

}  // namespace

RobLogList::RobLogList(rt::Clip& holder)
    : list_(holder, {.padding = 11, .selectable = false},
            [](RankLogItem& row, const MatchLine& match) { row.show(match); }) {}

// The callbacks keep a pointer to this list, so the scope passed in must not outlive it.
void RobLogList::request(rt::Scope& scope) {
    const auto answered = [this](const wire::LootRecordRspMsg& answer) {
        std::vector<MatchLine> matches;
        for (const wire::LootRecordMsg& record : answer.loot_record()) matches.push_back(lootLine(record));
        list_.setData(std::move(matches));
    };
    net().call(scope, wire::LootRecordReqMsg(), answered, {.failed = [this](auto&) { list_.endLoading(); }});
}

namespace {

// The log of the talks as a separate screen.
class PVPRobViewLogControl final : public FullScreenModuleControl {
public:
    using FullScreenModuleControl::FullScreenModuleControl;

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override {
        log_.request(openScope_);
        ModuleManager::instance().close(ModuleIds::PVPModule);
    }

    RobLogList log_{clip("listHolder")};
};

const ModuleClass<PVPRobViewLogControl> log("PVPRobViewLogControl");

}  // namespace
}  // namespace korvale
