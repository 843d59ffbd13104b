/*
 * Hosts the talks, the ladder and the sponsors as pages behind a tab bar. A change of tab leads to
 * showPage, which creates the page on first use, leaves the one shown before and enters the new
 * one. Pages are kept from then on, so a later visit enters the same object. While the screen is
 * open, it also handles incoming results of talks and reloads after a resync.
 */
#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/user/OpenFunctions.h"
#include "modules/pvp/BusinessDaiyanView.h"
#include "modules/pvp/RankMatchView.h"
#include "modules/pvp/RobMainView.h"
#include "modules/result/RobVipResultPanel.h"
#include "ui/Screens.h"
#include "ui/control/LevelLockButton.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/SystemOpenUtil.h"

#include <algorithm>
#include <array>
#include <memory>

namespace korvale {
namespace {

// The values index pageRows and pages_ and are also the tab numbers, so these orders must agree.
enum Page { Loot, Ladder, Business };

struct PageRow {
    std::string_view function;
    GuideTrigger moment;
    std::unique_ptr<PvpPage> (*make)();
};
template <class View>
std::unique_ptr<PvpPage> makePage() {
    return std::make_unique<View>();
}
const PageRow pageRows[] = {
    {functions::sponsorTalks, GuideTrigger::Talks, makePage<RobMainView>},
    {functions::ladder, GuideTrigger::Ladder, makePage<RankMatchView>},
    {functions::sponsors, GuideTrigger::Sponsors, makePage<BusinessDaiyanView>},
};

// The screen of matches against other managers: endorsement talks, the ladder and sponsors. It opens on the last page.
class PVPControl final : public OpenedWith<SystemOpenData, FullScreenModuleControl> {
public:
    explicit PVPControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        CounterManager::instance().bindBadge(Badge::LADDER_MATCH, part("ladderTag"));
        tabGroup_.changed.connect(scope_, [this](int index) { showPage(index); });
    }

private:
    std::string_view background() const override {
        // The page may not exist yet, in which case the default of PvpPage is used.
        return pages_[current_] ? pages_[current_]->background() : "teamblur";
    }

    void onOpen() override {
        // The requested tab counts on a fresh opening, while a return keeps the last page. Values
        // out of range are clamped: 7 opens page 2.
        if (data() && !returning()) current_ = std::size_t(std::clamp(data()->tab, 0, int(pages_.size()) - 1));
        // Also covers a first opening without a requested tab, as current_ starts at the ladder.
        if (current_ == Ladder && !isFunctionOpen(pageRows[Ladder].function)) current_ = Loot;
        tabGroup_.select(int(current_));
        net().on<wire::LootVIPBattleRspMsg>(openScope_,
                                            [this](const wire::LootVIPBattleRspMsg& talks) { showTalks(talks); });
        // Reloads the page after a resync, such as on a new day. The ladder reloads by itself.
        ResyncNotifier::e().onResynced.connect(openScope_, [this] {
            if (current_ != Ladder && pages_[current_]) pages_[current_]->enter();
        });
    }
    void onClose() override {
        if (pages_[current_]) pages_[current_]->leave();
    }

    void showTalks(const wire::LootVIPBattleRspMsg& talks) {
        if (talks.err_code() != 0) return MsgBox::showErrorMsgBox(talks.err_code());
        std::vector<RobVipResultPanel::Attempt> attempts;
        for (const wire::LootVIPBattleMsg& talk : talks.loot_vip_msg()) {
            auto& attempt = attempts.emplace_back();
            // A negative count becomes 0, because the conversion to unsigned would turn -1 into
            // 4294967295.
            for (const wire::LootVIPObtainMsg& goods : talk.obtains())
                attempt.obtains.emplace_back(goods.src_id(), std::uint32_t(std::max(0, goods.count())));
        }
        RobVipResultPanel::instance().show(std::move(attempts));
        if (pages_[Loot] && current_ == Loot) pages_[Loot]->enter();
    }

    void showPage(int index) {
        if (!isShown()) return;
        current_ = std::size_t(index);
        if (!pages_[current_]) {
            pages_[current_] = pageRows[index].make();
            pages_[current_]->placeIn(skin());
        }
        for (std::size_t i = 0; i < pages_.size(); ++i) {
            if (!pages_[i]) continue;
            // Here visible() still tells which page was shown before, so it must be read before
            // setVisible. Selecting the current tab again enters its page without a leave.
            if (i != current_ && pages_[i]->visible()) pages_[i]->leave();
            pages_[i]->setVisible(i == current_);
        }
        // Asks the current page for its background, so current_ must be set and the page created
        // by now.
        showBackground(background());
        triggerGuide(pageRows[index].moment, content());
        pages_[current_]->enter();
    }

    TabBar tabGroup_{clip("tabGroup")};
    static constexpr rt::Point underTheBar{0, 44};  // offset that keeps the required level visible below the bar
    LevelLockButton lockMarkDBS_{clip("lockMarkDBS"), functions::ladder, underTheBar},
        lockMarkSYS_{clip("lockMarkSYS"), functions::sponsors, underTheBar};
    std::array<std::unique_ptr<PvpPage>, std::size(pageRows)> pages_;
    std::size_t current_ = Ladder;
};

const ModuleClass<PVPControl> pvp("PVPControl");

}  // namespace
}  // namespace korvale
