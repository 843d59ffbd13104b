#pragma once

#include "data/badges/CounterManager.h"
#include "ui/guide/TipsLabelManager.h"
#include "ui/image/ImageCache.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/rewards/RewardPanels.h"
#include "ui/tips/BoxLookPanel.h"
#include "ui/tips/CountPanel.h"
#include "ui/tips/FightChangeTips.h"
#include "ui/tips/GlobalNotifications.h"
#include "ui/tips/ItemTips.h"
#include "ui/tips/LvLockTips.h"
#include "ui/tips/RollNotice.h"
#include "ui/tips/SimpleTips.h"

namespace korvale {

// The widgets that exist once in the game. While a Widgets object exists, each is available through its instance().
struct Widgets {
    MsgBox boxes;
    SimpleTips tips;
    FightChangeTips fightTips;
    RollNotice notices;
    LvLockTips lockTips;
    ImageCache images;
    ItemTips itemTips;
    BoxLookPanel awardBoxes;
    CountPanel counts;
    TipsLabelManager guideLabels;
    CounterManager badges;
    GlobalNotifications globalNotifications;
    RewardPanels rewards;
};

}  // namespace korvale
