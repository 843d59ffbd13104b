#include "data/Attributes.h"
#include "data/league/PVPLeagueData.h"
#include "data/tables/SmallTables.h"
#include "modules/league/SuperLeagueAwardPanel.h"
#include "ui/Screens.h"

#include <algorithm>
#include <array>

namespace korvale {

namespace {

struct CupPageRow {
    const char* title;
    std::array<std::array<std::int32_t, 4>, 2> cups;  // of both divisions
};
constexpr std::array<std::int32_t, 4> trophiesOf(std::size_t division) {
    using namespace SuperLeague;
    return {championsTrophies[division], cupTrophies[division], worldTrophy};
}
constexpr CupPageRow cupPages[] = {
    {"冠军联赛与杯赛", {trophiesOf(0), trophiesOf(1)}},
    {"英格兰联赛", {{{2005010, 2006015, 2006016, 2007010}, {2005005, 2006013, 2006014, 2007009}}}},
    {"西班牙联赛", {{{2005009, 2006019, 2006020, 2007008}, {2005004, 2006017, 2006018, 2007007}}}},
    {"意大利联赛", {{{2005008, 2006011, 2006012, 2007006}, {2005003, 2006009, 2006010, 2007005}}}},
    {"德国联赛", {{{2005007, 2006007, 2006008, 2007004}, {2005002, 2006005, 2006006, 2007003}}}},
    {"法国联赛", {{{2005006, 2006003, 2006004, 2007002}, {2005001, 2006001, 2006002, 2007001}}}}};
constexpr std::array<std::array<std::int32_t, 6>, 2> medals{
    {{2009001, 2009002, 2009003, 2009004, 2009005, 2009011}, {2009006, 2009007, 2009008, 2009009, 2009010, 2009012}}};

// What hasn't been won yet lies in the dark.
CellLook trophyLook(std::int32_t id, std::uint32_t count) {
    CellLook look = awardLook(GoodsInfo(id));
    look.owned = count > 0;
    return look;
}

// The panel that tells what a medal is worth to everybody in the line-up.
class MedalInfoView final : public PopUpPanel {
public:
    MedalInfoView() : PopUpPanel("assets.meadlInfoView") {
        btnClose_.clicked.connect(scope_, [this] { close(); });
    }

