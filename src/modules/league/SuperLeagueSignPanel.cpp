/*
 * Runs the sign-up for the leagues: a page of cards with club counts, and a pop-up listing the
 * clubs of a tapped league by halves. Both look up their clubs in the data held by PVPLeagueData.
 * Signing sends a request from the pop-up, whose tried signal makes the page load that data anew
 * and redraw both. On closing, the pop-up reports its league so that the card can celebrate a new
 * sign-up.
 */
#include "modules/league/SuperLeagueSignPanel.h"

#include "data/user/UserInfo.h"
#include "modules/league/SignWindow.h"
#include "ui/Screens.h"
#include "ui/control/ClickSound.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {
namespace {

// The pointer leads into the stored answer, so use it at once and don't keep it across a load.
// Null means the answer has no entry for that half.
const wire::LeagueInfoMsg* findHalf(std::int32_t division, std::int32_t league, std::int32_t half) {
    const auto& leagues = PVPLeagueData::instance().signInfo().leagues();
    const auto at = std::ranges::find_if(leagues, [&](const wire::LeagueInfoMsg& entry) {
        return entry.type() == division && entry.league_type() == league && entry.team_type() == half;
    });
    return at == leagues.end() ? nullptr : &*at;
}

bool isOwn(const wire::TeamBase& team) {
    return team.user_id() == UserData::instance().userInfo.id;
}

}  // namespace

SuperLeagueSignListPanel::SuperLeagueSignListPanel()
    : PopUpPanel("assets.superleague.SignListSkin"),
      teams_(clip("container"), {.padding = 4, .selectable = false}, "assets.superleague.SignItem",
             [](FaceRow& row, const wire::TeamBase& team, ListRowState place) {
                 row.text("txtName").setText(team.name());
                 row.text("txtRank").setText(std::to_string(place.index + 1));
                 row.text("txtLevel").setText(fmt::format("等级 {}", team.level()));
                 row.text("txtFight").setText(std::to_string(team.fight()));
                 row.part("mark").setVisible(isOwn(team));
                 row.icon.show(UserInfo::getIconUrl(team.icon()));
             }) {
    halves_.changed.connect(scope_, [this](int) { refresh(); });
    btnSign_.clicked.connect(scope_, [this] { sign(); });
    btnAward_.clicked.connect(scope_, [this] { awards_.show(league_, division_); });
    awards_.signing.connect(scope_, [this] { sign(); });
}

// The keys have to be set before open, because what onOpen shows is looked up by them.
void SuperLeagueSignListPanel::show(std::int32_t league, std::int32_t division) {
    league_ = league;
    division_ = division;
    open();
}

void SuperLeagueSignListPanel::onOpen() {
    halves_.select(0);
    seconds_.countUp(0, [this](int) { showWindow(); });
    triggerGuide(GuideTrigger::LeagueClubs, content());
}

void SuperLeagueSignListPanel::onClose() {
    seconds_.stop();
    closed.emit(league_);
}

void SuperLeagueSignListPanel::refresh() {
    // A negative selection counts as the first half, here as in sign.
    const std::int32_t half = std::max(0, halves_.selected());
    text("txtHead").setText(LeaguePlace{division_, league_, half}.title());
    const wire::LeagueInfoMsg* group = findHalf(division_, league_, half);
    teams_.setData(group ? std::vector<wire::TeamBase>{group->teams().begin(), group->teams().end()}
                         : std::vector<wire::TeamBase>());
    if (const int own = teams_.indexOf(UserData::instance().userInfo.id); own >= 0) teams_.showIndex(own);
    showWindow();
    awards_.refresh();
}

void SuperLeagueSignListPanel::showWindow() {
    const SignWindow window;
    text("txtTime").setText(window.time + window.mark);
    window.show(btnSign_);
}

void SuperLeagueSignListPanel::sign() {
    wire::PVPLeagueSignReqMsg request;
    request.set_type(division_);
    request.set_league_type(league_);
    request.set_team_type(std::max(0, halves_.selected()));
    // Reloads after a refusal or a lost answer, too, because only the server knows whether the club is signed up.
    net().call(scope_, request, [this](const wire::PVPLeagueSignRspMsg&) { tried.emit(); },
               {.failed = [this](const CallFailure&) { tried.emit(); }});
}

