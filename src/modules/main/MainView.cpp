/*
 * Builds the main screen's view from its skin: the row of offers, the level locks over entries and
 * the badges. The constructor sets up the parts and their first visibility, and the holder of the
 * view then updates it through showOffer and refreshLocks. Two tables name the skin parts, so a
 * new lock or badge is a new row there.
 */
#include "modules/main/MainView.h"

#include "data/badges/CounterManager.h"
#include "data/tables/ModuleOpenConfig.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

#include <initializer_list>

namespace korvale {

namespace {

// What each overlay waits for: the first of these functions that opens.
struct LockRow {
    // The unnamed namespace keeps this type apart from the LockRow of MainControl.cpp, which would
    // otherwise clash with it.
    const char* overlay;
    // The lists may be kept here because their arrays live as long as the static table that they
    // initialise.
    std::initializer_list<std::string_view> functions;
    rt::Point tip;
    rt::Point area;
    // Path of the label that gives way to the lock; null if the entry has none.
    const char* note;
};
const LockRow lockRows[] = {
    {"LeaguelockBtn", {"XT01600"}, {0, 30}, {1, 1.2f}, "rightMenuBar/btn4/noteTxt"},
    {"GatherlockBtn", {"XT01701"}, {20, 30}, {1.5f, 1.2f}, nullptr},
    {"taskLockBtn", {"XT01202", "XT01203", "XT01201"}, {0, 20}, {1, 1.2f}, nullptr},
    {"pvpLockBtn", {"XT00504", "XT00505", "XT00506"}, {0, 30}, {1, 1.2f}, "bottomMenuBar/btn4/noteTxt"},
    {"unionLockBtn", {"XT00701"}, {0, 30}, {1, 1}, nullptr},
    {"recoveryLockBtn", {"XT01301"}, {0, 30}, {1, 1.2f}, nullptr},
    {"rankLockBtn", {"XT00990"}, {0, 30}, {1, 1.2f}, nullptr},
};

constexpr std::pair<Badge, const char*> badgeRows[] = {
    {Badge::TASK, "taskTag"},
    {Badge::DAILY_SIGN, "moreMenuBar/signTag"},
    {Badge::SEVEN_DAY, "moreMenuBar/sevenTag"},
    {Badge::BENCH, "teamTag"},
    {Badge::BAG, "bagTag"},
    {Badge::SCOUT, "scoutTag"},
    {Badge::UNION, "unionTag"},
    {Badge::Gahter, "gatherTag"},
    {Badge::ACTIVITY_FIRST_RECHARGE, "firstRechargeTag"},
    {Badge::ACTIVITY_LIMIT_TIME_MASTER, "limitTimeMasterTag"},
    {Badge::ACTIVITY, "activityTag"},
    {Badge::LADDER_MATCH, "ladderTag"},
    {Badge::FRIEND, "moreMenuBar/friendTag"},
    {Badge::COPY, "copyTag"},
    {Badge::MORE, "moreTag"},
};

}  // namespace

MainView::MainView(Skin skin) : ModuleView(std::move(skin)) {
    text("chat/txtInfo").setMarkup(getString(2081041));
    // The chat and the more menu start hidden. No method here shows them again; that is left to
    // the holder of the view, through the public members.
    chat.setVisible(false);
    moreMenuBar.setVisible(false);
    offers_.add(activityBtn, &part("activityTag"));
    offers_.add(firstRechargeBtn, &part("firstRechargeTag"));
    offers_.add(limitTimeMasterBtn, &part("limitTimeMasterTag"));
    offers_.add(rechargeBtn);
    // Follows the adding of the offers, so that the row is packed without this button.
    showOffer(limitTimeMasterBtn, false);

    for (const LockRow& row : lockRows) {
        const int level = ModuleOpenConfig::instance().getMinOpenLevel(row.functions);
        auto overlay = std::make_unique<LevelLockButton>(Skin(clip(row.overlay)), level, row.tip);
        if (auto* words = overlay->find<rt::TextField>("txt")) words->setText(fmt::format("{}级解锁", level));
        UIUtil::enlargeButton(*overlay, row.area);
        // The labels keep the skin's visibility until the first refreshLocks, which therefore has
        // to be called once the player's level is known.
        locks_.push_back({std::move(overlay), row.note ? &part(row.note) : nullptr});
    }
    for (const auto& [badge, mark] : badgeRows) CounterManager::instance().bindBadge(badge, part(mark));
}

void MainView::showOffer(HButton& offer, bool shown) {
    offer.setVisible(shown);
    offers_.repack();
}

void MainView::refreshLocks(std::int32_t userLevel) {
    for (const Lock& lock : locks_) {
        // The overlay must be updated first, since the next line derives the label from its
        // visibility: as soon as the lock is gone, the label appears.
        lock.overlay->lockFor(userLevel);
        if (lock.note) lock.note->setVisible(!lock.overlay->visible());
    }
}

}  // namespace korvale
