/*
 * Runs the pages whose clubs draw on one common number of challenges, and implements the king's
 * feast on top. The base loads the clubs at the first show(), keeps the chosen one, and passes it
 * to the subclass's showClub() after every refresh or accepted click. start() records the
 * remaining challenges before a match or sweep. A later refresh compares that number with the
 * current one through hasWon(), which lets the subclass celebrate a victory.
 */
#include "modules/copy/SharedCopyPanel.h"

#include "data/ErrorCodes.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyMatch.h"
#include "modules/copy/CopyRules.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/TextFieldTool.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/Motions.h"

#include <algorithm>
#include <array>
#include <utility>

namespace korvale {
namespace {

// A club at the feast: a throne below a lamp, with a plate in front.
class DifficultyItem final : public SharedCopyItem {
public:
    DifficultyItem() : SharedCopyItem("com.app.match.golditem") {}

    void show(const KingClubVo& club, ListRowState place) override {
        // Ends the tweens of an earlier lightUp() or uncover() first, since they change the same
        // alphas that are set below.
        moving_.end();
        const bool locked = isLocked(club), chosen = !locked && place.selected;
        // The seats have frames for difficulties 1 to 5 only, while the wording goes up to 8.
        // Difficulty 7 therefore uses frame 5 but its own word.
        for (const char* seat : {"throne", "plate"}) clip(seat).gotoAndStop(std::clamp(club.difficulty, 1, 5));
        clip("card").gotoAndStop(locked ? 3 : chosen ? 2 : 1);
        clip("lamp").gotoAndStop(locked ? 2 : 1);
        part("light").setVisible(!locked && !chosen);
        part("bright").setVisible(chosen);
        part("mcSelect").setVisible(chosen);
        part("covered").setVisible(locked);
        part("plate").setVisible(!locked);
        setLight(locked ? 0.3f : 1);
        text("txtDifficulty").setText("难度:" + difficultyOf(club));
        text("tfKey").setText(locked ? "开放等级：" : "");
        text("tfValue").setText(locked ? std::to_string(club.levelLimit) : "");
        part("lock").setVisible(locked);
        part("stars").setVisible(!locked);
        clip("stars").gotoAndStop(CopyData::instance().stars(CopyKind::King, club.id) + 1);
        picture_.show(UserInfo::getBigIconUrl(club.icon));
    }

    // Switches the lamp on.
    void lightUp(rt::Seconds delay) {
        // Reads the lock that show() has set, so show() must have run for this row. Locked seats
        // stay dim.
        if (part("lock").visible()) return;
        setLight(0.3f);
        for (const char* lit : {"throne", "picture", "light", "bright"})
            rt::tweens().to(moving_, part(lit), 0.15, {{rt::Property::Alpha, 1}}, {.delay = delay});
    }
    // Removes the cover from the dish of a newly unlocked club.
    void uncover(rt::Seconds delay) {
        rt::DisplayObject& cover = part("covered/cover");
        const float at = cover.y();
        // show() has already hidden the cover because the club is no longer locked. It is brought
        // back just for this animation.
        part("covered").setVisible(true);
        rt::tweens().to(moving_, cover, 0.4, {{rt::Property::Y, at - 60}, {rt::Property::Alpha, 0}},
                        {.delay = delay, .onEnd = [this, &cover, at] {
                             part("covered").setVisible(false);
                             // Restores the cover's place and opacity, so that it is complete when
                             // it is next made visible.
                             cover.setY(at);
                             cover.setAlpha(1);
                         }});
    }

private:
    void setLight(float light) {
        for (const char* lit : {"throne", "picture", "light", "bright"}) part(lit).setAlpha(light);
    }

