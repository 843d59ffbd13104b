/*
 * Runs the screen that compares the two clubs of the next match. On opening, showHead() fills both
 * pennants and starts the balance, which tips by the difference in power, and showDetail() fills
 * the player's own eleven if it is known. Later changes to the super league line-up refresh only
 * that second part. The moving angles are plain fields that tweens write to, and hang() turns them
 * into positions at every step.
 */
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "modules/league/Balance.h"
#include "modules/league/LeagueCondition.h"
#include "modules/league/LeaguePanel.h"
#include "modules/lineup/TacticsFit.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/TextFieldTool.h"
#include "ui/image/UserPortrait.h"
#include "ui/pitch/FormationFieldView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace korvale {
namespace {

// A club's pennant with its power, which hangs from the balance.
class Pennant : public BaseView {
public:
    Pennant(rt::Clip& skin, std::string who, std::string form, std::string_view side)
        : BaseView(skin),
          who_(std::move(who)),
          form_(std::move(form)),
          portrait_(picture("disc/face"), picture(fmt::format("icon{}", side))) {}

    template <class Results>
    void show(const std::string& name, const std::string& icon, std::int32_t power, bool heavier,
              const Results& results) {
        power_ = power;
        text(who_ + "Name").setText(name);
        // The disc disappears when the portrait has nothing to show.
        part("disc").setVisible(portrait_.show(icon));
        // The pennant has a light and a heavy version. Both get the number and are centred, but
        // only one is visible.
        part("light").setVisible(!heavier);
        part("heavy").setVisible(heavier);
        showForm(*this, form_, results);
        for (rt::TextField* weight : {&light_, &heavy_}) weight->setText(std::to_string(power));
        centre("light", light_);
        centre("heavy", heavy_);
    }
    void countUp(rt::Scope& scope, double seconds) {
        for (rt::TextField* weight : {&light_, &heavy_}) {
            // Counts up to the power that show() stored, so show() has to come first. It has also
            // centred the final number by then, which this reset to 0 leaves in place.
            weight->setText("0");
            TextFieldTool::tweenNumber(scope, *weight, power_, seconds);
        }
    }

private:
    void centre(std::string_view group, const rt::TextField& number) {
        // Moves the group left by half of its extent up to the end of the number: a number at 40
        // with a width of 80 gives -60.
        part(group).setX(-(number.x() + number.textWidth()) / 2);
    }

    // who_ has to be declared before light_, whose initialiser reads it to find its text field.
    const std::string who_, form_;
    std::int32_t power_ = 0;
    rt::TextField &light_ = text("light/" + who_ + "Fight"), &heavy_ = text("heavy/fight");
    UserPortrait portrait_;
};

// The screen that compares both clubs of the next match. A second tab shows the player's eleven as a list or, turned
// over, on a pitch.
class SuperLeagueCompareControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueCompareControl(ModuleSetup setup)
        : FullScreenModuleControl(std::move(setup)),
          players_(
              clip("detail/leftList/container"), {.selectable = false, .scrollEnabled = false},
              "assets.superleague.CompareItem",
              [this](BaseView& row, const PlayerPtr& player, ListRowState place) { fillPlayer(row, *player, place); }),
          pitch_(clip("detail/leftDetail/fieldHolder"),
                 [](FormationSlotCell& cell, const PlayerPtr& player, std::size_t) {
                     // An empty slot of the formation hides its cell.
                     cell.setVisible(player != nullptr);
                     if (player) cell.show(player->config, 30);
                 }) {
        tab_.changed.connect(scope_, [this](int page) {
            part("compare").setVisible(page == 0);
            part("detail").setVisible(page == 1);
        });
        btnBack_.clicked.connect(scope_, [this] { turn(list_, sheet_); });
        btnDetail_.clicked.connect(scope_, [this] { turn(sheet_, list_); });
        // The list is the side that shows first. turn() relies on exactly one side being visible.
        sheet_.setVisible(false);
    }

private:
    std::string_view background() const override { return "mainbg"; }
    void onOpen() override {
        showHead(PVPLeagueData::instance().currentMatch());
        // The line-up may not be known yet. In that case the listener below fills the details when
        // it arrives.
        if (const LineupInfo* lineup = FormationData::instance().superLeagueLineup()) showDetail(*lineup);
        LineupNotifier::e().onChangeLineup.connect(openScope_, [this](const LineupInfo& lineup) {
            // The notifier also reports other line-ups, which don't belong on this screen.
            if (lineup.isSuperLeague()) showDetail(lineup);
        });
        tab_.select(0);
    }
    void onClose() override { weighing_.end(); }

