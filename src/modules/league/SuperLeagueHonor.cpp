/*
 * Shows the cups and medals of the club on two tabs of a full-screen module. Constant tables map
 * page, division and slot to item ids, and the bags in BagData give the counts. shown_ keeps the
 * count of a cup from when it was last drawn, so that opening the module can jump to a cup gained
 * since, and the shelf receives the old and the new count together. page_ and job_ choose the
 * cups, gold_ the set of medals. Turning a page swaps two shelves and slides both.
 */
#include "data/Attributes.h"
#include "data/ThemeColour.h"
#include "data/league/PVPLeagueData.h"
#include "data/tables/SmallTables.h"
#include "data/user/UserInfo.h"
#include "modules/league/CupShelf.h"
#include "modules/league/LeagueArt.h"
#include "modules/league/SuperLeagueAwardPanel.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/image/PictureSlot.h"
#include "ui/tips/ItemTips.h"

#include <algorithm>
#include <array>
#include <map>
#include <utility>

namespace korvale {
namespace {

// A page of cups. The first one has the cups for clubs of all leagues, the others those of one league.
struct CupPageRow {
    const char* title;
    std::int32_t league;                              // -1: all leagues
    // The first index is the division, the second the slot on the shelf. An id of 0 is an empty
    // slot.
    std::array<std::array<std::int32_t, 4>, 2> cups;  // by division
};
constexpr std::array<std::int32_t, 4> trophiesOf(std::size_t division) {
    using namespace SuperLeague;
    // Three values for four slots: the last one becomes 0, which showCups() skips. The world
    // trophy doesn't depend on the division, so both divisions of the first page list it.
    return {championsTrophies[division], cupTrophies[division], worldTrophy};
}
constexpr CupPageRow cupPages[] = {
    {"冠军联赛与杯赛", -1, {trophiesOf(0), trophiesOf(1)}},
    {"英格兰联赛", 4, {{{2005010, 2006015, 2006016, 2007010}, {2005005, 2006013, 2006014, 2007009}}}},
    {"西班牙联赛", 3, {{{2005009, 2006019, 2006020, 2007008}, {2005004, 2006017, 2006018, 2007007}}}},
    {"意大利联赛", 2, {{{2005008, 2006011, 2006012, 2007006}, {2005003, 2006009, 2006010, 2007005}}}},
    {"德国联赛", 1, {{{2005007, 2006007, 2006008, 2007004}, {2005002, 2006005, 2006006, 2007003}}}},
    {"法国联赛", 0, {{{2005006, 2006003, 2006004, 2007002}, {2005001, 2006001, 2006002, 2007001}}}}};

// The pictures of a cup and of its outline.
struct CupPicture {
    std::string cup, outline;
};
// Slot 0 of a league page takes that league's own cup and outline; the other slots share their art
// between the leagues. League 4 with slot 2, for instance, gives "cup.bowl" and "bowl" in both
// divisions.
CupPicture pictureOf(const CupPageRow& page, std::size_t division, std::size_t slot) {
    // On the first page slots 0 and 1 look alike, and only the division changes their colour. Slot
    // 3 doesn't get here, because its id is 0.
    if (page.league < 0) {
        if (slot == 2) return {"cup.globe", "globe"};
        return {division == 0 ? "league.gold" : "league.silver", "champ"};
    }
    constexpr const char* others[] = {"plate", "bowl", "shield"};
    if (slot > 0) return {fmt::format("cup.{}", others[slot - 1]), others[slot - 1]};
    return {leagueCup(page.league, std::int32_t(division)), leagueArt[std::size_t(page.league)]};
}

// The outer index is gold_ as a number, so row 0 holds the silver medals and row 1 the gold ones.
constexpr std::array<std::array<std::int32_t, 6>, 2> medals{
    {{2009001, 2009002, 2009003, 2009004, 2009005, 2009011}, {2009006, 2009007, 2009008, 2009009, 2009010, 2009012}}};

// Must keep the order of the ids in medals, since showMedals() uses one index for both. Index 2
// with the gold set gives "medal.italy.gold".
constexpr const char* medalArt[] = {"france", "germany", "italy", "spain", "england", "mvp"};

// Shows the attributes that a medal adds to each player in the line-up.
class MedalInfoView final : public PopUpPanel {
public:
    MedalInfoView() : PopUpPanel("assets.meadlInfoView") {
        btnClose_.clicked.connect(scope_, [this] { close(); });
    }

