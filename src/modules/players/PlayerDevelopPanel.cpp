/*
 * Runs the panel where a player is picked from a list and developed. show() connects the team
 * signals, fills the list and takes the selected player into player_; showPlayer() then passes him
 * to the card, attributes, gear, bonds and skills. Signals lead back to these methods until hide()
 * ends their scope. The step buttons and their usability both go through stepOf(), so an evolved
 * player gets the breakthrough in either case.
 */
#include "modules/players/PlayerDevelopPanel.h"

#include "data/Functions.h"
#include "data/squad/FormationData.h"
#include "data/tables/user/ModuleOpenConfig.h"

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

// For an evolved player, evolution is replaced by the breakthrough.
GrowthStep stepOf(const PlayerInfo& player, GrowthStep step) {
    return step == GrowthStep::Evolve && player.evolve > 0 ? GrowthStep::Surmount : step;
}

}  // namespace

// Puts the players of the lineup first, in lineup order. All others get the same place, the length
// of that list, and the stable sort keeps them in their previous order behind it.
std::vector<PlayerPtr> playersInOrder(std::vector<PlayerPtr> players, const LineupInfo& lineup) {
    const std::vector<PlayerPtr> first = lineup.fieldAndBenchPlayers();
    const auto place = [&](const PlayerPtr& player) { return std::ranges::find(first, player) - first.begin(); };
    std::ranges::stable_sort(players, {}, place);
    return players;
}

// The number of open skills from 0 to 4. Below purple there are none; from there famous decides,
// clamped to the table: 2 gives two skills, 3 gives three, and 4 or more gives four.
std::int32_t openSkills(const PlayerConfigInfo& player) {
    if (player.quality < quality::purple) return 0;
    constexpr std::array<std::int32_t, 5> byTitle{1, 2, 2, 3, 4};
    return byTitle[std::size_t(std::clamp(player.famous, 0, 4))];
}

PlayerDevelopPanel::PlayerDevelopPanel()
    : IPanel("assets.player.playerDevelopSkin"),
      list_(clip("listHolder"), {.colNum = 2, .padding = 15},
            [](ItemCell& cell, const PlayerPtr& player, ListRowState place) {
                cell.show(playerLook(*player));
                cell.setSelected(place.selected);
            }) {
    card_.showLights = card_.showExpBar = true;
    card_.placeIn(clip("avatarHolder"));
    pages_.changed.connect(scope_, [this](int page) { showPage(page); });
    list_.clicked.connect(scope_, [this](int index) {
        player_ = list_[index];
        showPlayer();
    });

    infoBtn_.clicked.connect(scope_, [this] {
        if (!player_) return;
        // Created at the first click and reused afterwards.
        if (!info_) info_ = std::make_unique<CheckFieldPlayerPanel>();
        info_->show(*player_, lineup());
    });

    for (auto [button, step] : steps_)
        button->clicked.connect(scope_, [this, step = step] {
            if (player_) upgrade_.begin(stepOf(*player_, step), player_, lineup());
        });
}

// Only remembers the choice; the next show() applies it.
void PlayerDevelopPanel::choose(PlayerPtr player, bool superLeague) {
    wanted_ = std::move(player);
    superLeague_ = superLeague;
}

const LineupInfo& PlayerDevelopPanel::lineup() const {
    return FormationData::instance().lineup(superLeague_);
}

void PlayerDevelopPanel::show() {
    // Drops connections from an earlier show(), so that a repeated call doesn't handle each signal
    // twice.
    shown_.end();
    TeamNotifier& team = TeamNotifier::e();
    team.onUpdatePlayer.connect(shown_, [this](const PlayerPtr& player) { playerChanged(player); });
    team.onAddPlayer.connect(shown_, [this](const PlayerPtr&) { playersChanged(); });
    team.onDelPlayers.connect(shown_, [this](const std::vector<PlayerPtr>&) { playersChanged(); });
    UserNotifier::e().onUserLvUpgrade.connect(shown_, [this](std::int32_t) { showSteps(); });
    showSteps();

    FormationData& squad = FormationData::instance();
    list_.setData(playersInOrder(squad.players(), squad.lineup()));
    // The wish is used up here, so a later show() without choose() doesn't jump back to this
    // player. superLeague_ stays as it was set.
    const PlayerPtr wanted = std::exchange(wanted_, nullptr);
    if (wanted) list_.select(wanted->id);
    player_ = list_.selected() ? *list_.selected() : nullptr;
    pages_.setSelectIndex(Attributes);
    showPage(Attributes);
    showPlayer();
}

// Shows a step's button from the manager level at which its function opens. It runs again when
// that level rises.
void PlayerDevelopPanel::showSteps() {
    const std::int32_t level = UserData::instance().userInfo.lv();
    for (auto [button, function] :
         {std::pair{&upLvBtn_, functions::levelButton}, std::pair{&upStarBtn_, functions::starButton},
          std::pair{&upStageBtn_, functions::stageButton}, std::pair{&breachBtn_, functions::evolutionButton}})
        button->setVisible(level >= ModuleOpenConfig::instance().getOpenLevel(function));
}

// Ends the connections before reporting back, so no signal redraws a hidden panel.
void PlayerDevelopPanel::hide(std::function<void()> done) {
    shown_.end();
    done();
}

void PlayerDevelopPanel::showPage(int page) {
    for (const char* attributes : {"mcBtns0", "property0"}) part(attributes).setVisible(page == Attributes);
    gear_.setVisible(page == Gear);
    part("property2").setVisible(page == Fetters);
}

void PlayerDevelopPanel::showPlayer() {
    if (!player_) return;
    card_.show(*player_, lineup());
    attributes_.show(*player_, lineup());
    breachBtn_.setLabel(player_->evolve > 0 ? "突 破" : "进 化");
    // Tests the step the button would really begin, so for an evolved player the last word is with
    // the breakthrough's conditions.
    for (auto [button, step] : steps_) button->setUsable(!GrowthRules::obstacle(stepOf(*player_, step), *player_));
    gear_.show(player_);
    fetters_.show(*player_, lineup());
    showSkills();
}

// Skills are filled from the first: with two open, parts 0 and 1 are visible, 2 and 3 hidden, and
// the note about more stays until all four are open.
void PlayerDevelopPanel::showSkills() {
    const std::int32_t open = openSkills(player_->config);
    part("property0/skillView/skills").setVisible(open > 0);
    part("property0/skillView/skills/moreTxt").setVisible(open < 4);
    part("property0/txtDes").setVisible(open == 0);
    for (std::int32_t i = 0; i < 4; ++i)
        for (const char* name : {"skillLock", "skill"})
            part(fmt::format("property0/skillView/skills/{}{}", name, i)).setVisible(i < open);
}

// The list entry is replaced for any player, but the details are redrawn only for the chosen one.
void PlayerDevelopPanel::playerChanged(const PlayerPtr& player) {
    list_.setEntry(player);
    if (player == player_) showPlayer();
}

void PlayerDevelopPanel::playersChanged() {
    // The list is rebuilt later, not inside the signal, and reads the squad as it is by then.
    listing_.callLater([this] {
        FormationData& squad = FormationData::instance();
        list_.update(playersInOrder(squad.players(), squad.lineup()));
        // If the selection still names the same player, his details need no redraw.
        if (!list_.selected() || *list_.selected() == player_) return;
        player_ = *list_.selected();  // the next player, if the selected one was removed
        showPlayer();
    });
}

}  // namespace korvale
