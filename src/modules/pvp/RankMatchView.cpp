/*
 * Draws the challenge ladder as a horizontal staircase and starts matches against the clubs on it.
 * Data comes from LadderData: its notifiers call showList(), which sorts the clubs, picks the
 * advised opponent and fills the list, or shows the podium instead when the player is first. The
 * flag rising_ carries a requested entrance animation until there are rows or a podium to play it
 * on. A tap on a club leads through challenge() to the match, the result and a new request for the
 * list.
 */
#include "modules/pvp/RankMatchView.h"

#include "data/AnalyticsEventId.h"
#include "data/ThemeColour.h"
#include "data/UsageNotifier.h"
#include "data/league/LadderData.h"
#include "modules/match/MatchPlayManager.h"
#include "modules/result/ResultPanel.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/Medals.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr float stepHeight = 36;
constexpr int highestStep = 5;
// The list's content starts at stairsLeft plus half a step for each step missing from
// stepsInSight. With four steps that is 24 + 102.5 * 2 = 229; from six steps on it is 24.
constexpr float stepWidth = 205, stairsLeft = 24;
constexpr int stepsInSight = 6;

// Returns the opponents and the player's own club, from the lowest step up.
std::vector<wire::RankUserMsg> ladderOf(const wire::RankChallengeListRspMsg& list) {
    // A higher rank number means a lower step, so the sort is descending. It's stable and the own
    // club is added last, so that on equal ranks it comes after the opponent.
    std::vector<wire::RankUserMsg> clubs(list.rank_lists().begin(), list.rank_lists().end());
    clubs.push_back(list.self_rank());
    std::ranges::stable_sort(clubs, std::greater{}, &wire::RankUserMsg::rank);
    return clubs;
}

// Returns the best rank among opponents who aren't stronger; if all are stronger, the weakest one's rank.
std::int32_t bestPlace(const wire::RankChallengeListRspMsg& list) {
    // Pairs compare their first part first, and false sorts before true, so any club that isn't
    // stronger beats all stronger ones. With an own capacity of 500, the clubs (rank 8, 450),
    // (rank 6, 480) and (rank 4, 900) get the keys (false, 8), (false, 6) and (true, 900), and the
    // result is 6. Equal capacity counts as not stronger. Without opponents the result is 0.
    const auto key = [own = list.self_rank().fighting_capacity()](const wire::RankUserMsg& club) {
        const bool weaker = club.fighting_capacity() <= own;
        return std::pair(!weaker, weaker ? club.rank() : club.fighting_capacity());
    };
    const auto best = std::ranges::min_element(list.rank_lists(), {}, key);
    return best == list.rank_lists().end() ? 0 : best->rank();
}

// An id of 0 can't identify a club, so the names are compared in that case.
bool isOwnClub(const wire::RankUserMsg& club) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    return club.id() != 0 ? club.id() == user.id : club.name() == user.name;
}

}  // namespace

LadderRankItem::LadderRankItem() : BaseView("com.app.pvp.rankItem") {
    clip("shaft").extraHeightChanged.connect(scope_, [this](float by) {
        deeper_ = by;
        settle();
    });
}

// On taller screens the steps are higher, too.
float LadderRankItem::home() const {
    // Steps above highestStep stay at its height. With deeper_ = 100 a step is 36 + 10 = 46 high,
    // so step 2 has its column at 100 - 92 = 8, and step 5 and those beyond at 100 - 230 = -130.
    constexpr float share = 0.1f;
    return deeper_ - (stepHeight + deeper_ * share) * float(std::min(step_, highestStep));
}

void LadderRankItem::show(const wire::RankUserMsg& club, int step, bool advised) {
    const bool own = isOwnClub(club), medal = showMedal(column_.clip("medal"), club.rank());
    column_.clip("frame").gotoAndStop(own ? 2 : advised ? 3 : 1);
    column_.text("txtRank").setText(medal ? "" : std::to_string(club.rank()));
    column_.text("txtRank").setTextColour(own ? themeColour("hi") : themeColour("text"));
    column_.text("txtName").setText(club.name());
    column_.text("txtLv").setText(fmt::format("等级 {}", club.level()));
    column_.text("txtPower").setText(std::to_string(club.fighting_capacity()));
    icon_.show(club.icon());
    // Stores the new step in any case, but moves the column only if the step has changed. As step_
    // starts at -1, the first call always places it.
    if (std::exchange(step_, step) == step) return;  // its animation may still be running
    settle();
}

void LadderRankItem::settle() {
    // A tween still running would overwrite the position set below.
    rt::tweens().stop(column_.content());
    column_.setPosition(0, home());
}

// The parameter only sets the delay, so that step 3 starts 0.18 seconds after step 0. The target
// comes from step_, so show() must have been called before.
void LadderRankItem::rise(int step) {
    constexpr double seconds = 0.3, apart = 0.06;
    column_.setPosition(0, deeper_ + height());
    rt::tweens().to(scope_, column_.content(), seconds, {{rt::Property::Y, home()}},
                    {.ease = rt::Ease::BackOut, .delay = rt::Seconds(apart * step)});
}

