#include "data/user/UserInfo.h"
#include "modules/league/LeagueMatch.h"
#include "ui/Screens.h"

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
        btnRecord.setVisible(!match.battle_id().empty());
        left.show(UserInfo::getIconUrl(match.self_icon()));
        right.show(UserInfo::getIconUrl(match.target_icon()));
    }

    HButton btnRecord{clip("btnRecord")};
};

// All own matches of the season. Each can be watched again.
class SuperLeagueCourseControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueCourseControl(ModuleSetup setup)
        : FullScreenModuleControl(std::move(setup)),
          list_(
              clip("container"), {.padding = 4, .selectable = false}, [this] { return makeItem(); },
              [](SuperLeagueCourseItem& row, const wire::LeagueRecord& match, ListPlace place) {
                  row.show(match, place.index);
              }) {
        btnOut_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::SuperLeagueOutCourseModule); });
    }

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override {
        btnOut_.setVisible(false);
        net().call(onStage_, wire::PVPLeagueRecordReqMsg(), [this](const wire::PVPLeagueRecordRspMsg& answer) {
            list_.setData({answer.records().begin(), answer.records().end()});
            part("emptyTxt").setVisible(list_.count() == 0);
            btnOut_.setVisible(PVPLeagueData::instance().place().isIn());
        });
    }

    std::unique_ptr<SuperLeagueCourseItem> makeItem() {
        auto item = std::make_unique<SuperLeagueCourseItem>();
        item->btnRecord.clicked.connect(scope_, [this, &item = *item] {
            if (const int index = list_.indexOf(item); index >= 0) matches_.replay(list_[index].battle_id());
        });
        return item;
    }

    HButton btnOut_{clip("btnOut")};
    ScrollList<SuperLeagueCourseItem, wire::LeagueRecord, &wire::LeagueRecord::battle_id> list_;
    LeagueMatch matches_;
};

// Half of the knock-out tree at a time, with the final. Whoever stands in the next round has gone through.
class SuperLeagueOutCourseControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueOutCourseControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        btnMore_.clicked.connect(scope_, [this] {
            half_ = 1 - half_;
            refresh();
        });
    }

private:
    using Ties = std::vector<wire::LeagueCupRecord>;
    static constexpr std::array<int, 4> slots{4, 2, 1, 1};  // of each round in a half

    std::string_view background() const override { return "team"; }
    void onOpen() override {
        half_ = 0;
        for (Ties& ties : rounds_) ties.clear();
        refresh();
        net().call(onStage_, wire::PVPLeagueCupRecordReqMsg(), [this](const wire::PVPLeagueCupRecordRspMsg& answer) {
            const LeaguePlace& place = PVPLeagueData::instance().place();
            const std::int32_t first = place.isCup() ? 11 : 7;
            for (const wire::LeagueCupRecord& tie : answer.records())
                if (tie.jobs() == place.jobs && tie.league_type() >= first && tie.league_type() < first + 4)
                    rounds_[std::size_t(tie.league_type() - first)].push_back(tie);
            refresh();
        });
    }

    void refresh() override {
        const LeaguePlace& place = PVPLeagueData::instance().place();
        text("title").setText(place.jobs == 1 ? "半职业组" : "职业组");
        clip("mcPlay").gotoAndStop(place.isCup() ? 2 : 1);
        for (int round = 0; round < 4; ++round)
            for (int slot = 0; slot < slots[std::size_t(round)]; ++slot) showTie(round, slot);
        const Ties& final = rounds_[3];
        const bool won = !final.empty() && final[0].self_rank() > 0 && final[0].target_rank() > 0;
        part("champion").setVisible(won);
        if (won)
            text("champion/winName")
                .setText(final[0].self_rank() < final[0].target_rank() ? final[0].self_name() : final[0].target_name());
    }

    void showTie(int round, int slot) {
        const Ties& ties = rounds_[std::size_t(round)];
        const std::size_t at = round == 3 ? 0 : std::size_t(slot + half_ * slots[std::size_t(round)]);
        const wire::LeagueCupRecord none;
        const wire::LeagueCupRecord& tie = at < ties.size() ? ties[at] : none;
        const bool there = at < ties.size();
        showSide(fmt::format("S{}{}", round, slot), round, there, tie.self_id(), tie.self_name(), tie.self_icon(),
                 tie.self_goal(), tie.self_penalty());
        showSide(fmt::format("T{}{}", round, slot), round, there, tie.target_id(), tie.target_name(), tie.target_icon(),
                 tie.right_goal(), tie.target_penalty());
    }

    void showSide(const std::string& side, int round, bool there, std::int32_t club, const std::string& name,
                  const std::string& icon, std::int32_t goals, std::int32_t penalty) {
        const std::string line = "mc" + side;
        const bool through =
            there && round < 3 && std::ranges::any_of(rounds_[std::size_t(round + 1)], [&](const auto& tie) {
                return tie.self_id() == club || tie.target_id() == club;
            });
        if (round < 3) clip(line).gotoAndStop(through ? 2 : 1);
        text(line + "/nameTxt").setText(there ? name : "");
        text(line + "/scoreTxt").setText(there ? std::to_string(goals) : "");
        text(line + "/penaltyTxt").setText(penalty > 0 ? fmt::format("({})", penalty) : "");
        heads_.try_emplace(line, picture(line + "/head"))
            .first->second.show(there ? UserInfo::getBigIconUrl(icon) : "");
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
