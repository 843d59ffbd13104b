/*
 * Runs the page with the current match and the league's news. enter() switches between the view of
 * the draw and that of the match, then sends two independent requests: one feeds show(), the other
 * fills the news list. A refused match request emits missing unless a match has been shown before,
 * which hasMatch_ records. makeItem() wires the like button of a news row to agree(), which puts
 * the new count back into the list.
 */
#include "modules/league/SuperLeagueMatchPanel.h"

#include "data/tables/league/LeagueRewardConfig.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"

#include <fmt/format.h>

namespace korvale {

SuperLeagueMatchPanel::SuperLeagueMatchPanel()
    : LeaguePanel("assets.superleague.MatchSkin"),
      news_(
          clip("container"), {.padding = 4, .selectable = false}, [this] { return makeItem(); },
          [](SuperLeagueNewsItem& item, const wire::NewMsg& news) {
              item.text("txtNews").setText(news.content());
              item.text("zan/txtAgree").setText(std::to_string(news.goods()));
          }) {
    onTap(scope_, part("match"), [this] { compared.emit(); });
}

std::unique_ptr<SuperLeagueNewsItem> SuperLeagueMatchPanel::makeItem() {
    auto item = std::make_unique<SuperLeagueNewsItem>();
    // The handler holds the row, not a news entry; agree() looks up what the row stands for at the
    // time of the click.
    item->zan.clicked.connect(scope_, [this, &item = *item] { agree(item); });
    return item;
}

void SuperLeagueMatchPanel::enter() {
    const LeaguePlace& place = PVPLeagueData::instance().place();
    const bool drawing = PVPLeagueData::instance().phase() == LeaguePhase::Draw;
    part("drawlots").setVisible(drawing);
    part("drawlots/invitation").setVisible(place.isChampions() || place.isCup());
    part("match").setVisible(!drawing);
    part("container").setVisible(!drawing);
    if (!drawing) animateCaptains();
    net().call(
        shown_, wire::PVPLeagueCurrentMatchReqMsg(),
        [this](const wire::PVPLeagueCurrentMatchRspMsg& match) { show(match); }, silentRefusal([this](int) {
            // With a match from an earlier answer the page still has something to show, so a
            // refusal then changes nothing.
            if (!hasMatch_) missing.emit();
        }));
    net().call(
        shown_, wire::PVPLeagueObtainNewsReqMsg(),
        [this](const wire::PVPLeagueObtainNewsRspMsg& news) {
            news_.setData({news.msgs().begin(), news.msgs().end()});
        },
        silentRefusal([this](int) { news_.endLoading(); }));
}

// The captains step forward into the light, then the ball rolls in between them.
void SuperLeagueMatchPanel::animateCaptains() {
    using enum rt::Property;
    constexpr double stepping = 0.4, rolling = 0.3;
    rt::Tweens& tweens = rt::tweens();
    for (const char* captain : {"match/scene/home", "match/scene/guest"}) {
        rt::DisplayObject& figure = part(captain);
        // The start is computed from the current y, which is the resting place only while the
        // figure stands still. Entering the page again during the motion must therefore not start
        // it anew.
        if (tweens.moves(&figure)) return;
        tweens.from(scope_, figure, stepping, {{Y, figure.y() - 12}, {Scale, 0.94}});
    }
    rt::DisplayObject& ball = part("match/scene/ball");
    if (tweens.moves(&ball)) return;
    tweens.from(scope_, part("match/scene/hall/light"), stepping, {{Scale, 0.5}, {Alpha, 0}});
    // The delay equals the captains' time, so the ball sets off when they have arrived, and the
    // whole scene takes 0.7 seconds.
    tweens.from(scope_, ball, rolling, {{Y, ball.y() - 34}, {Scale, 0.5}, {Rotation, -360}, {Alpha, 0}},
                {.delay = rt::Seconds(stepping)});
}

void SuperLeagueMatchPanel::show(const wire::PVPLeagueCurrentMatchRspMsg& match) {
    const LeaguePlace place{match.jobs(), match.league_type(), match.team_id()};
    // A negative own score means that the match hasn't been played.
    const bool played = match.self_score() >= 0;
    hasMatch_ = true;
    text("match/txtLTeam").setText(match.self_name());
    text("match/txtRTeam").setText(match.target_name());
    text("match/txtLFight").setText(std::to_string(match.self_fight()));
    text("match/txtRFight").setText(std::to_string(match.target_fight()));
    text("match/txtContent")
        .setText(fmt::format("{} ： {}",
                             place.isChampions() ? "冠赛"
                             : place.isCup()     ? "杯赛"
                                                 : "联赛",
                             match.type() == 0 ? "客场" : "主场"));
    part("match/txtScore").setVisible(!played);
    text("match/mcScore").setText(played ? fmt::format("{} : {}", match.self_score(), match.target_score()) : "");
    // Reduces the score to 1, 0 or -1 for the lookup of the reward: 3:1 gives 1 - 0 = 1, 1:1 gives
    // 0 and 0:2 gives 0 - 1 = -1.
    const int won = (match.self_score() > match.target_score()) - (match.self_score() < match.target_score());
    const auto* award =
        LeagueAllRewardConfig::instance().getAllReward(match.jobs(), match.league_type(), match.type(), won);
    // If both strengths are 0, the reward stays blank, as it does when the table has no entry or
    // an empty one.
    const bool isThere = match.self_fight() != 0 || match.target_fight() != 0;
    text("match/txtAward")
        .setText(isThere && award && !award->awards.empty() ? std::to_string(award->awards.front().num) : "");
    left_.show(UserInfo::getBigIconUrl(match.self_icon()));
    right_.show(UserInfo::getBigIconUrl(match.target_icon()));
    showForm(*this, "match/s", match.s_recent());
    showForm(*this, "match/t", match.t_recent());
}

void SuperLeagueMatchPanel::agree(const SuperLeagueNewsItem& item) {
    const int index = news_.indexOf(item);
    if (index < 0) return;
    wire::PVPLeagueAgreeNewsReqMsg request;
    request.set_id(news_[index].id());
    // The lambda owns a copy of the entry, because the list may have changed when the answer
    // arrives and the index may then mean another item. It is mutable so that the copy can take
    // the new count.
    net().call(scope_, request, [this, news = news_[index]](const wire::PVPLeagueAgreeNewsRspMsg& answer) mutable {
        news.set_goods(answer.goods());
        news_.setEntry(std::move(news));
    });
}

}  // namespace korvale