RankMatchView::RankMatchView()
    : PvpPage("com.app.pvp.rankMatch"),
      scroll_(clip("listHolder"), {.orientation = ListOptions::Orientation::Horizontal, .showScrollBar = false},
              [this](LadderRankItem& item, const wire::RankUserMsg& club, ListRowState place) {
                  // Reads advised_ while a row is drawn, so it has to be set before the list is
                  // updated.
                  item.show(club, place.index, club.rank() == advised_);
              }) {
    // New rows can appear after rise() was first called, so a pending animation gets another try
    // here. Row 1 is the second lowest step.
    scroll_.layoutChanged.connect(scope_, [this] {
        rise();
        if (const LadderRankItem* rival = scroll_.rowAt(1)) triggerGuide(GuideTrigger::LadderRival, rival->content());
    });
    btnLog_.clicked.connect(scope_, [this] {
        // This panel and the three below are created on the first tap and then kept for later
        // ones.
        if (!rankLogView_) rankLogView_.emplace();
        rankLogView_->open();
    });
    btnRank_.clicked.connect(scope_, [this] {
        if (!rankListView_) rankListView_.emplace();
        rankListView_->open();
    });
    btnRule_.clicked.connect(scope_, [this] {
        if (!rankRulePanel_) rankRulePanel_.emplace();
        rankRulePanel_->open();
    });
    btnCharge_.clicked.connect(scope_, [this] {
        if (!store_) store_.emplace();
        store_->open();
    });
    scroll_.clicked.connect(scope_, [this](int index) { challenge(scroll_[index]); });
    LadderNotifier::e().onGetChallengeList.connect(scope_, [this] { showList(); });
    LadderNotifier::e().onDareLadderRival.connect(scope_, [this] { showCounts(); });
    BagNotifier::e().onUpdateItemBg.connect(scope_, [this](std::int32_t) { showCounts(); });
    // Shows a list that LadderData already holds, without waiting for a notification.
    showList();
}

void RankMatchView::enter() {
    riseAgain();
    LadderData::instance().request();
}

// With the podium on screen, showList() plays its animation and clears rising_, so the call of
// rise() does nothing. Otherwise rise() animates the present rows, or leaves the flag set for
// those to come.
void RankMatchView::riseAgain() {
    rising_ = true;
    if (top_.visible()) showList();
    rise();
}

void RankMatchView::showList() {
    showCounts();
    const auto* list = LadderData::instance().list();
    if (!list) return;
    const bool first = list->rank_lists().empty() && list->self_rank().rank() == 1;
    // Must be read before the visibility changes below, as it tells whether the player has just
    // gained or lost the first place.
    const bool wasFirst = top_.visible();
    if (wasFirst && !first) top_.leave();
    top_.setVisible(first);
    scroll_.setVisible(!first);
    if (first) {
        top_.show(list->self_rank());
        // The exchange comes first because || may skip its right side: the flag has to be cleared
        // even if the podium would rise anyway.
        if (std::exchange(rising_, false) || !wasFirst) top_.rise();
        return;
    }
    advised_ = bestPlace(*list);
    scroll_.update(ladderOf(*list));
    // With few steps, near the top of the ladder, centres them.
    scroll_.content().setX(stairsLeft + stepWidth / 2 * float(std::max(0, stepsInSight - scroll_.count())));
    const auto own = std::ranges::find_if(scroll_.data(), isOwnClub);
    if (own != scroll_.data().end()) scroll_.scrollToIndex(int(own - scroll_.data().begin()));
}

// Starts the animation as soon as the rows exist, so that they never appear at their final position first.
void RankMatchView::rise() {
    // Leaves rising_ set when there are no rows, so that layoutChanged can start the animation
    // later. For the same reason it's cleared only once a row has really been animated.
    if (!rising_ || scroll_.count() == 0) return;
    for (int i = 0; i < scroll_.count(); ++i)
        if (auto* item = scroll_.rowAt(i)) {
            item->rise(i);
            rising_ = false;
        }
}

void RankMatchView::showCounts() {
    text("txtLeft").setText(std::to_string(LadderData::instance().challengeCount()));
    text("txtNum").setText(std::to_string(BagData::instance().getItemNum(goods::LadderDareTicket)));
}

void RankMatchView::challenge(const wire::RankUserMsg& club) {
    UsageNotifier::e().onEvent.emit(AnalyticsEventId::RANK_CHALLENGE, "");
    const auto* self = LadderData::instance().selfRank();
    // Taken before the match, since the list may change during it. From rank 12 against rank 9
    // this gives 3. An unknown own rank gives 0, which leaves out the text about the climb.
    const std::int32_t climbs = self ? self->rank() - club.rank() : 0;
    // Copies the id and rank, because club refers to an entry of the list, which an update may
    // replace before the callbacks run.
    const auto play = [this, climbs, id = club.id(), rank = club.rank()](const wire::RankStartRspMsg& match) {
        const auto played = [this, climbs, id, rank](const wire::RankStartRspMsg& match) {
            const bool higher = match.star_count() > 0 && climbs > 0;
            ResultPanel::instance().showResult(match,
                                               higher ? fmt::format("天梯前进{}位，现在第{}名", climbs, rank) : "");
            if (match.target_id() != id) SimpleTips::showTips("由于天梯竞争过于激烈，你的挑战对象更换了！");
            // A hidden page needs no new list now, as enter() requests one.
            if (!visible()) return;
            // After a victory, the club's rise is shown when the player closes the result.
            LadderData::instance().request();
            if (higher) ResultPanel::instance().closeCallback = rt::bound(scope_, [this] { riseAgain(); });
        };
        MatchPlayManager::instance().playBattle(match.battle_id(), rt::bound(scope_, played), match);
    };
    LadderData::instance().challenge(club.rank(), rt::bound(scope_, play));
}

}  // namespace korvale
