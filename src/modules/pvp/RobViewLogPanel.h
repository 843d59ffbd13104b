#pragma once

#include "modules/pvp/LadderPanels.h"

namespace korvale {

MatchLine lootLine(const wire::LootRecordMsg& match);

// Who took or lost pieces, as the server tells it.
class RobViewLogPanel final : public PopUpPanel {
public:
    RobViewLogPanel();

private:
    void onOpen() override;

    ScrollList<RankLogItem, const wire::LootRecordMsg*> list_;
    wire::LootRecordRspMsg records_;
};

}  // namespace korvale
