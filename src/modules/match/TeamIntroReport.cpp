#include "modules/match/TeamIntroReport.h"

#include "modules/match/MatchPicture.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <chrono>
#include <map>
#include <string>

namespace korvale {

namespace {

constexpr rt::Millis homeAt{300}, awayAt{600}, raisedAt{1900}, listsAt{2200}, overAt{5200};

std::string positionName(const std::string& code) {
    static const std::map<std::string, std::string> names{
        {"GK", "门将"},    {"LBB", "左后卫"}, {"RWF", "右边锋"}, {"CBL", "左中卫"}, {"CFR", "右中锋"},
        {"CBC", "中后卫"}, {"CFC", "中锋"},   {"CBR", "右中卫"}, {"CFL", "左中锋"}, {"RBB", "右后卫"},
        {"LWF", "左边锋"}, {"LBF", "左后卫"}, {"RWB", "右边锋"}, {"DML", "左后腰"}, {"AMR", "右前腰"},
        {"DMC", "中前卫"}, {"AMC", "前腰"},   {"DMR", "右后腰"}, {"AML", "左前腰"}, {"RBF", "右后卫"},
        {"LWB", "左边锋"}, {"LM", "左前卫"},  {"CML", "左中场"}, {"CMC", "中场"},   {"CMR", "右中场"},
        {"RM", "右前卫"}};
    const auto at = names.find(code);
    return at == names.end() ? "" : at->second;
}

}  // namespace

TeamIntroReport::TeamIntroReport(const MatchData& match) : match_(match) {
    skin_->setName("TeamIntroReport");
    skin_->setTakesPointer(false);
    const auto at = [this](rt::Millis time, auto step) { rt::frames().after(scope_, time, step); };
    at(homeAt, [this] { showTeam(match_.homeTeam, 150); });
    at(awayAt, [this] { showTeam(match_.awayTeam, 700); });
    at(raisedAt, [this] {
        for (const auto& team : teams_)
            rt::tweens().to(scope_, team->content(), 0.3, {{rt::Property::Y, 80}}, {.ease = rt::Ease::BackOut});
    });
    at(listsAt, [this] { showLists(); });
    at(overAt, [this] { complete.emit(); });
}

void TeamIntroReport::showTeam(const MatchTeamData& team, float x) {
    BaseView& panel = *teams_.emplace_back(std::make_unique<BaseView>("com.fight.animation.team"));
    panel.placeIn(*skin_);
    panel.setPosition(x, 320);
    panel.text("teamName/tfName").setText(team.teamName);
    rt::Picture& place = panel.picture("teamLogo/icon");
    logos_.push_back(std::make_unique<PictureSlot>(place));
    showInMatch(*logos_.back(), place, team.logoKey);
    panel.skin().playOnce();
}

void TeamIntroReport::showLists() {
    fillList(homeList_, match_.homeTeam, 170);
    fillList(awayList_, match_.awayTeam, 720);
}

void TeamIntroReport::fillList(BaseView& list, const MatchTeamData& team, float x) {
    for (std::size_t i = 0; i < team.players.size(); ++i) {
        const MatchPlayerData& player = team.players[i];
        const std::string row = "item" + std::to_string(i) + "/";
        list.text(row + "tfName").setText(player.name);
        list.text(row + "tfPos").setText(positionName(player.position));
        list.clip(row + "qc").gotoAndStop(player.credits + 1);
    }
    list.placeIn(*skin_);
    list.setPosition(x, 206);
    list.skin().playOnce();
}

}  // namespace korvale