    rt::Scope moving_;
};

// Any kind other than King yields the peak clubs. The result points into the config's own
// containers and is valid only as long as they are.
std::vector<const KingClubVo*> clubsOf(CopyKind kind) {
    std::vector<const KingClubVo*> clubs;
    for (const KingClubVo& club :
         kind == CopyKind::King ? KingConfig::instance().getKingClubs() : TopBattleConfig::instance().topClubs())
        clubs.push_back(&club);
    return clubs;
}

}  // namespace

std::string SharedCopyItem::difficultyOf(const KingClubVo& club) {
    static constexpr std::array<const char*, 8> words{"简单", "普通", "困难", "大师", "噩梦", "深渊", "苦痛", "终极"};
    // Clamping keeps the index within the array: a difficulty of 0 gives the first word, 9 the
    // last.
    return words[std::size_t(std::clamp(club.difficulty, 1, 8) - 1)];
}

// Reaching the limit exactly is enough to unlock the club.
bool SharedCopyItem::isLocked(const KingClubVo& club) {
    return UserData::instance().userInfo.lv() < club.levelLimit;
}

// Only the pointer to `tooLow` is stored, so the text must outlive the panel; the subclasses here
// pass literals. `makeRow` decides the row type, which subclasses may rely on.
SharedCopyPanel::SharedCopyPanel(Skin skin, CopyKind kind, const char* holder, const char* tooLow,
                                 std::function<std::unique_ptr<SharedCopyItem>()> makeRow)
    : BaseView(std::move(skin)),
      kind_(kind),
      tooLow_(tooLow),
      clubs_(clip(holder), {.orientation = ListOptions::Orientation::Horizontal, .snaps = true, .showScrollBar = false},
             std::move(makeRow),
             [](SharedCopyItem& row, const KingClubVo* club, ListRowState place) { row.show(*club, place); }) {
    btnFight_.setLabel("挑战");
    btnSweep_.setLabel("扫荡");
    clubs_.clicked.connect(scope_, [this](int index) { click(index); });
    btnFight_.clicked.connect(scope_, [this] { start(false); });
    btnSweep_.clicked.connect(scope_, [this] { start(true); });
}

void SharedCopyPanel::show() {
    setVisible(true);
    // The clubs are loaded once. Later visits keep the list and the selection, and only refresh
    // them.
    if (clubs_.count() == 0) clubs_.setData(clubsOf(kind_));
    if (!chosen_ && clubs_.count() > 0) chosen_ = clubs_[0];
    refresh();
}

void SharedCopyPanel::refresh() {
    clubs_.refresh();
    if (chosen_) showChosen();
}

void SharedCopyPanel::showChosen() {
    btnSweep_.setUsable(CopyData::instance().stars(kind_, chosen_->id) > 0);
    showClub(*chosen_);
}

void SharedCopyPanel::click(int index) {
    const KingClubVo* club = clubs_[index];
    if (UserData::instance().userInfo.lv() < club->levelLimit) {
        SimpleTips::showTips(tooLow_);
        // The list's selection is put back to the club whose details are still displayed.
        clubs_.selectIndex(clubs_.indexOf(chosen_));
        return;
    }
    chosen_ = club;
    showChosen();
}

int SharedCopyPanel::challengesLeft() const {
    // Any club would do, as they share the number; the first one is asked. An empty list counts as
    // 0.
    return clubs_.count() > 0 ? CopyData::instance().challengesLeft(kind_, clubs_[0]->id) : 0;
}

// Only a victory uses up a challenge.
bool SharedCopyPanel::hasWon() {
    // If a match began with 3 challenges and 2 are left, it was won. The recorded number is then
    // cleared, so a second call returns false; each refresh should therefore call this only once.
    const bool won = leftAtStart_ == challengesLeft() + 1;
    if (won) leftAtStart_ = 0;
    return won;
}

void SharedCopyPanel::start(bool sweep) {
    if (!chosen_) return;
    if (sweep && !btnSweep_.usable()) return MsgBox::showErrorMsgBox(errors::NotBeatenYet);
    const CopyClub club = CopyClub::of(*chosen_, kind_);
    // Has to be recorded before the match starts, as it is the number hasWon() compares with.
    // Sweeps are recorded too. When it is 0 and a reset follows, the renewed challenges are not
    // mistaken for a victory.
    leftAtStart_ = challengesLeft();
    if (leftAtStart_ > 0) return sweep ? CopyMatch::sweep(club) : CopyMatch::challenge(club);
    // A reset renews the shared challenges. It is requested for the first club.
    reset_.show(CopyClub::of(*clubs_[0], kind_));
}

KingFeastPanel::KingFeastPanel(Skin skin)
    : SharedCopyPanel(std::move(skin), CopyKind::King, "Mclist", "您还未到达副本开放等级，请努力升级！",
                      [] { return std::make_unique<DifficultyItem>(); }) {}

// Switches the lamps on from left to right, and uncovers the dishes of clubs unlocked since the last visit.
void KingFeastPanel::show() {
    // Must come first: it fills the rows, and lightUp() depends on their lock state.
    SharedCopyPanel::show();
    // At the first visit `before` is 0 and nothing is uncovered. After a rise from level 10 to 15,
    // clubs with limits from 11 to 15 are uncovered.
    const std::int32_t level = UserData::instance().userInfo.lv(), before = std::exchange(seenAt_, level);
    rt::Seconds delay{0};
    for (int i = 0; i < clubs().count(); ++i) {
        // The cast holds because the constructor's factory creates nothing but DifficultyItem
        // rows. Indexes without a row are skipped and do not lengthen the delay.
        auto* seat = static_cast<DifficultyItem*>(clubs().rowAt(i));
        if (!seat) continue;
        seat->lightUp(delay);
        delay += rt::Seconds(0.1);
        if (before && clubs()[i]->levelLimit > before && clubs()[i]->levelLimit <= level) seat->uncover(delay);
    }
}

// After a victory, coins fly from the plate to the total.
void KingFeastPanel::refresh() {
    SharedCopyPanel::refresh();
    if (hasWon()) flyCoins();
}

void KingFeastPanel::flyCoins() {
    constexpr int coins = 12;
    constexpr rt::Point purse{478, 24}, plate{105, 270};
    const BaseView* seat = clubs().rowAt(clubs().selectedIndex());
    if (!seat) return;
    rt::Clip& flying = clip("coins");
    flying.removeAll();
    // The plate's point belongs to the seat, so it goes through stage coordinates into those of
    // the coin clip, where the flight takes place. This accounts for the seat's current place in
    // the list.
    const rt::Point from = flying.toLocal(seat->content().toStage(plate));
    // The coins start 0.03 seconds apart, the last one after 0.33 seconds.
    for (int i = 0; i < coins; ++i)
        flyPicture(scope_, flying, "icon.coin", {.from = from, .to = purse, .delay = rt::Seconds(0.03 * i)}, {36, 36});
}

void KingFeastPanel::showClub(const KingClubVo& club) {
    text("txtFireCount").setText(std::to_string(CopyData::instance().challengesLeft(CopyKind::King, club.id)));
    text("fightingCapacity").setText(std::to_string(club.fightingCapacity));
    text("formation").setText(formationText(club.formation));
    text("consumeEnergy").setText(std::to_string(club.consumeEnergy));
    std::uint32_t exp = 0, euro = 0;
    // Everything that is not experience is taken as euro. Values are assigned, not added, so the
    // last award of each sort counts. One that stays at 0 has its display hidden below.
    for (const GoodsInfo& award : club.awards) (award.srcID == goods::UserExp ? exp : euro) = award.num;
    TextFieldTool::tweenNumber(scope_, text("mcAward1/tfExp"), std::int32_t(exp), 0.3);
    TextFieldTool::tweenNumber(scope_, text("mcAward2/tfGold"), std::int32_t(euro), 0.3);
    part("mcAward1").setVisible(exp > 0);
    part("mcAward2").setVisible(euro > 0);
}

}  // namespace korvale
