#include "modules/guide/GuideSteps.h"

#include "data/NewbieStep.h"

#include <algorithm>

namespace korvale {

namespace {

using Kind = GuideBeat::Kind;
using M = GuideMoment;
using N = NewbieStepEnum;

GuideBeat say(std::int32_t line) {
    return {Kind::Say, line};
}
GuideBeat press(std::string_view part, std::int32_t tip = 0) {
    return {Kind::Press, 0, part, tip};
}
GuideBeat look(rt::Rect area, std::int32_t tip) {
    return {Kind::Look, 0, {}, tip, area};
}
GuideBeat movie(std::string_view name) {
    return {Kind::Movie, 0, name};
}
constexpr GuideBeat report{Kind::Report};
GuideBeat step(std::int32_t next) {
    return {Kind::Step, next};
}

GuideStep first(std::int32_t newbie, GuideMoment moment, std::vector<GuideBeat> beats) {
    return {newbie, {}, GuideStep::anyStep, moment, std::move(beats)};
}

constexpr rt::Rect conditions{442, 175, 650, 165}, gains{405, 375, 480, 200};
constexpr std::string_view scouts = "bottomMenuBar/btn5", lineup = "bottomMenuBar/btn0", copies = "bottomMenuBar/btn3";

const std::vector<GuideStep> steps{
    // Scouts bring a first player.
    first(N::Scout, M::Main, {say(12), press(scouts, 2021001)}),
    first(N::Scout, M::Scouts, {press("panel2")}),
    first(N::Scout, M::ScoutsCame, {say(14)}),
    first(N::Scout, M::ScoutsSeen, {press("closeBtn")}),
    first(N::Scout, M::ScoutsLeft, {report, step(N::ReplacePlayer)}),

    // He joins the eleven, and that plays its first match.
    first(N::ReplacePlayer, M::Main, {press(lineup, 2022001)}),
    first(N::ReplacePlayer, M::Eleven, {press("recommendBtn", 2022002)}),
    first(N::ReplacePlayer, M::FieldPlayer, {press("replaceBtn")}),
    first(N::ReplacePlayer, M::BestEleven, {say(15), press("matchBtn", 2022004)}),
    first(N::ReplacePlayer, M::CareerClubs, {press("")}),
    first(N::ReplacePlayer, M::MatchTicket, {look(conditions, 2030001), press("btnFight")}),
    first(N::ReplacePlayer, M::Result, {look(gains, 2030002), press("balance/btnCancel")}),
    first(N::ReplacePlayer, M::NewLevel, {press("btnOK")}),
    first(N::ReplacePlayer, M::ResultLeft, {movie("GuidePlayerShoot"), report, step(N::UpPlayerLv)}),
    first(N::FirstFight, M::Main, {press(copies)}),
    first(N::FirstFight, M::CareerClubs, {press("")}),
    first(N::FirstFight, M::MatchTicket, {step(N::ReplacePlayer)}),

    // The star learns from it.
    first(N::UpPlayerLv, M::NewLevel, {press("btnOK")}),
    first(N::UpPlayerLv, M::Copies, {say(16), press("btnFootball", 2030003)}),
    first(N::UpPlayerLv, M::Main, {press(lineup)}),
    first(N::UpPlayerLv, M::Eleven, {press("fieldHolder/p0", 2022005)}),
    first(N::UpPlayerLv, M::Star, {press("", 2022005)}),
    first(N::UpPlayerLv, M::FieldPlayer, {press("strengthBtn")}),
    first(N::UpPlayerLv, M::Players, {press("upLvBtn", 2023001)}),
    first(N::UpPlayerLv, M::ExpCards, {press("")}),
    first(N::UpPlayerLv, M::ExpCardChosen, {press("upBtn")}),
    first(N::UpPlayerLv, M::Trained, {report, step(N::FightTwo)}),

    // With him the next club is beaten.
    first(N::FightTwo, M::TrainingResult, {press("completeBtn", 2023002)}),
    first(N::FightTwo, M::Players, {press("matchBtn", 2023003)}),
    first(N::FightTwo, M::Eleven, {press("matchBtn")}),
    first(N::FightTwo, M::Main, {press(copies)}),
    first(N::FightTwo, M::CareerClubs, {press("")}),
    first(N::FightTwo, M::MatchTicket, {look(conditions, 2030001), press("btnFight")}),
    first(N::FightTwo, M::MatchEnded, {movie("GuidePlayerGold"), report}),
    first(N::FightTwo, M::Result, {press("balance/btnCancel")}),
    first(N::FightTwo, M::NewLevel, {press("btnOK")}),
    first(N::FightTwo, M::ResultLeft, {step(N::Done), say(17), press("mcNewTip")}),
};

}  // namespace

std::span<const GuideStep> guideSteps() {
    return steps;
}

const GuideStep* findGuideStep(const GuideState& state, GuideMoment moment) {
    const auto at = std::ranges::find_if(steps, [&](const GuideStep& step) {
        return step.moment == moment && step.newbie == state.newbie && step.function == state.function &&
               (step.subStep == GuideStep::anyStep || step.subStep == state.subStep);
    });
    return at == steps.end() ? nullptr : &*at;
}

std::int32_t nextNewbieStep(std::int32_t step) {
    constexpr std::int32_t road[]{N::Scout, N::ReplacePlayer, N::UpPlayerLv, N::FightTwo, N::Done};
    const auto next = std::ranges::upper_bound(road, step);
    return next == std::end(road) ? N::Done : *next;
}

}  // namespace korvale
