/*
 * Holds the script of the guide as a table whose rows tie a state and a trigger to a list of
 * actions. findGuideStep picks the row for the current state and an event. Some actions stand for
 * a change of that state, which is how the same event leads to another row later. Rows of the
 * newbie steps have an empty function, while rows of function guides need the newbie step Done, so
 * the two kinds never match the same state. guideOfFirstUse names the guide that belongs to a
 * screen's first use. Nothing here carries out an action or remembers progress.
 */
#include "modules/guide/GuideSteps.h"

#include "data/Functions.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"

#include <algorithm>

namespace korvale {
namespace {

using Kind = GuideAction::Kind;
using M = GuideTrigger;
using N = NewbieStepEnum;
using F = GuideFlags;

// The part is optional: say(5) leaves the name empty, while say(44, "ticket/price") also names
// what to frame.
GuideAction say(std::int32_t line, std::string_view part = {}) {
    return {Kind::Say, line, part};
}
// The action keeps only a view of the text, so pass a literal or another string that lives as long
// as the table.
GuideAction sayText(std::string_view text) {
    return {Kind::SayText, 0, text};
}
// The id stays 0, as there is no line to show; that is the only difference from sayAndPress. A tip
// of 0 means no tip.
GuideAction press(std::string_view part, std::int32_t tip = 0) {
    return {Kind::Press, 0, part, tip};
}
// The line must leave the screen usable. The tip follows when the line has closed.
GuideAction sayAndPress(std::int32_t line, std::string_view part, std::int32_t tip) {
    // One action instead of say followed by press, because the part has to be pressable while the
    // line is still shown.
    return {Kind::Press, line, part, tip};
}
// For parts that are only explained: any tap goes on, so the part need not react to a press.
GuideAction look(std::string_view part, std::int32_t tip) {
    return {Kind::Look, 0, part, tip};
}
GuideAction movie(std::string_view name) {
    return {Kind::Movie, 0, name};
}
// Put before a line or a press that needs a screen without panels, as in the last newbie row,
// where it stands between step(N::Done) and say(17).
constexpr GuideAction calm{Kind::Calm};
// Refers to the newbie step that is current when it runs, so in rows that have both it stands
// before step. The other way round, the new step would be reported as finished.
constexpr GuideAction report{Kind::Report};
// Takes effect for later lookups; the actions behind it in the same row still belong to the row
// already found.
GuideAction step(std::int32_t next) {
    return {Kind::Step, next};
}

// Builds a row of the newbie guide. The function is empty, so the row can't match while a
// function's guide is in the state, and anyStep makes it ignore the sub-step.
GuideStep first(std::int32_t newbie, GuideTrigger trigger, std::vector<GuideAction> actions) {
    return {newbie, {}, GuideStep::anyStep, trigger, std::move(actions)};
}

// Stands before done in rows that have both, since done reports the sub-step that is set by then.
GuideAction subStep(std::int32_t next) {
    return {Kind::SubStep, next};
}
// done need not be the last action: the row for StarCards records the guide as finished before the
// player is asked to press anything. later leaves a guide unfinished, as in the row for TalksOver,
// and the entry for WholeContract in firstUses names the same guide again.
constexpr GuideAction done{Kind::End}, later{Kind::Later}, home{Kind::Home}, aside{Kind::Aside};

// Builds a row that holds at every sub-step of a function's guide. Use it when the trigger alone
// tells what to do next.
GuideStep of(std::string_view function, GuideTrigger trigger, std::vector<GuideAction> actions) {
    return {N::Done, function, GuideStep::anyStep, trigger, std::move(actions)};
}

// The sub-step separates rows with the same trigger. JourneyWon at AFC_1 moves on to AFC_2 and
// then asks to close the screen; if the screen comes up again at AFC_2, only the closing is left.
GuideStep journey(std::int32_t subStep, GuideTrigger trigger, std::vector<GuideAction> actions) {
    return {N::Done, guides::journey, subStep, trigger, std::move(actions)};
}
// Main has two rows here: at DY it leads to versus, at DY_2 to lineup. Rows of this guide that
// hold at any sub-step are built with `of` instead.
GuideStep sponsor(std::int32_t subStep, GuideTrigger trigger, std::vector<GuideAction> actions) {
    return {N::Done, functions::sponsorTalks, subStep, trigger, std::move(actions)};
}

// Paths within the main screen, so they are used in rows for Main, or after home has led back
// there.
constexpr std::string_view scouts = "bottomMenuBar/btn5", lineup = "bottomMenuBar/btn0", versus = "bottomMenuBar/btn4";
// Tip shared by the rows for NewFunction, except those of kingFeast and peakDuel, which have their
// own.
constexpr std::int32_t opened = 2024001;
// The row for GiftSeen matches only sub-step 0 and then sets this value, so another gift doesn't
// start the line again while the guide is at this step.
constexpr std::int32_t giftSeen = 2;

const std::vector<GuideStep> steps{
    // First match: a substitution, then a change of tactics at half-time.
    first(N::FirstHalf, M::MatchMenTire, {press("btnReplace", 2010001)}),
    first(N::FirstHalf, M::MatchMen, {press("man", 2010002), press("fieldHolder/p1", 2010003)}),
    first(N::FirstHalf, M::MatchMenChanged, {say(41), sayAndPress(48, "btnReturn", 2010004)}),
    first(N::SecondHalf, M::HalfTime, {say(5), press("mcRe", 2020001)}),
    first(N::SecondHalf, M::HalfTimeMen, {press("tab/tab1")}),
    first(N::SecondHalf, M::MatchTactics, {say(6), press("btnTacticsR", 2020002)}),
    first(N::SecondHalf, M::MatchTacticsChanged, {say(40), say(42, "fieldHolder/p1"), press("btnReturn", 2020004)}),

    // Scouting a first player.
    first(N::Scout, M::Main, {say(12), press(scouts, 2021001)}),
    first(N::Scout, M::Scouts, {press("panel2")}),
    first(N::Scout, M::ScoutsCame, {say(14)}),
    first(N::Scout, M::ScoutsSeen, {press("closeBtn")}),
    first(N::Scout, M::ScoutsLeft, {report, step(N::ReplacePlayer)}),

    // The new player joins the eleven, and the team plays its first match.
    first(N::ReplacePlayer, M::Main, {press(lineup, 2022001)}),
    first(N::ReplacePlayer, M::Eleven, {press("recommendBtn", 2022002)}),
    first(N::ReplacePlayer, M::FieldPlayer, {press("replaceBtn")}),
    first(N::ReplacePlayer, M::Candidate, {press("upBtn")}),
    first(N::ReplacePlayer, M::BestEleven, {say(15), press("matchBtn", 2022004)}),
    first(N::ReplacePlayer, M::CareerClubs, {press("")}),
    first(N::ReplacePlayer, M::MatchTicket, {look("condition1", 2030001), press("btnFight")}),
    first(N::ReplacePlayer, M::Result, {look("gains", 2030002), press("balance/btnCancel")}),
    first(N::ReplacePlayer, M::NewLevel, {press("btnOK")}),
    first(N::ReplacePlayer, M::ResultLeft, {movie("GuidePlayerShoot"), report, step(N::UpPlayerLv)}),
    first(N::FirstFight, M::Main, {press(storyEntry)}),
    first(N::FirstFight, M::CareerClubs, {press("")}),
    first(N::FirstFight, M::MatchTicket, {step(N::ReplacePlayer)}),

    // The star player is trained with experience cards.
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

    // The second match.
    first(N::FightTwo, M::TrainingResult, {press("completeBtn", 2023002)}),
    first(N::FightTwo, M::Players, {press("matchBtn", 2023003)}),
    first(N::FightTwo, M::Eleven, {press("matchBtn")}),
    first(N::FightTwo, M::Main, {press(storyEntry)}),
    first(N::FightTwo, M::CareerClubs, {press("")}),
    first(N::FightTwo, M::MatchTicket, {look("condition1", 2030001), press("btnFight")}),
    first(N::FightTwo, M::MatchEnded, {movie("GuidePlayerGold"), report}),
    first(N::FightTwo, M::Result, {press("balance/btnCancel")}),
    first(N::FightTwo, M::NewLevel, {press("btnOK")}),
    first(N::FightTwo, M::ResultLeft, {step(N::Done), calm, say(17), press("mcNewTip")}),

    // Functions unlocked by a new level.
    of(functions::mainTasks, M::NewFunction, {say(20), press("", opened)}),
    of(functions::mainTasks, M::Main, {press("rightMenuBar/btn0"), subStep(F::DAILY_2), done}),
    of(functions::playerStars, M::NewFunction, {say(18), press("", opened)}),
    of(functions::playerStars, M::Eleven, {press("tab/tab2")}),
    of(functions::playerStars, M::Players, {press("upStarBtn", 2024002)}),
    of(functions::playerStars, M::StarCards, {subStep(F::STAR_1), done, look("need0", 2024003), press("upBtn")}),
    of(functions::ladder, M::NewFunction, {say(21), press("", opened)}),
    of(functions::ladder, M::Main, {press(versus)}),
    of(functions::ladder, M::Talks, {press("tabGroup/tab1")}),
    of(functions::ladder, M::Sponsors, {press("tabGroup/tab1")}),
    of(functions::ladder, M::LadderRival, {press("shaft/column/frame", 2025001), subStep(F::TIANTI_1), done}),
    of(functions::recycling, M::NewFunction, {press("", opened)}),
    of(functions::recycling, M::Recovery, {say(37), done}),
    of(functions::collection, M::NewFunction, {press("", opened)}),
    of(functions::strengthening, M::NewFunction, {press("", opened)}),
    of(functions::strengthening, M::Eleven, {press("tab/tab2")}),
    of(functions::strengthening, M::Players, {press("pages/tab1"), say(49, "equipHolder3"), done}),
    of(functions::kingFeast, M::NewFunction, {say(22), press("", 2032001)}),
    of(functions::kingFeast, M::Copies, {subStep(F::COPY_1), done}),
    of(functions::peakDuel, M::NewFunction, {say(22), press("", 2032002)}),
    of(functions::peakDuel, M::Copies, {subStep(F::COPY_1), done}),
    of(functions::tacticsTraining, M::NewFunction, {say(25), press("", opened)}),
    of(functions::tacticsTraining, M::Main, {press(lineup)}),
    of(functions::tacticsTraining, M::Eleven, {press("tacticsBtn")}),
    of(functions::tacticsTraining, M::Tactics, {press("btnEnter", 2020005), say(26), subStep(F::FORMATION_1), done}),

    // The first endorsement contract: negotiations win its last piece, the contract is signed, and a player gets the
    // endorsement card. If pieces are still missing, the guide pauses until they are collected.
    sponsor(F::DY, M::NewFunction, {say(19), press("", opened)}),
    sponsor(F::DY, M::Main, {press(versus)}),
    sponsor(F::DY, M::Ladder, {press("tabGroup/tab0")}),
    sponsor(F::DY, M::Sponsors, {press("tabGroup/tab0")}),
    sponsor(F::DY, M::MissingPiece, {look("selected", 2040001), press("", 2040002)}),
    sponsor(F::DY, M::PieceOwner, {press("btnOk")}),
    sponsor(F::DY, M::TalksEnd, {press("btnConfirm")}),
    sponsor(F::DY, M::TalksWon, {press("confirm", 2040003)}),
    sponsor(F::DY, M::CardsDealt, {press("flipper2")}),
    sponsor(F::DY, M::CardsTurned, {press("btnCancel", 2040004)}),
    sponsor(F::DY, M::TalksOver, {later, calm, say(50)}),
    sponsor(F::DY, M::WholeContract, {press("", 2040005)}),
    sponsor(F::DY, M::ContractSigned, {subStep(F::DY_2)}),
    of(functions::sponsorTalks, M::BagPieces,
       {aside, sayText("碎片可以在背包合成哦，点击选择需要合成的球员碎片"), press("")}),
    of(functions::sponsorTalks, M::WholePlayer, {aside, press("confirmBtn")}),
    sponsor(F::DY_2, M::Talks, {press("closeBtn")}),
    sponsor(F::DY_2, M::Main, {press(lineup, 2040006)}),
    sponsor(F::DY_2, M::Eleven, {press("tab/tab2")}),
    sponsor(F::DY_2, M::Players, {press("pages/tab1"), press("daiyanHolder0")}),
    of(functions::sponsorTalks, M::CardPlace, {press("")}),
    of(functions::sponsorTalks, M::GearPieces, {press("")}),
    of(functions::sponsorTalks, M::GearChosen, {press("addBtn")}),
    of(functions::sponsorTalks, M::CardWorn,
       {subStep(F::DY_9), done, calm, say(32), home, calm, press(versus), calm, say(50)}),

    // Screens seen for the first time.
    of(functions::bench, M::Bench, {press("", 2022007), done}),
    of(guides::tactics, M::Tactics, {say(7), look("facts", 2020003), say(8), done}),
    of(functions::eliteCopies, M::EliteCopies, {say(24), press(""), done}),
    of(guides::league, M::LeagueSignUp, {say(33), press("cup1")}),
    of(guides::league, M::LeagueClubs, {say(35), done}),
    of(functions::collection, M::Collection, {say(36), done}),

    // Guides triggered by career clubs.
    of(guides::formations, M::Copies, {press("btnFootball")}),
    of(guides::formations, M::Eleven, {press("tab/tab1")}),
    of(guides::formations, M::Formations, {press("formationCard", 2060003), done}),
    of(guides::formations, M::FormationUpgrade, {say(31), done}),
    journey(F::AFC_1, M::Main, {press("btnAFC")}),
    journey(F::AFC_1, M::Journey, {say(44, "ticket/price"), press("btnFigth")}),
    journey(F::AFC_1, M::Result, {press("balance/btnCancel")}),
    journey(F::AFC_1, M::Victory, {say(45, "gains"), say(46, "gains"), press("btnCancel")}),
    journey(F::AFC_1, M::JourneyWon, {subStep(F::AFC_2), press("closeBtn")}),
    journey(F::AFC_2, M::JourneyWon, {press("closeBtn")}),
    journey(F::AFC_2, M::Main, {press(lineup)}),
    journey(F::AFC_2, M::Eleven, {press("tab/tab2")}),
    journey(F::AFC_2, M::Players,
            {press("pages/tab1"), press("quickEquipBtn"), subStep(F::AFC_4), calm, say(47), done}),
    {N::Done, functions::playerPieces, 0, M::GiftSeen, {subStep(giftSeen), say(23), home}},
    of(functions::playerPieces, M::Main, {press("bottomMenuBar/btn1", 2050001)}),
    of(functions::playerPieces, M::Bag, {press("tabBtns/tab3"), subStep(F::CHIP_1), done}),
};

struct FirstUse {
    GuideTrigger trigger;
    std::string_view function;
};
// Each trigger occurs once, as only the first entry would be found, but two triggers may name the
// same guide. A function listed here also needs a row in steps for that trigger, or its guide
// would start with nothing to do.
constexpr FirstUse firstUses[]{{M::Bench, functions::bench},
                               {M::Tactics, guides::tactics},
                               {M::EliteCopies, functions::eliteCopies},
                               {M::LeagueSignUp, guides::league},
                               {M::Collection, functions::collection},
                               {M::WholeContract, functions::sponsorTalks},
                               {M::CardPlace, functions::sponsorTalks}};

}  // namespace

// The span points into the constant table, so it stays valid while the program runs and needs no
// copy.
std::span<const GuideStep> guideSteps() {
    return steps;
}

// Depends on the trigger alone and gives the same answer however often the screen was seen.
// Tactics gives guides::tactics here, although the guide of tacticsTraining has a row for that
// trigger too.
std::string_view guideOfFirstUse(GuideTrigger trigger) {
    const auto use = std::ranges::find(firstUses, trigger, &FirstUse::trigger);
    return use == std::end(firstUses) ? std::string_view() : use->function;
}

// Returns null if the event means nothing in this state, which is a normal result. Otherwise the
// pointer leads into the constant table; it stays valid and must not be deleted.
const GuideStep* findGuideStep(const GuideState& state, GuideTrigger trigger) {
    // Newbie step and function must be equal, with no wildcard for them. The state {Done,
    // sponsorTalks, DY_2} with the trigger Players finds the row built by sponsor, and with
    // CardPlace the one built by `of`, whose sub-step is anyStep.
    const auto at = std::ranges::find_if(steps, [&](const GuideStep& step) {
        return step.trigger == trigger && step.newbie == state.newbie && step.function == state.function &&
               (step.subStep == GuideStep::anyStep || step.subStep == state.subStep);
    });
    return at == steps.end() ? nullptr : &*at;
}

}  // namespace korvale
