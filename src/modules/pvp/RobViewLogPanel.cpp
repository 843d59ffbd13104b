#include "modules/pvp/RobViewLogPanel.h"

#include "data/tables/PropConfigUtil.h"
#include "ui/Screens.h"

namespace korvale {

MatchLine lootLine(const wire::LootRecordMsg& match) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    MatchLine line;
    line.leftName = user.name, line.leftIcon = user.icon;
    line.rightName = match.target_name(), line.rightIcon = match.target_icon();
    line.score = fmt::format("{}: {}", match.self_score(), match.target_score());
    line.won = match.self_score() >= match.target_score();
    line.info = match.lost_debris() == 0 ? "没有损失任何碎片"
                                         : "损失了一张" + PropConfigUtil::getName(match.lost_debris());
    return line;
}

RobViewLogPanel::RobViewLogPanel()
    : PopUpPanel("com.app.pvp.robviewlog"),
      list_(clip("listHolder"), {.padding = 11, .selectable = false},
            [](RankLogItem& row, const wire::LootRecordMsg* match) { row.show(lootLine(*match)); }) {}

void RobViewLogPanel::onOpen() {
    net().call(onStage_, wire::LootRecordReqMsg(), [this](const wire::LootRecordRspMsg& answer) {
        records_ = answer;
        std::vector<const wire::LootRecordMsg*> matches;
        for (const wire::LootRecordMsg& record : records_.loot_record()) matches.push_back(&record);
        list_.setData(std::move(matches));
    });
}

}  // namespace korvale
