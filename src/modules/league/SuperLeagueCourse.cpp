/*
 * Shows the season's matches in two screens: a list of match records with replays, and the
 * knockout bracket. The list screen loads its records at each opening and offers the way to the
 * bracket only to a club with a place. The bracket sorts the answer into rounds_ by competition
 * type, and from then on works by position: half_ and a slot give the index of a tie, and a club
 * counts as advanced if it appears in the next round. Turning to the other half therefore needs no
 * new request, only a flip of half_ and a refresh.
 */
#include "data/ThemeColour.h"
#include "data/user/UserInfo.h"
#include "modules/league/LeagueMatch.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/util/Motions.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

class SuperLeagueCourseItem final : public TwoFacesRow {
public:
    SuperLeagueCourseItem() : TwoFacesRow("assets.superleague.CourseItem") {}

    void show(const wire::LeagueRecord& match, int index) {
        text("leftName").setText(match.self_name());
        text("rightName").setText(match.target_name());
        text("rank").setText(std::to_string(index + 1));
        text("score").setText(fmt::format("{} : {}", match.self_goal(), match.right_goal()));
        text("flag").setText(match.is_home() ? "主场" : "客场");
        // A match without a battle id has nothing to replay, so its button is hidden.
        btnRecord.setVisible(!match.battle_id().empty());
        left.show(UserInfo::getIconUrl(match.self_icon()));
        right.show(UserInfo::getIconUrl(match.target_icon()));
    }

    HButton btnRecord{clip("btnRecord")};
};

// The player's matches of the season, with replays.
class SuperLeagueCourseControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueCourseControl(ModuleSetup setup)
        : FullScreenModuleControl(std::move(setup)),
          list_(
              clip("container"), {.padding = 4, .selectable = false}, [this] { return makeItem(); },
              [](SuperLeagueCourseItem& row, const wire::LeagueRecord& match, ListRowState place) {
                  row.show(match, place.index);
              }) {
        btnOut_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueOutCourseModule); });
    }

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override {
        // Stays hidden until the answer arrives, and after a failed request.
        btnOut_.setVisible(false);
        requestMatches();
    }

    void requestMatches() {
        const auto answered = [this](const wire::PVPLeagueRecordRspMsg& answer) {
            list_.setData({answer.records().begin(), answer.records().end()});
            btnOut_.setVisible(PVPLeagueData::instance().place().isIn());
        };
        // A failure delivers no data, so the list's loading state has to be ended by hand.
        net().call(openScope_, wire::PVPLeagueRecordReqMsg(), answered,
                   {.failed = [this](auto&) { list_.endLoading(); }});
    }

    std::unique_ptr<SuperLeagueCourseItem> makeItem() {
        auto item = std::make_unique<SuperLeagueCourseItem>();
        // Captures the row itself, not the local pointer, so the reference stays valid when the
        // pointer is handed to the list. The match is looked up at the click, since the row's
        // place in the list isn't fixed here; a negative index means that it shows none, and the
        // click is ignored.
        item->btnRecord.clicked.connect(scope_, [this, &item = *item] {
            if (const int index = list_.indexOf(item); index >= 0) matches_.replay(list_[index].battle_id());
        });
        return item;
    }

    HButton btnOut_{clip("btnOut")};
    ScrollList<SuperLeagueCourseItem, wire::LeagueRecord, &wire::LeagueRecord::battle_id> list_;
    LeagueMatch matches_;
};

// The knockout bracket: the final and one half at a time. Clubs that appear in the next round have advanced.
class SuperLeagueOutCourseControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueOutCourseControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        btnMore_.clicked.connect(scope_, [this] {
            // Flips between 0 and 1. The bracket still shows the old half until turnOver refreshes
            // it.
            half_ = 1 - half_;
            turnOver();
        });
    }

