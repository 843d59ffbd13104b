/*
 * Presents a club before its match and starts the match or a sweep. show() stores the club,
 * derives a ticket from it through ticketOf(), and hands that to the virtual fill(). Notifier
 * events later rebuild the ticket the same way, while awards and opponent are set only by show().
 * The buttons meet in start(), which either runs the given CopyMatch function or offers a reset
 * when no challenge is left. The star variant overrides fill() and showOpponent() to add
 * conditions and a picture.
 */
#include "modules/copy/MatchChallengePanel.h"

#include "data/Markup.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/copy/CopyMatch.h"
#include "runtime/Frames.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr std::int32_t clubWithNote = 106;
constexpr int framesBetweenStars = 4;

// Loops count from 0 but the clips from 1, so condition(0) gives "condition1".
std::string condition(int number) {
    return fmt::format("condition{}", number + 1);
}

// A VIP level without a table row counts as not entitled; any nonzero count entitles.
bool sweepsThree() {
    const VipVo* vip = VipConfig::instance().getVip(UserData::instance().userInfo.vipLv());
    return vip && vip->leagueMoreSweepCount;
}
}  // namespace

MatchChallengePanel::MatchChallengePanel(const char* skin, float cellScale, float padding)
    : PopUpPanel(skin),
      awardList_(
          clip("mcContent"),
          {.orientation = ListOptions::Orientation::Horizontal,
           .padding = padding,
           .selectable = false,
           .showScrollBar = false},
          [cellScale] {
              auto cell = std::make_unique<ItemCell>();
              cell->content().setScale(cellScale);
              cell->setSize();
              return cell;
          },
          showAward) {
    fightButton_.clicked.connect(scope_, [this] { start(CopyMatch::challenge); });
    sweepButton_.clicked.connect(scope_, [this] {
        if (maySweep()) start(CopyMatch::sweep);
    });
    vipSweepButton_.clicked.connect(scope_, [this] {
        if (maySweep()) sweepThree();
    });
}

// The order matters: refresh() reads club_, and the award list reads the ticket_ that refresh()
// has just built.
void MatchChallengePanel::show(const CopyClub& club) {
    club_ = club;
    refresh();
    awardList_.setData(ticket_.awards);
    showOpponent();
    open();
}

void MatchChallengePanel::onOpen() {
    CopyNotifier::e().onUpdateCopy.connect(openScope_, [this] { refresh(); });
    CopyNotifier::e().onUpdateClub.connect(openScope_, [this](const LeagueClubVo&) { refresh(); });
}

void MatchChallengePanel::refresh() {
    ticket_ = ticketOf(club_);
    fill(ticket_);
}

// Subclasses that override this must call it too, since the common texts and both sweep buttons
// are set here. The VIP button needs the ticket's permission as well as the VIP entitlement.
void MatchChallengePanel::fill(const ChallengeTicket& ticket) {
    text("txtTitle").setMarkup(ticket.title);
    text("tfPower").setText(std::to_string(ticket.power));
    text("tfDes").setMarkup(ticket.describe);
    text("tfFormation").setMarkup(colorText("阵型 ", themeColour("text2")) + ticket.formation);
    text("tfEnergy").setText(std::to_string(ticket.energy));
    text("tfEuro").setText(std::to_string(ticket.euro));
    text("tfExp").setText(std::to_string(ticket.exp));
    sweepButton_.setUsable(ticket.canSweep);
    vipSweepButton_.setUsable(ticket.canSweep && sweepsThree());
}

// Shows the best player of an elite club.
void MatchChallengePanel::showOpponent() {
    const ExcellentClubVo* club = ExcellentConfig::instance().getExcellent(club_.id);
    const PlayerConfigInfo* player = club ? PlayerConfig::instance().getPlayerConfig(club->playerId) : nullptr;
    // The cell is created at the first call and reused for later clubs. It is hidden if the club
    // has no elite entry or its player is not in the table.
    if (!face_) {
        face_ = std::make_unique<ItemCell>();
        face_->placeIn(clip("face"));
    }
    face_->setVisible(player != nullptr);
    if (player) face_->show(playerLook(*player));
}

// With no challenge left, the match function is not called and the reset panel opens for the same
// club. Otherwise the match receives a callback that closes this panel, bound to openScope_.
void MatchChallengePanel::start(void (*match)(const CopyClub&, std::function<void()>)) {
    if (ticket_.left <= 0) return reset_.show(club_);
    match(club_, rt::bound(openScope_, [this] { close(); }));
}

bool MatchChallengePanel::maySweep() const {
    if (!ticket_.canSweep) SimpleTips::showTips("先拿下这里的全部星星，才能扫荡");
    return ticket_.canSweep;
}

// Checks the VIP level first, then the remaining challenges. A career club with 0 left passes the
// tooFew test on purpose, so that start() can offer the reset.
void MatchChallengePanel::sweepThree() {
    if (!sweepsThree()) return SimpleTips::showTips("VIP等级不足!");
    // A reset would discard the remaining challenges. Elite clubs are swept as often as they have challenges.
    const bool tooFew = club_.kind == CopyKind::Career && ticket_.left > 0 && ticket_.left < sweepsAtOnce;
    if (tooFew) return SimpleTips::showTips(fmt::format("今天只剩{}次，请点“扫荡1次”", ticket_.left));
    start(CopyMatch::sweepThree);
}

MatchChallengeStarPanel::MatchChallengeStarPanel() : MatchChallengePanel("com.general.match1", 0.9f, 8) {
    text("txtTiaojian").setText("通关条件");
    tacticsInfoButton_.clicked.connect(scope_, [this] { tacticsInfoPanel_.setVisible(true); });
    noteClose_.clicked.connect(scope_, [this] { tacticsInfoPanel_.setVisible(false); });
}

// Conditions without text are hidden. The panel is shortened by 104 only if the second and third
// are both empty; if either has text, the amount is 0.
void MatchChallengeStarPanel::fill(const ChallengeTicket& ticket) {
    MatchChallengePanel::fill(ticket);
    for (int i = 0; i < 3; ++i) {
        const std::string& words = ticket.conditions[std::size_t(i)];
        part(condition(i)).setVisible(!words.empty());
        text(condition(i) + "/txt").setMarkup(words);
    }
    constexpr float otherConditions = 104;
    height_.shortenBy(ticket.conditions[1].empty() && ticket.conditions[2].empty() ? otherConditions : 0);
    tacticsInfoButton_.setVisible(club().id == clubWithNote);
    // Every refill closes the note again, including one caused by a notifier event while the panel
    // is open.
    tacticsInfoPanel_.setVisible(false);
}

void MatchChallengeStarPanel::showOpponent() {
    picture_.show(UserInfo::getBigIconUrl(club().icon));
}

// Highlights the three star conditions one after another.
void MatchChallengeStarPanel::onOpened() {
    triggerGuide(GuideTrigger::MatchTicket, content());
    // Each star grows to 1.4, shrinks to 1.2 and returns to 1 at two-frame intervals. The first
    // changes in frames 1, 3 and 5, the second in 5, 7 and 9, so one star starts as the previous
    // one settles.
    for (int i = 0; i < 3; ++i) {
        rt::DisplayObject& star = part(condition(i) + "/star");
        rt::frames().inFrames(lighting_, 1 + i * framesBetweenStars, [&star] { star.setScale(1.4f); });
        rt::frames().inFrames(lighting_, 3 + i * framesBetweenStars, [&star] { star.setScale(1.2f); });
        rt::frames().inFrames(lighting_, 5 + i * framesBetweenStars, [&star] { star.setScale(1); });
    }
}

}  // namespace korvale