    // Turns the paper over: one side narrows to nothing, then the other one widens.
    void turn(rt::DisplayObject& from, rt::DisplayObject& to) {
        constexpr double half = 0.15;
        // A click during a turn is ignored, as a second turn would work on the same two sides.
        if (!from.visible() || rt::tweens().moves(&from)) return;
        rt::tweens().to(scope_, from, half, {{rt::Property::ScaleX, 0}},
                        {.ease = rt::Ease::QuadIn, .onEnd = [this, &from, &to] {
                             from.setVisible(false);
                             from.setScaleX(1);
                             to.setVisible(true);
                             to.setScaleX(0);
                             rt::tweens().to(scope_, to, half, {{rt::Property::ScaleX, 1}});
                         }});
    }

    void showHead(const wire::PVPLeagueCurrentMatchRspMsg& match) {
        const std::int32_t own = match.self_fight(), other = match.target_fight();
        // Both comparisons are strict, so with equal powers both pennants use their light version.
        self_.show(match.self_name(), match.self_icon(), own, own > other, match.s_recent());
        target_.show(match.target_name(), match.target_icon(), other, other > own, match.t_recent());
        weigh(leanOf(own, other));
    }

    // The powers count up while the bar overshoots and settles. The pennants follow with a short delay.
    void weigh(float lean) {
        constexpr double counts = 1.1, swings = 0.8;
        // The bar swings 2 degrees past its goal: a lean of 6 goes to 8 and back, and -6 goes to
        // -8. Zero needs its own case because copysign would still return 2 for it.
        const float beyond = lean == 0 ? 0 : std::copysign(2.f, lean);
        // An earlier weighing ends before the angles are reset, or its tweens would go on writing
        // to them.
        weighing_.end();
        bar_ = hung_ = 0;
        hang();
        self_.countUp(weighing_, counts);
        target_.countUp(weighing_, counts);
        // The lamp marks the side that sinks, which is the target's for a positive lean. It stays
        // hidden when the bar is level.
        lamp_.setVisible(lean != 0);
        lamp_.setAlpha(0);
        lamp_.setX(lean > 0 ? ball.x + arm : ball.x - arm);
        // The bar and the pennants have separate angles, so that the pennants can trail by 0.08 s.
        // The swing takes 0.8 s and settling the remaining 0.3 s, which brings the bar to rest as
        // the numbers finish.
        for (float* angle : {&bar_, &hung_}) {
            const rt::Seconds late(angle == &hung_ ? 0.08 : 0);
            rt::tweens().to(weighing_, angle, swings, {{*angle, lean + beyond}},
                            {.delay = late,
                             .onStep = [this] { hang(); },
                             .onEnd =
                                 [this, angle, lean] {
                                     rt::tweens().to(weighing_, angle, counts - swings, {{*angle, lean}},
                                                     {.ease = rt::Ease::QuadInOut, .onStep = [this] { hang(); }});
                                 }});
        }
        // The lamp fades in only after the numbers have counted up.
        rt::tweens().to(weighing_, lamp_, 0.15, {{rt::Property::Alpha, 1}}, {.delay = rt::Seconds(counts)});
    }
    void hang() {
        constexpr float cord = 30;
        // Turns the angle in degrees into the drop at the end of the arm: 6 degrees give 308 *
        // sin(6°), or about 32. One pennant rises by this amount and the other sinks, while both
        // keep their x.
        const float falls = arm * std::sin(hung_ * std::numbers::pi_v<float> / 180);
        part("compare/crossbar").setRotation(bar_);
        self_.setPosition(ball.x - arm, ball.y + cord - falls);
        target_.setPosition(ball.x + arm, ball.y + cord + falls);
    }

