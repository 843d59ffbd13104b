/*
 * Switches one full screen between four pages, with page_ as the shared state. turnTo() sets page_
 * and then shows or hides every part to match, so page changes should go through it. Tabs, houses,
 * the close button and the club notifiers all end there. The page is kept while the screen is
 * closed, and onOpen() uses it to decide where to start.
 */
#include "data/club/UnionData.h"
#include "modules/club/EmptyUnionPanel.h"
#include "modules/club/UnionHallView.h"
#include "modules/club/UnionRankView.h"
#include "ui/Screens.h"

#include <array>

namespace korvale {
namespace {

// The club's screen: a street whose houses open its functions, the hall, the ranking and, for players without a club,
// the pages to join or found one.
class UnionControl final : public OpenedWith<SystemOpenData, FullScreenModuleControl> {
public:
    explicit UnionControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        CounterManager& badges = CounterManager::instance();
        badges.bindBadge(Badge::UNION_TASK, part("mcContent0/taskTag"));
        badges.bindBadge(Badge::UNION_TAKE_DONATE, part("mcContent0/donateTag"));
        badges.bindBadge(Badge::UNION_HALL, part("mcContent0/hallTag"));
        badges.bindBadge(Badge::UNION_HALL_MENU, part("hallTag"));
        // The index becomes a House, so the order of that enum must match btn0 to btn5.
        for (std::size_t i = 0; i < houses_.size(); ++i) {
            houses_[i].setPressScale(1.04f);
            houses_[i].clicked.connect(scope_, [this, i] { enterHouse(House(i)); });
        }
        tabs_.enlargeTabs({1.f, 1.3f});
        tabs_.changed.connect(scope_, [this](int tab) {
            if (tab == 1) turnTo(Page::Ranking);
            // Limited to the ranking because tab 0 is also selected by turnTo() for players
            // without a club and by onOpen(). Those calls must not be redirected to the street.
            if (tab == 0 && page_ == Page::Ranking) turnTo(Page::Street);
        });
        // In the hall, the tab has the badges of the houses and leads to them.
        tabs_.tab(0).clicked.connect(scope_, [this](rt::PointerEvent&) {
            // Tab 0 is already the selected one in the hall, so a click on it is no change of tab
            // and needs its own handler.
            if (page_ == Page::Hall) turnTo(Page::Street);
        });
    }

private:
    enum class Page { Street, Hall, Ranking, NoClub };
    enum House { Store, Fight, Site, Hall, Donation, Tasks };

    std::string_view background() const override { return "union"; }

    void onOpen() override {
        UnionData::instance().markSeen();
        UnionNotifier& notifier = UnionNotifier::e();
        notifier.onSelfExitUnionSuccess.connect(openScope_, [this] { turnTo(Page::NoClub); });
        // Joining a club leads from the joining pages to the street; on another page, new data
        // doesn't move the player.
        notifier.onGetUnionInitData.connect(openScope_, [this](bool member) {
            if (member && page_ == Page::NoClub) turnTo(Page::Street);
        });
        if (!UnionData::instance().info()) return turnTo(Page::NoClub);
        // The page can be left over from a visit before the player had a club. It must be replaced
        // before the next line shows page_ again.
        if (page_ == Page::NoClub) page_ = Page::Street;
        if (returning()) return turnTo(page_);
        // If the screen was opened for a function such as the donations, shows the street with its house.
        if (data()) {
            tabs_.select(0);
            return turnTo(Page::Street);
        }
        // A plain opening goes to the ranking if that was the last page, and to the hall
        // otherwise.
        page_ == Page::Ranking ? turnTo(page_) : openHall();
    }

    // Closes the page over the street first.
    void onCloseClick() override {
        // The hall shares tab 0 with the street and can be left directly. The ranking is left
        // through the tab bar instead, so that the selected tab changes too and its handler turns
        // the page.
        if (page_ == Page::Hall) return turnTo(Page::Street);
        if (page_ == Page::Ranking) return tabs_.select(0);
        FullScreenModuleControl::onCloseClick();
    }

    void turnTo(Page page) {
        // Set before anything else, because tabs_.select() below can run the tab handler, which
        // reads page_.
        page_ = page;
        const UnionDetailInfo* club = UnionData::instance().info();
        part("mcContent0").setVisible(page == Page::Street);
        // The crest is set on each turn, so it follows a change of club.
        crest_.show(club ? club->iconUrl() : "");
        part("mcTab").setVisible(page != Page::NoClub);
        text("titleTxt").setText(page == Page::Hall ? "联盟大厅" : page == Page::Ranking ? "联盟排行" : "联盟");
        if (page == Page::NoClub) tabs_.select(0);
        page == Page::NoClub ? joining_.show() : joining_.setVisible(false);
        page == Page::Hall ? hall_.show() : hall_.hide();
        page == Page::Ranking ? ranking_.show() : ranking_.hide();
    }

    void enterHouse(House house) {
        switch (house) {
            case Store:
                return ModuleManager::instance().open(ModuleIds::UnionStoreModule);
            case Fight:
                return leaveFor(ModuleIds::UnionFightModule);
            case Site:
                return SimpleTips::showTips("功能未开放");
            case Hall:
                return openHall();
            case Donation:
                return ModuleManager::instance().open(ModuleIds::UnionDonateModule);
            case Tasks:
                return leaveFor(ModuleIds::UnionTaskModule);
        }
    }

    // Shows the cached data at once, and updates it when the answers arrive.
    void openHall() {
        turnTo(Page::Hall);
        UnionData::instance().markSeen();
        UnionData::instance().refresh();
    }

    std::array<HButton, 6> houses_{HButton(clip("mcContent0/btn0")), HButton(clip("mcContent0/btn1")),
                                   HButton(clip("mcContent0/btn2")), HButton(clip("mcContent0/btn3")),
                                   HButton(clip("mcContent0/btn4")), HButton(clip("mcContent0/btn5"))};
    PictureSlot crest_{picture("mcContent0/btn3/crest")};
    TabBar tabs_{clip("mcTab")};
    UnionHallView hall_{clip("mcAdminContent")};
    UnionRankView ranking_{clip("mcContent1")};
    EmptyUnionPanel joining_{clip("mcEmpty")};
    Page page_ = Page::Street;
};

const ModuleClass<UnionControl> unionControl("UnionControl");

}  // namespace
}  // namespace korvale