    // Fills the rows from the top with the attributes above zero and stops after four, even if the
    // medal has more. An id without a medal in the table gives an empty name and no rows.
    void show(std::int32_t id, const rt::ImageRegion& icon) {
        constexpr int rows = 4;
        constexpr float step = 82;  // distance of the rows in the skin
        const MedalVo* medal = MedalConfig::instance().getMedal(id);
        picture("icon").setImage(icon);
        text("txtName").setText(medal ? medal->name : "");
        int shown = 0;
        for (const Attr attribute : allAttributes) {
            if (!medal || medal->attributes[attribute] <= 0 || shown == rows) continue;
            const std::string row = fmt::format("rows/row{}/", shown++);
            text(row + "txtKey").setText(attributeName(attribute));
            text(row + "txtV").setText(fmt::format("+{}", medal->attributes[attribute]));
        }
        for (int i = 0; i < rows; ++i) part(fmt::format("rows/row{}", i)).setVisible(i < shown);
        // Each unused row moves the block down by half a step, which keeps it centred. Two rows
        // out of four give 82 / 2 * 2 = 82.
        part("rows").setY(top_ + step / 2 * float(rows - shown));
        open();
    }

private:
    // Read once, before show() moves the rows. Starting from their current y instead would add up
    // the offsets of successive calls.
    const float top_ = part("rows").y();  // for the largest number of rows
    HButton btnClose_{clip("btnClose")};
};

// The cups and medals that the club has won in the super league.
class SuperLeagueHonorControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueHonorControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        for (int i = 0; i < 6; ++i) {
            const std::string place = fmt::format("medalPage/medal{}", i);
            part(place).clicked.connect(scope_, [this, i, place](rt::PointerEvent&) {
                const std::int32_t id = medals[std::size_t(gold_)][std::size_t(i)];
                // A medal that the club doesn't own ignores the tap, without sound or swing.
                if (BagData::instance().medalBag.getItemNum(id) == 0) return;
                playClickSound();
                swing(part(place + "/medal"));
                // The pop-up is built on the first tap and then reused; show() fills it again for
                // each medal.
                if (!medal_) medal_.emplace();
                medal_->show(id, picture(place + "/medal/picture").image());
            });
        }
        tab_.changed.connect(scope_, [this](int page) {
            part("cupPage").setVisible(page == 0);
            part("medalPage").setVisible(page == 1);
            showBackground(page == 0 ? "supercup" : "superhonor");
            refresh();
        });
        jobs_.changed.connect(scope_, [this](int job) {
            // Draws only if the division really changes. chooseNewCup() sets job_ before it
            // selects the tab, so a signal from that selection draws nothing here; drawing would
            // mark the new cups as seen too early.
            if (std::exchange(job_, std::size_t(job)) != std::size_t(job)) showCups();
        });
        btnLeft_.clicked.connect(scope_, [this] { turn(-1); });
        btnRight_.clicked.connect(scope_, [this] { turn(1); });
        btnAward_.clicked.connect(scope_, [this] {
            gold_ = !gold_;
            showMedals();
        });
        btnRank_.clicked.connect(scope_, [this] {
            if (!awards_) awards_.emplace();
            awards_->show();
        });
    }

private:
    std::string_view background() const override { return "supercup"; }
    void onOpen() override {
        // Must be read before chooseNewCup(), whose lookups in shown_ insert entries and so end
        // the empty state.
        const bool isFirst = shown_.empty();
        chooseNewCup();
        // Comes after chooseNewCup(), which on the first visit needs the counts at zero to find a
        // cup that is owned at all. Later visits then find only cups whose number has grown since
        // they were last drawn.
        if (isFirst)  // all cups count as seen
            for (const CupPageRow& page : cupPages)
                for (const auto& cups : page.cups)
                    for (const std::int32_t cup : cups) shown_[cup] = BagData::instance().awardCupBag.getItemNum(cup);
        tab_.select(0);
    }

