/*
 * Plays the talks as a timed scene. play() fills both sides, resets the scene through stop() and,
 * after a pause, moves the bar and the person at the desk towards the winner; when they arrive,
 * end() shows the verdict and the button. The timer and the movements belong to playing_, so
 * ending that scope cancels whatever is still to come.
 */
#include "modules/pvp/RobAnimation.h"

#include "data/Entries.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"
#include "ui/celebration/CelebrationLight.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>

namespace korvale {
namespace {

using namespace std::chrono_literals;

constexpr float half = 404, leaned = 300;   // of the power bar
constexpr float middle = 640, rolls = 300;  // position and movement of the person at the desk

FormationField::Players opponents(const wire::LootBattleRspMsg& result) {
    FormationField::Players players;
    std::size_t slot = 0;
    readEntries(result.players(), [&](const wire::LootPlayerMsg& entry) {
        // Entries beyond the number of slots are ignored, and slots without an entry keep their
        // initial value.
        if (slot >= players.size()) return;
        const auto player = std::make_shared<PlayerInfo>(entry.src_id());
        player->star = entry.star();
        player->stage = entry.stage();
        player->rawExp = entry.exp();
        player->fixedLevel = entry.level();
        players[slot++] = player;
    });
    return players;
}

}  // namespace

void DuelMan::show(const PlayerInfo& player) {
    clip("ring").gotoAndStop(quality::shown(player.config.quality, player.evolve));
    face_.show(player.config.iconUrl());
}

RobAnimation::RobAnimation() : BaseView("com.app.pvp.robAnimation") {
    clip("papers").add(papers_);
    confirm_.clicked.connect(scope_, [this] { confirmed.emit(); });
}

void RobAnimation::play(const wire::LootBattleRspMsg& result, const wire::LootUserInfoMsg& target, int person) {
    const LineupInfo& own = FormationData::instance().lineup();
    const SelfUserInfo& user = UserData::instance().userInfo;
    leftField_.show(own.formID, own.players);
    rightField_.show(result.form().id(), opponents(result));
    leftIcon_.show(UserInfo::getIconUrl(user.icon));
    rightIcon_.show(UserInfo::getIconUrl(target.icon()));
    text("leftTeam/nameTxt").setText(user.name);
    text("rightTeam/nameTxt").setText(target.name());
    text("leftTeam/fight").setText(std::to_string(own.fightPower()));
    text("rightTeam/fight").setText(std::to_string(target.fight_capacity()));
    // Kept in members because end() needs them long after this call, when the result may be gone.
    person_ = person;
    won_ = result.is_succeed();
    clip("comment").gotoAndStop(won_ ? 1 : 2);
    clip("winner").gotoAndStop(won_ ? 1 : 2);

    // Has to come before the timer is set, since it ends playing_ and would cancel the new run,
    // too.
    stop();
    him_.show(person_, Negotiator::Mood::Calm);
    rt::frames().after(playing_, 2500ms, [this] {
        // After a victory the bar's border moves right by 300, which lengthens the own side, while
        // the person goes from 640 to 340, towards the own team. After a defeat the values are
        // -300 and 940.
        const double side = won_ ? 1 : -1;
        rt::tweens().to(playing_, &leaning_, 1, {{leaning_, side * leaned}}, {.onStep = [this] { lean(leaning_); }});
        rt::tweens().to(playing_, part("picMC"), 1, {{rt::Property::X, middle - side * rolls}},
                        {.ease = rt::Ease::QuadInOut, .onEnd = [this] { end(); }});
    });
}

void RobAnimation::end() {
    const CelebrationLight light = won_ ? CelebrationLight::turf() : CelebrationLight::quality(quality::evolved);
    const float screen = won_ ? 24 : 656;  // left edge of the winner's screen, above which the confetti falls
    part("papers").setScrollRect(rt::Rect{screen, 96, 600, 356});
    part("papers").setPosition(screen, 96);
    // The middle of the winner's screen, which is 600 wide: 324 after a victory, 956 after a
    // defeat.
    const rt::Point over{screen + 300, 170};
    papers_->burst(over, over, 60, light);
    him_.show(person_, won_ ? Negotiator::Mood::Warm : Negotiator::Mood::Sad);
    for (const char* name : {"comment", "winner"}) part(name).setVisible(true);
    confirm_.setVisible(true);
    triggerGuide(GuideTrigger::TalksEnd, content());
}

void RobAnimation::stop() {
    // Comes first, so that no pending step can move the bar or call end() after the reset.
    playing_.end();
    rt::tweens().stop(&leaning_);
    papers_->clear();
    leaning_ = 0;
    lean(0);
    part("picMC").setX(middle);
    for (const char* name : {"comment", "winner"}) part(name).setVisible(false);
    confirm_.setVisible(false);
}

// Extends one side of the bar at the expense of the other, whose screen is dimmed.
void RobAnimation::lean(float by) {
    constexpr float darkest = 0.6f;
    // Runs from -1 to 1, so at most one screen is dark at a time. At by = 150 it's 0.5: the right
    // screen gets an alpha of 0.3 and the left one 0.
    const float won = by / leaned;
    part("leftDark").setAlpha(std::max(0.f, -won) * darkest);
    part("rightDark").setAlpha(std::max(0.f, won) * darkest);
    // Both halves together always measure 808. At by = 300 the left one is 704 wide, a scale of
    // about 1.74, and the right one 104, about 0.26.
    bar_.part("barLeft").setScaleX((half + by) / half);
    bar_.part("barRight").setX(half + by);
    bar_.part("barRight").setScaleX((half - by) / half);
    bar_.part("light").setX(half + by);
}

}  // namespace korvale
