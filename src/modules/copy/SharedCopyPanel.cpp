#include "modules/copy/SharedCopyPanel.h"

#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyMatch.h"
#include "modules/copy/CopyRules.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {

namespace {

std::string difficultyWord(std::int32_t difficulty) {
    static constexpr std::array<const char*, 8> words{"简单", "普通", "困难", "大师", "噩梦", "深渊", "苦痛", "终极"};
    return words[std::size_t(std::clamp(difficulty, 1, 8) - 1)];
}

class DifficultyItem final : public SharedCopyItem {
public:
    DifficultyItem() : SharedCopyItem("com.app.match.golditem") {}

    void show(const KingClubVo& club, ListPlace place) override {
        const bool locked = isLocked(club);
        text("txtDifficulty").setText("难度:" + difficultyWord(club.difficulty));
        text("tfKey").setText(locked ? "开放等级：" : "");
        text("tfValue").setText(locked ? std::to_string(club.levelLimit) : "");
        part("lock").setVisible(locked);
        part("stars").setVisible(!locked);
        part("mcSelect").setVisible(!locked && place.selected);
        clip("stars").gotoAndStop(CopyData::instance().stars(CopyKind::King, club.id) + 1);
        picture_.show(UserInfo::getBigIconUrl(club.icon));
    }
};

class PeakDuelItem final : public SharedCopyItem {
public:
    PeakDuelItem() : SharedCopyItem("assest.ExpPVEItem") {}

    void show(const KingClubVo& club, ListPlace place) override {
        const bool locked = isLocked(club);
        text("tfName").setText(club.name);
        text("tfDifficulty").setText(difficultyWord(club.difficulty));
        text("tfDes").setText(
            locked ? fmt::format("开放等级：{}", club.levelLimit)
                   : fmt::format("通用挑战次数：{}", CopyData::instance().challengesLeft(CopyKind::Peak, club.id)));
        part("lock").setVisible(locked);
        part("mcBg").setVisible(place.index % 2 == 1);
        part("mcSelected").setVisible(place.selected);
        picture_.show(fmt::format("imgAssets/club/{}.png", club.icon));
    }
};

std::vector<const KingClubVo*> clubsOf(CopyKind kind) {
    std::vector<const KingClubVo*> clubs;
    for (const KingClubVo& club :
         kind == CopyKind::King ? KingConfig::instance().getKingClubs() : TopBattleConfig::instance().topClubs())
        clubs.push_back(&club);
    return clubs;
}

}  // namespace

bool SharedCopyItem::isLocked(const KingClubVo& club) {
    return UserData::instance().userInfo.lv() < club.levelLimit;
}

SharedCopyPanel::SharedCopyPanel(Skin skin, CopyKind kind, const char* holder, ListLook::Way way, const char* tooLow,
                                 std::function<std::unique_ptr<SharedCopyItem>()> makeRow)
    : BaseView(std::move(skin)),
      kind_(kind),
      tooLow_(tooLow),
      clubs_(clip(holder), {.way = way, .padding = 12, .showScrollBar = false, .showPageDots = false},
             std::move(makeRow),
             [](SharedCopyItem& row, const KingClubVo* club, ListPlace place) { row.show(*club, place); }) {
    btnFight_.setLabel("挑战");
    btnSweep_.setLabel("扫荡");
    clubs_.clicked.connect(scope_, [this](int index) { click(index); });
    btnFight_.clicked.connect(scope_, [this] { start(false); });
    btnSweep_.clicked.connect(scope_, [this] { start(true); });
}

void SharedCopyPanel::show() {
    setVisible(true);
    if (clubs_.count() == 0) clubs_.setData(clubsOf(kind_));
    if (!chosen_ && clubs_.count() > 0) chosen_ = clubs_[0];
    refresh();
}

void SharedCopyPanel::refresh() {
    clubs_.refresh();
    if (chosen_) showClub(*chosen_);
}

void SharedCopyPanel::click(int index) {
    const KingClubVo* club = clubs_[index];
    if (UserData::instance().userInfo.lv() < club->levelLimit) {
        SimpleTips::showTips(tooLow_);
        clubs_.select(chosen_);
        return;
    }
    chosen_ = club;
    showClub(*club);
}

void SharedCopyPanel::start(bool sweep) {
    if (!chosen_) return;
    const CopyClub club = CopyClub::of(*chosen_, kind_);
    if (CopyData::instance().challengesLeft(kind_, club.id) > 0)
        return sweep ? CopyMatch::sweep(club) : CopyMatch::challenge(club);
    // Fresh challenges are bought for all of them, under the first one's name.
    reset_.show(CopyClub::of(*clubs_[0], kind_));
}

KingFeastPanel::KingFeastPanel(Skin skin)
    : SharedCopyPanel(std::move(skin), CopyKind::King, "Mclist", ListLook::Way::Across,
                      "您还未到达副本开放等级，请努力升级！", [] { return std::make_unique<DifficultyItem>(); }) {}

void KingFeastPanel::showClub(const KingClubVo& club) {
    text("txtFireCount").setText(std::to_string(CopyData::instance().challengesLeft(CopyKind::King, club.id)));
    text("fightingCapacity").setText(std::to_string(club.fightingCapacity));
    text("formation").setText(formationText(club.formation));
    text("consumeEnergy").setText(std::to_string(club.consumeEnergy));
    std::uint32_t exp = 0, euro = 0;
    for (const GoodsInfo& award : club.awards) (award.srcID == goods::UserExp ? exp : euro) = award.num;
    text("mcAward1/tfExp").setText(std::to_string(exp));
    text("mcAward2/tfGold").setText(std::to_string(euro));
    part("mcAward1").setVisible(exp > 0);
    part("mcAward2").setVisible(euro > 0);
}

PveDifficultyPanel::PveDifficultyPanel(Skin skin)
    : SharedCopyPanel(std::move(skin), CopyKind::Peak, "mcContents", ListLook::Way::Down,
                      "您还未达到副本开放等级，请努力升级吧！", [] { return std::make_unique<PeakDuelItem>(); }),
      awards_(clip("mcAwardsContents"),
              {.way = ListLook::Way::Across,
               .padding = 3,
               .selectable = false,
               .showScrollBar = false,
               .showPageDots = false},
              showAward) {}

void PveDifficultyPanel::showClub(const KingClubVo& club) {
    text("tfName").setText(club.name);
    text("tfFight").setText(std::to_string(club.fightingCapacity));
    text("tfLineup").setText(formationText(club.formation));
    text("tfConsume").setText(std::to_string(club.consumeEnergy));
    text("tfDes").setMarkup(club.describe);
    clip("stars").gotoAndStop(CopyData::instance().stars(CopyKind::Peak, club.id) + 1);
    awards_.setData(club.awards);
}

}  // namespace korvale
