#include "modules/pvp/RobAnimation.h"

#include "data/Entries.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "runtime/motion/Tweens.h"
#include "ui/guide/GuideMoment.h"

#include <algorithm>

namespace korvale {

namespace {

using namespace std::chrono_literals;

constexpr float half = 404, leaned = 300;

void fillMan(PitchMan& man, const PlayerPtr& player, std::size_t) {
    man.setVisible(player != nullptr);
    if (player) man.show(*player);
}

FormationField::Players opponents(const wire::LootBattleRspMsg& result) {
    FormationField::Players players;
    std::size_t slot = 0;
    readEntries(result.players(), [&](const wire::LootPlayerMsg& entry) {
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

RobAnimation::RobAnimation()
    : BaseView("com.app.pvp.robAnimation"),
      leftField_(clip("leftField"), fillMan),
      rightField_(clip("rightField"), fillMan) {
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
    text("comment/txt").setText(result.is_succeed() ? "恭喜你获得胜利" : "很遗憾比拼失败");
    person_.gotoAndStop(person);
    clip("comment").gotoAndStop(result.is_succeed() ? 1 : 2);

    stop();
    rt::frames().after(playing_, 2500ms, [this, won = result.is_succeed()] {
        rt::tweens().to(playing_, &leaning_, 1, {{leaning_, won ? leaned : -leaned}},
                        {.onStep = [this] { lean(leaning_); }});
    });
    rt::frames().after(playing_, 3600ms, [this] {
        rt::DisplayObject& comment = part("comment");
        comment.setVisible(true);
        comment.setScale(2);
        rt::tweens().to(playing_, comment, 0.25, {{rt::Property::Scale, 1}}, {.ease = rt::Ease::QuadIn});
        confirm_.setVisible(true);
        guideAt(GuideMoment::TalksEnd, content());
    });
}

void RobAnimation::stop() {
    playing_.end();
    rt::tweens().stop(&leaning_);
    leaning_ = 0;
    lean(0);
    part("comment").setVisible(false);
    confirm_.setVisible(false);
}

// The bar's own side grows at the cost of the other. The man about whom it is comes over to who wins.
void RobAnimation::lean(float by) {
    constexpr float dimmed = 0.35f, leaves = 150;
    const float won = by / leaned;
    person_.setX(personX_ - won * leaves);
    clip("leftField").setAlpha(1 - std::max(0.f, -won) * (1 - dimmed));
    clip("rightField").setAlpha(1 - std::max(0.f, won) * (1 - dimmed));
    bar_.part("barLeft").setScaleX((half + by) / half);
    bar_.part("barRight").setX(half + by);
    bar_.part("barRight").setScaleX((half - by) / half);
    bar_.part("light").setX(half + by);
}

}  // namespace korvale