SuperLeagueSignPanel::SuperLeagueSignPanel() : LeaguePanel("assets.superleague.SignSkin") {
    for (std::int32_t league = 0; league < SuperLeague::leagues; ++league) {
        cards_.push_back(std::make_unique<SignCard>(clip(fmt::format("cup{}", league)), league));
        onTap(scope_, cards_.back()->content(), [this, league] {
            // Made at the first tap and kept, so its signals are connected just once.
            if (!list_) {
                list_.emplace();
                list_->tried.connect(scope_, [this] {
                    PVPLeagueData::instance().requestPlace();
                    load();
                });
                // Cheers only if the club went from unsigned to signed while the list was open.
                // wasSigned_ is therefore taken on each tap, before show.
                list_->closed.connect(scope_, [this](std::int32_t league) {
                    if (!wasSigned_ && PVPLeagueData::instance().isSigned()) cards_[std::size_t(league)]->cheer();
                });
            }
            wasSigned_ = PVPLeagueData::instance().isSigned();
            list_->show(league, division);
        });
    }
    btnRule_.clicked.connect(scope_, [this] {
        if (!rules_) rules_.emplace();
        rules_->open();
    });
}

void SuperLeagueSignPanel::enter() {
    refresh();
    for (const auto& card : cards_) card->raiseScarf();
    load();
}

void SuperLeagueSignPanel::load() {
    // Ignores the message and reads PVPLeagueData instead, which must have taken in the answer
    // before this runs.
    const auto answered = [this](const wire::PVPLeagueSignInfoRspMsg&) {
        refresh();
        if (list_ && list_->isOpen()) list_->refresh();
        showWinners();
        showWindow();
        triggerGuide(SignWindow().open ? GuideTrigger::LeagueSignUp : GuideTrigger::Nothing, content());
        seconds_.countUp(0, [this](int seconds) {
            constexpr int rest = 4;
            showWindow();
            // The cards wave in turn: with five of them, second 4 moves card 1, second 16 card 4,
            // and second 20 wraps round to card 0. Second 0 would pass the remainder test, hence
            // the check before it.
            if (seconds > 0 && seconds % rest == 0) cards_[std::size_t(seconds / rest) % cards_.size()]->wave();
        });
    };
    net().call(shown_, wire::PVPLeagueSignInfoReqMsg(), answered, silentRefusal());
}

void SuperLeagueSignPanel::showWindow() {
    const SignWindow window;
    rt::TextField &time = text("txtTime"), &mark = text("txtMark");
    time.setText(window.time);
    mark.setText(window.mark);
    // Measured after both texts are set. Room for the mark plus 6 is kept free at the right end of
    // its field: with a field from 200 to 300, a text 34 wide and time 150 wide, the gap is 40 and
    // time starts at 110. Without a mark, time ends at the field's right edge.
    const float gap = window.mark.empty() ? 0 : mark.textWidth() + 6;
    time.setX(mark.x() + mark.width() - gap - time.width());
}

// Shown once between two seasons.
void SuperLeagueSignPanel::showWinners() {
    const wire::PVPLeagueSignInfoRspMsg& info = PVPLeagueData::instance().signInfo();
    const bool between = DateUtil::remainingSeconds(info.start_time()) > 0 && !info.job_compition_name().empty();
    // load runs on each visit and after each attempt to sign up, so winnersShown_ keeps the podium
    // from opening again. It falls back to false once the season starts, ready for the next break.
    if (between && !winnersShown_) {
        if (!winners_) winners_.emplace();
        winners_->open();
    }
    winnersShown_ = between;
}

// A card adds up the halves of its league: 12 clubs in one and 9 in the other show as 21. A
// missing half adds nothing.
void SuperLeagueSignPanel::refresh() {
    for (std::int32_t league = 0; league < SuperLeague::leagues; ++league) {
        int count = 0;
        bool own = false;
        for (std::int32_t half = 0; half < SuperLeague::halves; ++half)
            if (const wire::LeagueInfoMsg* group = findHalf(division, league, half)) {
                count += group->teams_size();
                own = own || std::ranges::any_of(group->teams(), isOwn);
            }
        cards_[std::size_t(league)]->show(division, count, own);
    }
}

}  // namespace korvale