    // Selects the page and division of a cup that hasn't been shown yet, on the first visit of any cup. Keeps the
    // current ones if they have one.
    void chooseNewCup() {
        const auto hasNew = [this](std::size_t page, std::size_t job) {
            return std::ranges::any_of(cupPages[page].cups[job], [this](std::int32_t cup) {
                return BagData::instance().awardCupBag.getItemNum(cup) > shown_[cup];
            });
        };
        if (hasNew(page_, job_)) return;
        // Counts through both divisions of a page before going to the next page: i = 5 is page 2,
        // division 1. The first match wins, so the page with all leagues comes before the single
        // ones.
        for (std::size_t i = 0; i < 2 * std::size(cupPages); ++i) {
            if (!hasNew(i / 2, i % 2)) continue;
            page_ = i / 2;
            job_ = i % 2;
            return jobs_.select(int(job_));
        }
    }

    void refresh() override {
        showCups();
        showMedals();
    }

    // Slides the shelves by their width; the frame and the glass don't move.
    void turn(int by) {
        constexpr double slide = 0.3;
        constexpr float inside = 38, width = 1204;
        // The clamp makes a turn past either end a turn to the same page, which the check below
        // drops. From page 0, a turn by -1 stays at 0.
        const std::size_t before =
            std::exchange(page_, std::size_t(std::clamp(int(page_) + by, 0, int(std::size(cupPages)) - 1)));
        if (page_ == before) return;
        // The swap comes before showCups(), which fills shelf_. The shelf that was visible thus
        // keeps its old cups while it slides out.
        std::swap(shelf_, lastShelf_);
        showCups();
        const auto move = [this](CupShelf& shelf, float from, float to, std::function<void()> done) {
            // A quick second turn can find the shelf still sliding; the old motion must end before
            // the new start position is set.
            rt::tweens().stop(shelf.content());
            shelf.setVisible(true);
            shelf.setPosition(inside + from, shelf.y());
            rt::tweens().to(scope_, shelf.content(), slide, {{rt::Property::X, inside + to}},
                            {.onEnd = std::move(done)});
        };
        // For the next page the new shelf starts at 38 + 1204 = 1242 and ends at 38, while the old
        // one goes from 38 to -1166. Turning back mirrors this.
        const float side = page_ > before ? width : -width;
        move(*shelf_, side, 0, {});
        // Copies the pointer, as another turn may have swapped lastShelf_ by the time the slide
        // ends.
        move(*lastShelf_, 0, -side, [last = lastShelf_] { last->setVisible(false); });
    }
    void showCups() {
        constexpr const char* places[] = {"冠军", "亚军", "季军", "殿军"};
        constexpr float dots = 584, apart = 20;
        const CupPageRow& page = cupPages[page_];
        text("cupPage/title").setText(page.title);
        // Moves the marker by one dot per page: page 2 gives 584 + 20 * 2 = 624.
        part("cupPage/page").setX(dots + apart * float(page_));
        btnLeft_.setVisible(page_ > 0);
        btnRight_.setVisible(page_ + 1 < std::size(cupPages));
        std::vector<ShelfCup> cups;
        for (std::size_t i = 0; i < 4; ++i) {
            const std::int32_t id = page.cups[job_][i];
            if (id == 0) continue;
            const CupPicture picture = pictureOf(page, job_, i);
            const std::uint32_t count = BagData::instance().awardCupBag.getItemNum(id);
            // The exchange hands the previously shown count to the shelf and stores the current
            // one. A cup gained since therefore differs from its old count in one drawing only;
            // the next one gets two equal numbers.
            cups.push_back({ItemTips::fullName(id), LeaguePlace::divisionName(std::int32_t(job_)) + "联赛" + places[i],
                            picture.cup, "cup.none." + picture.outline, count, std::exchange(shown_[id], count)});
        }
        // The page of all leagues passes 1, the pages of the leagues 0 to 4 pass 2 to 6.
        shelf_->show(cups, page.league + 2);
    }

    // Swings the medal on its ribbon until it stops.
    void swing(rt::DisplayObject& medal) {
        constexpr double beat = 0.12;
        constexpr float widest = 8;
        const auto to = [this, &medal](double degrees, std::function<void()> then) {
            rt::tweens().to(scope_, medal, beat, {{rt::Property::Rotation, degrees}},
                            {.ease = rt::Ease::QuadInOut, .onEnd = std::move(then)});
        };
        // The angles run 8, -4.8, 2.4 and 0, each reached in 0.12 seconds and started by the end
        // of the one before. The lambdas hold copies of the helper, because the later steps run
        // after this method has returned.
        to(widest, [to] { to(-widest * .6, [to] { to(widest * .3, [to] { to(0, {}); }); }); });
    }

