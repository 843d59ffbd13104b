/*
 * Fills a pop-up card from one player and a line-up: strength, experience, attributes and bonds on
 * two pages. show() sets every part and then opens the card. A press goes through end(), which
 * records the button and closes the card; onClose() then reports it, so the owner's action runs
 * from the closing and not from the click.
 */
#include "modules/lineup/CheckFieldPlayerPanel.h"

#include "data/GameDefine.h"
#include "data/Markup.h"
#include "data/squad/FightCapacityUtil.h"
#include "runtime/base/Numbers.h"
#include "runtime/text/TextField.h"
#include "ui/guide/GuideTrigger.h"

#include <algorithm>

namespace korvale {
namespace {

// The status indexes both tables, so their order must follow FetterInfo::Status: Inactive,
// Possible, Active. The text is set after row.show(), which writes its own wording into statusTxt.
void fillFetter(FetterView& row, const FetterInfo& info) {
    constexpr const char* words[] = {"未激活", "可激活", "已激活"};
    constexpr std::uint32_t colours[] = {themeColour("text2"), themeColour("turf"), themeColour("hi")};
    row.show(info);
    row.text("statusTxt").setText(words[info.status]);
    row.text("statusTxt").setTextColour(colours[info.status]);
}

}  // namespace

CheckFieldPlayerPanel::CheckFieldPlayerPanel(std::array<std::string_view, 2> labels)
    : PopUpPanel("assets.team.CheckFieldPlayerPanelSkin"),
      fetters_(
          clip("fetters/fettersHolder"),
          {.orientation = ListOptions::Orientation::Horizontal,
           .selectable = false,
           .scrollEnabled = false,
           .showScrollBar = false},
          [] { return std::make_unique<FetterView>("assets.player.FetterHListItemSkin"); }, fillFetter) {
    card_.showLights = true;
    card_.placeIn(clip("cardHolder"));
    pages_.changed.connect(scope_, [this](int page) { showPage(page); });
    replaceBtn_.setLabel(labels[0]);
    strengthBtn_.setLabel(labels[1]);
    replaceBtn_.clicked.connect(scope_, [this] { end(0); });
    strengthBtn_.clicked.connect(scope_, [this] { end(1); });
}

void CheckFieldPlayerPanel::end(int button) {
    button_ = button;
    close();
}

void CheckFieldPlayerPanel::onOpened() {
    if (answered_) triggerGuide(GuideTrigger::FieldPlayer, content());
}

// Both members are emptied before the call, so the callback may show this card again without its
// new state being overwritten. With button_ still at -1, the card was closed without a choice and
// the callback is dropped.
void CheckFieldPlayerPanel::onClose() {
    const Answered answered = std::exchange(answered_, nullptr);
    if (const int button = std::exchange(button_, -1); button >= 0 && answered) answered(button);
}

void CheckFieldPlayerPanel::show(const PlayerInfo& player, const LineupInfo& lineup, Answered answered) {
    const PlayerConfigInfo& config = player.config;
    // Visibility has to be read from `answered` before it is moved into the member below.
    replaceBtn_.setVisible(bool(answered));
    strengthBtn_.setVisible(bool(answered));
    answered_ = std::move(answered);
    button_ = -1;

    card_.show(player, lineup);
    text("powerTxt").setText(std::to_string(FightCapacityUtil::playerFightPower(player, lineup)));
    clip("mcMaxQuality").gotoAndStop(config.quality);
    text("txtClubName").setText(config.clubName);
    const char* position = FormationLayout::getPosName(config.pos);
    // The clamp keeps the index within 0 to 4, as at() throws beyond the end of the table.
    const char* fame = GameDefine::PLAYER_FAMOUS_CH.at(std::size_t(std::clamp(config.famous, 0, 4)));
    text("txtPosName").setText(fmt::format("{}  {}", position ? position : "", fame));
    showProgress(player);
    showAttributes(player, lineup);
    fetters_.setData(FetterInfo::of(player.srcID, lineup.fieldAndBenchPlayerSrcID()));
    pages_.setSelectIndex(0);
    // Called directly so that the page is right even if selecting index 0 again signals no change.
    // It must follow setData(), because showPage() reads the number of bonds.
    showPage(0);
    open();
}

void CheckFieldPlayerPanel::showProgress(const PlayerInfo& player) {
    const LevelTable& levels = PlayerConfig::instance().getExpTable(player.config.quality);
    // An empty range marks the highest level, which gets a full bar and "最大". Otherwise experience
    // counts from the start of the level: 150 in a range of 100 to 300 shows "50/ 200".
    const auto [lower, upper] = levels.rangeOf(player.exp());
    text("lvTxt").setText(fmt::format("等级 {}", player.lv()));
    text("expNumTxt").setText(upper > lower ? fmt::format("{}/ {}", player.exp() - lower, upper - lower) : "最大");
    expBar_.show(upper > lower ? levels.progressOf(player.exp()) : 1);
}

// Shows the player's own attributes, and the bonus from the line-up.
void CheckFieldPlayerPanel::showAttributes(const PlayerInfo& player, const LineupInfo& lineup) {
    const PlayerProperty own = lineup.ownProp(player);
    // The second number is the product of his own attributes and the line-up's bonus, not the
    // bonus itself.
    const PlayerProperty more = own * lineup.bonusProp(player);
    for (const Attr a : allAttributes)
        text(fmt::format("mcBasePros/txt{}", attributeKey(a)))
            .setMarkup(fmt::format("{}<br/>{}", rt::saturateToInt(own[a]),
                                   highlight(fmt::format("+{}", rt::saturateToInt(more[a])))));
}

// Page 0 has the attributes. Page 1 has either the list of bonds or, if he has none, the notice in
// its place.
void CheckFieldPlayerPanel::showPage(int page) {
    part("mcBasePros").setVisible(page == 0);
    part("fetters").setVisible(page == 1 && fetters_.count() > 0);
    part("noFetterTxt").setVisible(page == 1 && fetters_.count() == 0);
}

}  // namespace korvale
