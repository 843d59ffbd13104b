#include "data/AnalyticsEventId.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyMatch.h"
#include "modules/copy/CopyRules.h"
#include "ui/Screens.h"
#include "ui/guide/GuideMoment.h"
#include "ui/tips/ItemTips.h"

#include <algorithm>

namespace korvale {
namespace {

constexpr int starsToSweep = 3;

class ClubItem : public BaseView {
public:
    ClubItem() : BaseView("assets.AFC.item") {}

    void show(const EquipmentMatchVo& match, ListPlace place) {
        const CopyData& copies = CopyData::instance();
        const bool open = place.index <= copies.frontier(CopyKind::Journey);
        part("select").setVisible(place.selected);
        part("back").setVisible(place.index % 2 == 0);
        text("nameTxt").setText(match.name);
        text("stateTxt")
            .setText(open ? fmt::format("剩余次数：{}", copies.challengesLeft(CopyKind::Journey, match.clubId))
                          : "未通关");
        for (const char* field : {"nameTxt", "stateTxt"})
            text(field).setTextColour(place.selected ? themeColour("night") : themeColour("text"));
        picture_.show(UserInfo::getBigIconUrl(std::to_string(match.clubId)));
    }

private:
    PictureSlot picture_{picture("picture")};
};

// The screen of the journey through Asia: club after club, each for a ticket, for equipment.
class AfcControl final : public FullScreenModuleControl {
public:
    explicit AfcControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        clubList_.clicked.connect(scope_, [this](int index) { click(index); });
        awards_.clicked.connect(scope_, [this](int index) { ItemTips::show(awards_[index].srcID); });
        btnFigth_.clicked.connect(scope_, [this] { start(false); });
        btnSaoDan_.clicked.connect(scope_, [this] { start(true); });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        CopyNotifier::e().onUpdateCopy.connect(onStage_, [this] { refresh(); });
        BagNotifier::e().onUpdateItemBg.connect(onStage_, [this](std::int32_t) { showClub(); });
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT_PANEL, "");
        fill();
        RenewalNotifier::e().onRenewed.connect(onStage_, [this] { requestClubs(); });
        requestClubs();
    }

    void requestClubs() {
        CopyData::instance().requestClubs(CopyKind::Journey, rt::bound(onStage_, [this](std::int32_t errCode) {
                                              if (errCode == 0 && !std::exchange(told_, true)) chooseFurthest();
                                              tellGuide();
                                          }));
    }

    void fill() {
        std::vector<const EquipmentMatchVo*> clubs;
        for (const EquipmentMatchVo& match : EquipmentMatchConfig::instance().getMatches()) clubs.push_back(&match);
        clubList_.update(std::move(clubs));
        showClub();
    }

    // The first one that isn't beaten; behind the last one there is none.
    void chooseFurthest() {
        if (clubList_.count() == 0) return;
        const int index = std::min<int>(CopyData::instance().frontier(CopyKind::Journey), clubList_.count() - 1);
        clubList_.select(clubList_[index]);
        current_ = index;
        showClub();
    }

    void refresh() override {
        clubList_.refresh();
        showClub();
        tellGuide();
    }

    void tellGuide() {
        const bool won = CopyData::instance().frontier(CopyKind::Journey) > 0;
        guideAt(won ? GuideMoment::JourneyWon : GuideMoment::Journey, content());
    }

    const EquipmentMatchVo* club() const { return current_ < clubList_.count() ? clubList_[current_] : nullptr; }

    void showClub() {
        const EquipmentMatchVo* match = club();
        if (!match) return;
        text("nameTxt").setText(match->name);
        text("fightTxt").setText(std::to_string(match->fightingCapacity));
        text("formationTxt").setText(formationText(match->formation));
        clip("stars").gotoAndStop(CopyData::instance().stars(CopyKind::Journey, match->clubId) + 1);
        picture_.show(UserInfo::getBigIconUrl(std::to_string(match->clubId)));
        awards_.update(match->award());
        if (match->consumeEnergy.empty()) return;
        const ConsumeVo& cost = match->consumeEnergy.front();
        ticket_.show(PropConfigUtil::getIconUrl(cost.id));
        text("ticket/ticketTxt").setText(fmt::format("{} / {}", cost.count, BagData::instance().getItemNum(cost.id)));
    }

    void click(int index) {
        const EquipmentMatchVo& match = *clubList_[index];
        const bool tooLow = UserData::instance().userInfo.lv() < match.level;
        if (!tooLow && index <= CopyData::instance().frontier(CopyKind::Journey)) {
            current_ = index;
            return showClub();
        }
        MsgBox::showTips(tooLow ? fmt::format("需要等级：{}", match.level) : "需要通关上一个副本");
        clubList_.select(clubList_[current_]);
    }

    void start(bool sweep) {
        const EquipmentMatchVo* match = club();
        if (!match) return;
        const CopyData& copies = CopyData::instance();
        if (sweep && copies.stars(CopyKind::Journey, match->clubId) < starsToSweep)
            return MsgBox::showTips("需要3星通关");
        if (copies.challengesLeft(CopyKind::Journey, match->clubId) <= 0) return MsgBox::showTips("剩余次数不足");
        sweep ? CopyMatch::sweep(CopyClub::of(*match)) : CopyMatch::challenge(CopyClub::of(*match));
    }

    ScrollList<ClubItem, const EquipmentMatchVo*> clubList_{
        clip("clubList"), {.showScrollBar = false}, [](ClubItem& row, const EquipmentMatchVo* match, ListPlace place) {
            row.show(*match, place);
        }};
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> awards_{
        clip("awardList"),
        {.way = ListLook::Way::Across,
         .padding = 3,
         .selectable = false,
         .showScrollBar = false,
         .showPageDots = false},
        [](ItemCell& cell, const GoodsInfo& goods) { cell.show(plainAwardLook(goods)); }};
    HButton btnFigth_{clip("btnFigth")}, btnSaoDan_{clip("btnSaoDan")};
    PictureSlot picture_{picture("picture")};
    PictureSlot ticket_{picture("ticket/icon")};
    int current_ = 0;
    bool told_ = false;
};

const ModuleClass<AfcControl> afc("AfcControl");

}  // namespace
}  // namespace korvale