    void show(std::int32_t id) {
        constexpr int rows = 4;
        const MedalVo* medal = MedalConfig::instance().getMedal(id);
        icon_.show({.icon = id});
        text("txtName").setText(medal ? medal->name : "");
        int row = 0;
        for (const Attr attribute : allAttributes) {
            if (!medal || medal->attributes[attribute] <= 0 || row == rows) continue;
            ++row;
            text(fmt::format("txtKey{}", row)).setText(attributeName(attribute));
            text(fmt::format("txtV{}", row)).setText(fmt::format("+{}", medal->attributes[attribute]));
        }
        for (++row; row <= rows; ++row) {
            text(fmt::format("txtKey{}", row)).setText("");
            text(fmt::format("txtV{}", row)).setText("");
        }
        open();
    }

private:
    ItemCell icon_{clip("icon")};
    HButton btnClose_{clip("btnClose")};
};

// The screen of the cups and medals that the club has won in the super league.
class SuperLeagueHonorControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueHonorControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        for (int i = 0; i < 6; ++i) {
            medalCells_[std::size_t(i)] = std::make_unique<ItemCell>(clip(fmt::format("medalPage/medal{}", i)));
            part(fmt::format("medalPage/medal{}", i)).clicked.connect(scope_, [this, i](rt::PointerEvent&) {
                const std::int32_t id = medals[std::size_t(gold_)][std::size_t(i)];
                if (BagData::instance().medalBag.getItemNum(id) == 0) return;
                if (!medal_) medal_.emplace();
                medal_->show(id);
            });
        }
        for (int i = 0; i < 4; ++i)
            cupCells_[std::size_t(i)] = std::make_unique<ItemCell>(clip(fmt::format("cupPage/cup{}", i)));
        tab_.changed.connect(scope_, [this](int page) {
            part("cupPage").setVisible(page == 0);
            part("medalPage").setVisible(page == 1);
            showBackground(page == 0 ? "supercup" : "superhonor");
            refresh();
        });
        jobs_.changed.connect(scope_, [this](int job) {
            job_ = std::size_t(job);
            showCups();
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
    void onOpen() override { tab_.select(0); }
    void refresh() override {
        showCups();
        showMedals();
    }

    void turn(int by) {
        page_ = std::size_t(std::clamp(int(page_) + by, 0, int(std::size(cupPages)) - 1));
        showCups();
    }
    void showCups() {
        const CupPageRow& page = cupPages[page_];
        text("cupPage/title").setText(page.title);
        btnLeft_.setVisible(page_ > 0);
        btnRight_.setVisible(page_ + 1 < std::size(cupPages));
        for (std::size_t i = 0; i < 4; ++i) {
            const std::int32_t cup = page.cups[job_][i];
            const std::uint32_t count = BagData::instance().awardCupBag.getItemNum(cup);
            cupCells_[i]->setVisible(cup != 0);
            text(fmt::format("cupPage/num{}", i)).setText(cup != 0 ? fmt::format("X {}", count) : "");
            if (cup != 0) cupCells_[i]->show(trophyLook(cup, count));
        }
    }

    // A whole set of a kind strengthens everybody, whichever kind is looked at.
    void showMedals() {
        const MedalBag& bag = BagData::instance().medalBag;
        const auto whole = [&bag](std::size_t kind) {
            return std::ranges::all_of(medals[kind], [&bag](std::int32_t id) { return bag.getItemNum(id) > 0; });
        };
        const int bonus = (whole(1) ? 2000 : 0) + (whole(0) ? 1000 : 0);
        AttrSet<std::int32_t> total;
        for (const Attr attribute : allAttributes) total[attribute] = bonus;
        for (std::size_t i = 0; i < 6; ++i) {
            const std::int32_t id = medals[std::size_t(gold_)][i];
            const std::uint32_t count = bag.getItemNum(id);
            medalCells_[i]->show(trophyLook(id, count));
            text(fmt::format("medalPage/num{}", i)).setText(count > 0 ? fmt::format("X{}", count) : "0");
            if (const MedalVo* medal = MedalConfig::instance().getMedal(id))
                for (const Attr attribute : allAttributes)
                    total[attribute] += medal->attributes[attribute] * std::int32_t(count);
        }
        text("medalPage/title").setText(gold_ ? "金质奖章" : "银质奖章");
        text("medalPage/txtActive").setText(whole(std::size_t(gold_)) ? "已激活" : "未激活");
        text("medalPage/txtGobal").setText(fmt::format("+{}", bonus));
        for (std::size_t i = 0; i < allAttributes.size(); ++i) {
            text(fmt::format("medalPage/name{}", i)).setText(attributeName(allAttributes[i]));
            text(fmt::format("medalPage/value{}", i)).setText(fmt::format("+{}", total[allAttributes[i]]));
        }
    }

    TabBar tab_{clip("tab")}, jobs_{clip("cupPage/jobs")};
    HButton btnLeft_{clip("cupPage/btnLeft")}, btnRight_{clip("cupPage/btnRight")};
    HButton btnAward_{clip("medalPage/btnRight")}, btnRank_{clip("medalPage/rankAward")};
    std::array<std::unique_ptr<ItemCell>, 4> cupCells_;
    std::array<std::unique_ptr<ItemCell>, 6> medalCells_;
    std::optional<SuperLeagueAwardPanel> awards_;
    std::optional<MedalInfoView> medal_;
    std::size_t page_ = 0, job_ = 0;
    bool gold_ = true;
};

const ModuleClass<SuperLeagueHonorControl> honor("SuperLeagueHonorControl");

}  // namespace
}  // namespace korvale