    // A complete set gives its bonus on both pages.
    void showMedals() {
        const MedalBag& bag = BagData::instance().medalBag;
        const auto isComplete = [&bag](std::size_t kind) {
            return std::ranges::all_of(medals[kind], [&bag](std::int32_t id) { return bag.getItemNum(id) > 0; });
        };
        // The gold set gives 2000 and the silver one 1000, so both together give 3000.
        const int bonus = (isComplete(1) ? 2000 : 0) + (isComplete(0) ? 1000 : 0);
        AttrSet<std::int32_t> total;
        // The total starts at the bonus for each attribute, then the loop adds the medals of the
        // visible set. Duplicates count: three medals with 50 each add 150. The medals of the
        // other set count only through the bonus.
        for (const Attr attribute : allAttributes) total[attribute] = bonus;
        for (std::size_t i = 0; i < 6; ++i) {
            const std::int32_t id = medals[std::size_t(gold_)][i];
            const std::uint32_t count = bag.getItemNum(id);
            const MedalVo* medal = MedalConfig::instance().getMedal(id);
            const std::string place = fmt::format("medalPage/medal{}/", i);
            const char* look = count == 0 ? "none" : gold_ ? "gold" : "silver";
            picture(place + "medal/picture")
                .setImage(rt::library().picture(fmt::format("medal.{}.{}", medalArt[i], look)));
            part(place + "light").setVisible(count > 0);
            part(place + "brass").setVisible(count > 0);
            text(place + "name").setText(medal ? medal->name : "");
            text(place + "name").setTextColour(count > 0 ? 0x2A1804 : 0xE9E2D6);
            text(place + "num").setText(count > 0 ? fmt::format("X{}", count) : "0");
            text(place + "num").setTextColour(count > 0 ? themeColour("hi") : themeColour("text2"));
            if (medal)
                for (const Attr attribute : allAttributes)
                    total[attribute] += medal->attributes[attribute] * std::int32_t(count);
        }
        text("medalPage/title").setText(gold_ ? "金质奖章" : "银质奖章");
        // The button carries the name of the other set, the one a click leads to.
        btnAward_.setLabel(gold_ ? "银 章" : "金 章");
        const bool active = isComplete(std::size_t(gold_));
        text("medalPage/txtActive").setText(active ? "已激活" : "未激活");
        text("medalPage/txtActive").setTextColour(active ? themeColour("ok") : themeColour("warn"));
        head_.show(UserInfo::getBigIconUrl(UserData::instance().userInfo.icon));
        text("medalPage/txtGobal").setText(fmt::format("+{}", bonus));
        for (std::size_t i = 0; i < allAttributes.size(); ++i) {
            text(fmt::format("medalPage/name{}", i)).setText(attributeName(allAttributes[i]));
            text(fmt::format("medalPage/value{}", i)).setText(fmt::format("+{}", total[allAttributes[i]]));
        }
    }

    TabBar tab_{clip("tab")}, jobs_{clip("cupPage/jobs")};
    HButton btnLeft_{clip("cupPage/btnLeft")}, btnRight_{clip("cupPage/btnRight")};
    HButton btnAward_{clip("medalPage/btnRight")}, btnRank_{clip("medalPage/rankAward")};
    CupShelf shelves_[2]{CupShelf(clip("cupPage/shelf0")), CupShelf(clip("cupPage/shelf1"))};
    // shelf_ is the shelf in view and the one that showCups() fills; lastShelf_ is the spare.
    // turn() exchanges the pointers, while the shelves stay where they are in the array.
    CupShelf *shelf_ = &shelves_[0], *lastShelf_ = &shelves_[1];
    PictureSlot head_{picture("medalPage/head")};
    std::optional<SuperLeagueAwardPanel> awards_;
    std::optional<MedalInfoView> medal_;
    std::map<std::int32_t, std::uint32_t> shown_;  // number of each cup that the player has seen
    // job_ is the division, 0 or 1, and page_ an index into cupPages; both are used as indices
    // without a check.
    std::size_t page_ = 0, job_ = 0;
    bool gold_ = true;
};

const ModuleClass<SuperLeagueHonorControl> honor("SuperLeagueHonorControl");

}  // namespace
}  // namespace korvale