    void showDetail(const LineupInfo& lineup) {
        std::vector<PlayerPtr> players(lineup.players.begin(), lineup.players.end());
        // The list skips empty slots, but the pitch below gets the complete line-up, where the
        // position in the array matters.
        std::erase(players, nullptr);
        // Starting at 1 keeps the division in fillPlayer() valid when all powers are 0. The
        // maximum has to be ready before setData(), since the rows are scaled by it.
        best_ = 1;
        for (const PlayerPtr& player : players) best_ = std::max(best_, powerOf(*player));
        players_.setData(std::move(players));
        pitch_.show(lineup.formID, lineup.players);
        figure_.show(lineup.formID, {.colour = themeColour("q3"), .star = 11});
        text("detail/leftList/club").setText(UserData::instance().userInfo.name);
        text("detail/formation").setText(FormationData::formationName(lineup.formID));
        text("detail/fight").setText(std::to_string(LeagueCondition(lineup).power));
        fit_.show(TacticsLook(lineup, lineup.tacticsId).fitRate(lineup.players));
    }

    static std::int32_t powerOf(const PlayerInfo& player) {
        // The power depends on the super league line-up as a whole, which is fetched here and not
        // passed in. Without one, it is 0.
        const LineupInfo* lineup = FormationData::instance().superLeagueLineup();
        return lineup ? FightCapacityUtil::playerFightPower(player, *lineup) : 0;
    }

    void fillPlayer(BaseView& row, const PlayerInfo& player, ListRowState place) {
        constexpr int rowsAboveCorner = 9;
        constexpr float right = 412, beforeCorner = 314;
        // The position selects a frame, so it is kept within 1 to 4.
        const int position = std::clamp(player.config.pos, 1, 4);
        row.part("bg").setVisible(place.index % 2 == 0);
        // The first nine rows use the full width. From the tenth on, the background is narrower
        // and the number moves left to keep the corner free.
        row.part("bg").setScaleX(place.index < rowsAboveCorner ? 1 : 0.84f);
        row.clip("posMark").gotoAndStop(position);
        row.clip("share").gotoAndStop(position);
        // The bar is relative to the strongest player: 600 against a best of 800 gives 0.75.
        row.clip("share").setScaleX(float(powerOf(player)) / float(best_));
        row.text("nickName").setText(player.config.name);
        row.text("playerFight").setText(std::to_string(powerOf(player)));
        row.text("playerFight").setX(place.index < rowsAboveCorner ? right : beforeCorner);
    }

    static constexpr rt::Point ball{640, 206};
    static constexpr float arm = 308;  // from the ball to a pennant's cord

    TabBar tab_{clip("tab")};
    Pennant self_{clip("compare/self"), "self", "s", "L"}, target_{clip("compare/target"), "target", "t", "R"};
    rt::DisplayObject &lamp_ = part("compare/lamp"), &list_ = part("detail/leftList"),
                      &sheet_ = part("detail/leftDetail");
    // Angles in degrees of the bar and of the pennants, equal once the balance has settled.
    float bar_ = 0, hung_ = 0;
    std::int32_t best_ = 1;  // highest power in the eleven
    HButton btnBack_{clip("detail/leftList/btnBack")}, btnDetail_{clip("detail/leftDetail/btnDetail")};
    ScrollList<BaseView, PlayerPtr, &PlayerInfo::id> players_;
    FormationFieldView<FormationSlotCell> pitch_;
    FormationDiagram& figure_ = FormationDiagram::in(clip("detail/figure"));
    FitRateView fit_{clip("detail/fitClip")};
    // Declared last and so destroyed first, before the angles and pennants that its tweens use.
    rt::Scope weighing_;
};

const ModuleClass<SuperLeagueCompareControl> compare("SuperLeagueCompareControl");

}  // namespace
}  // namespace korvale