private:
    using Ties = std::vector<wire::LeagueCupRecord>;
    // Indexed by round, from the last sixteen to the final. Both halves together have 8, 4 and 2
    // ties, while the one final is shared by both.
    static constexpr std::array<int, 4> slots{4, 2, 1, 1};  // ties per round in a half

    std::string_view background() const override { return "team"; }
    void onOpen() override {
        half_ = 0;
        // The old ties are cleared before refresh, so an empty bracket is shown while the request
        // runs, not the one from the last opening.
        for (Ties& ties : rounds_) ties.clear();
        refresh();
        btnMore_.setVisible(false);
        part("noTies").setVisible(false);
        const auto answered = [this](const wire::PVPLeagueCupRecordRspMsg& answer) {
            const LeaguePlace& place = PVPLeagueData::instance().place();
            // The four rounds of a competition have consecutive types, so the distance from the
            // first is the round: first + 2 goes to rounds_[2], the semi-finals. Ties of the other
            // division or competition are skipped. Within a round the order of the answer is kept,
            // and findTie relies on it.
            const std::int32_t first = place.isCup() ? SuperLeague::Cup16 : SuperLeague::Champions16;
            for (const wire::LeagueCupRecord& tie : answer.records())
                if (tie.jobs() == place.jobs && tie.league_type() >= first && tie.league_type() < first + 4)
                    rounds_[std::size_t(tie.league_type() - first)].push_back(tie);
            // half_ must be set before refresh, which draws the half it names.
            half_ = ownHalf();
            refresh();
            btnMore_.setVisible(!rounds_[0].empty());
            part("noTies").setVisible(rounds_[0].empty());
            light();
        };
        // Without an answer there is no bracket to show, so a failure closes the screen.
        net().call(openScope_, wire::PVPLeagueCupRecordReqMsg(), answered,
                   {.failed = [this](const CallFailure&) { onCloseClick(); }});
    }

    // Returns the half with the player's club, else the first one.
    int ownHalf() const {
        const Ties& ties = rounds_[0];
        const auto own = std::ranges::find_if(
            ties, [](const wire::LeagueCupRecord& tie) { return plays(tie, UserData::instance().userInfo.id); });
        // The first four ties of the first round form half 0 and the rest half 1: a club in the
        // tie at index 5 gives 1.
        return own != ties.end() && own - ties.begin() >= slots[0] ? 1 : 0;
    }

    // Fades the three lower rounds out, and in again with the other half.
    void turnOver() {
        // The refresh runs at the turn, when the alpha is 0, so the change of clubs isn't seen.
        // The final lies outside this part and doesn't fade.
        yoyo(openScope_, part("half"),
             {.property = rt::Property::Alpha, .there = 0, .time = 0.15, .turned = [this] { refresh(); }});
    }

    // Highlights the paths from the bottom up, then enlarges the light around the cup once.
    void light() {
        // The seconds per step: the first round's paths start at 0, the second round's at 0.25 and
        // the halo at 0.5.
        constexpr double step = 0.25;
        for (int round = 0; round < 2; ++round)
            for (int slot = 0; slot < slots[std::size_t(round)]; ++slot)
                rt::tweens().from(openScope_, part(fmt::format("half/way{}{}", round, slot)), step,
                                  {{rt::Property::Alpha, 0}},
                                  {.ease = rt::Ease::Linear, .delay = rt::Seconds(step * round)});
        yoyo(openScope_, part("halo"),
             {.property = rt::Property::Scale, .there = 1.25, .time = step, .delay = rt::Seconds(step * 2)});
    }

    void refresh() override {
        const LeaguePlace& place = PVPLeagueData::instance().place();
        text("title").setText(place.isCup() ? "杯赛" : "冠军联赛");
        text("division").setText(place.jobs == 1 ? "半职业组" : "职业组");
        clip("mcPlay").gotoAndStop(place.isCup() ? 2 : 1);
        for (int round = 0; round < 4; ++round)
            for (int slot = 0; slot < slots[std::size_t(round)]; ++slot) showTie(round, slot);
        const Ties& final = rounds_[3];
        // The final is decided only when both ranks are above 0; the club with the lower rank has
        // won, so 1 beats 2.
        const bool won = !final.empty() && final[0].self_rank() > 0 && final[0].target_rank() > 0;
        part("champion").setVisible(won);
        if (won)
            text("champion/winName")
                .setText(final[0].self_rank() < final[0].target_rank() ? final[0].self_name() : final[0].target_name());
    }

    const wire::LeagueCupRecord* findTie(int round, int slot) const {
        const Ties& ties = rounds_[std::size_t(round)];
        // Skips the ties of the first half when half_ is 1: round 1, slot 1 gives 1 + 1 * 2 = 3.
        // The final is at 0 in both halves. A tie that isn't there yet gives null.
        const std::size_t at = round == 3 ? 0 : std::size_t(slot + half_ * slots[std::size_t(round)]);
        return at < ties.size() ? &ties[at] : nullptr;
    }
    static bool plays(const wire::LeagueCupRecord& tie, std::int32_t club) {
        return tie.self_id() == club || tie.target_id() == club;
    }
    bool isThrough(int round, std::int32_t club) const {
        // The final has no next round, so nobody is through from it; the test also keeps the index
        // inside rounds_.
        return round < 3 && std::ranges::any_of(rounds_[std::size_t(round + 1)],
                                                [club](const wire::LeagueCupRecord& tie) { return plays(tie, club); });
    }

    // The winner of the first tie below is shown on the upper line.
    void showTie(int round, int slot) {
        const wire::LeagueCupRecord* tie = findTie(round, slot);
        // The empty record stands in for a tie not known yet, so the code below needs no null
        // checks. It has to live as long as the reference shown.
        const wire::LeagueCupRecord none, &shown = tie ? *tie : none;
        Side own{shown.self_id(), shown.self_name(), shown.self_icon(), shown.self_goal(), shown.self_penalty()};
        Side other{shown.target_id(), shown.target_name(), shown.target_icon(), shown.right_goal(),
                   shown.target_penalty()};
        // Slot s is fed by the slots 2s and 2s + 1 of the round before, so slot 1 of round 1 has
        // slot 2 as its upper feeder. The final is left out: its feeder found here would depend on
        // half_, and the two finalists could change lines at each turn.
        const wire::LeagueCupRecord* below = round == 1 || round == 2 ? findTie(round - 1, 2 * slot) : nullptr;
        if (below && plays(*below, other.club) && !plays(*below, own.club)) std::swap(own, other);
        showSide(fmt::format("S{}{}", round, slot), round, tie != nullptr, own);
        showSide(fmt::format("T{}{}", round, slot), round, tie != nullptr, other);
        // Only the first two rounds have paths. Frame 2 lights one as soon as either club of the
        // tie appears in the next round.
        if (round < 2)
            clip(fmt::format("half/way{}{}", round, slot))
                .gotoAndStop(tie && (isThrough(round, own.club) || isThrough(round, other.club)) ? 2 : 1);
    }

    struct Side {
        std::int32_t club;
        std::string name, icon;
        std::int32_t goals, penalty;
    };
    void showSide(const std::string& side, int round, bool there, const Side& team) {
        // The first three rounds lie inside the half clip, which fades as one; the lines of the
        // final lie outside it.
        const std::string line = (round < 3 ? "half/mc" : "mc") + side;
        // The lines of the final are always lit, as no later round could light them.
        const bool lit = round == 3 || (there && isThrough(round, team.club));
        if (round < 3) clip(line).gotoAndStop(lit ? 2 : 1);
        text(line + "/nameTxt").setTextColour(lit ? themeColour("text") : themeColour("text2"));
        text(line + "/scoreTxt").setTextColour(lit ? themeColour("hi") : themeColour("text2"));
        text(line + "/nameTxt").setText(there ? team.name : "");
        text(line + "/scoreTxt").setText(there ? std::to_string(team.goals) : "");
        text(line + "/penaltyTxt").setText(team.penalty > 0 ? fmt::format("({})", team.penalty) : "");
        // Keeps one picture slot per line: try_emplace returns the existing slot on later calls,
        // and an empty address is shown when there is no tie.
        heads_.try_emplace(line, picture(line + "/head"))
            .first->second.show(there ? UserInfo::getBigIconUrl(team.icon) : "");
    }

    HButton btnMore_{clip("btnMore")};
    std::array<Ties, 4> rounds_;
    std::map<std::string, PictureSlot> heads_;
    int half_ = 0;
};

const ModuleClass<SuperLeagueCourseControl> course("SuperLeagueCourseControl");
const ModuleClass<SuperLeagueOutCourseControl> outCourse("SuperLeagueOutCourseControl");

}  // namespace
}  // namespace korvale
