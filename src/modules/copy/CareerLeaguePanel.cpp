/*
 * Switches the career page between a row of chapter cards and the road of one chapter, which is
 * placed in a separate container. show() picks the page from the club asked for and from
 * currentStatus, while a click on a card goes through choose(), whose glide ends in showClubs().
 * Data changes are followed only between show() and hide(), through connections held in shown_.
 * Each change of page also emits titled, so that the owner can label its back button.
 */
#include "modules/copy/CareerLeaguePanel.h"

#include "data/Notifiers.h"
#include "runtime/motion/Tweens.h"
#include "ui/tips/SimpleTips.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

constexpr const char* backLabel = " 返  回";
constexpr double glideTime = 0.3;
constexpr float cupPlace = 1040;

// As long as all cards fit, they are centred.
constexpr float cabinetLeft = 24, cabinetWidth = 1232, cardWidth = 216, cardGap = 16;

}  // namespace

void LeagueCardItem::show(const LeagueVo& league) {
    const CopyData& copies = CopyData::instance();
    const std::int32_t furthest = copies.furthestLeagueId();
    // Relies on chapter ids growing with progress: an id up to the furthest one counts as open.
    const bool open = league.leagueId <= furthest;
    part("card/lock").setVisible(!open);
    part("card/mcPass").setVisible(open && league.bottomStyle == 0);
    part("card/mcBlue").setVisible(open && league.bottomStyle == 1);
    part("card/beam").setVisible(open);
    part("card/current").setVisible(league.leagueId == furthest);
    part("card/mcStarInfo").setVisible(open);
    part("card/mcImg").setAlpha(open ? 1 : 0.35f);
    text("card/txtName").setMarkup(league.leagueName);
    text("card/mcStarInfo/txtCNum").setText(std::to_string(copies.stars(league)));
    text("card/mcStarInfo/txtCMum").setText(fmt::format("/ {}", league.starTotal()));
    picture_.show(league.iconUrl());
    const bool award = open && copies.hasStarAward(league);
    part("mcGetAward").setVisible(award);
    award ? award_.play() : award_.stop(1);
}

CareerLeaguePanel::CareerLeaguePanel(Skin skin, rt::Container& clubs)
    : BaseView(std::move(skin)),
      chapters_(clip("mcItemList"),
                {.orientation = ListOptions::Orientation::Horizontal,
                 .padding = cardGap,
                 .selectable = false,
                 .showScrollBar = false},
                [](LeagueCardItem& card, const LeagueVo* league) { card.show(*league); }) {
    clubSelectPanel_.placeIn(clubs);
    chosen_.placeIn(clubs);
    chosen_.setVisible(false);
    clubSelectPanel_.left.connect(scope_, [this] { showChapters(); });
    chapters_.clicked.connect(scope_, [this](int index) {
        // While a card glides, chosen_ is visible and further clicks are dropped, so a second
        // glide can't start over the first.
        if (chosen_.visible()) return;
        if (CopyData::instance().furthestLeagueId() < chapters_[index]->leagueId)
            return SimpleTips::showTips("请先通关前面的副本");
        choose(index);
    });
}

void CareerLeaguePanel::show(std::int32_t clubId) {
    CopyNotifier::e().onUpdateCopy.connect(shown_, [this] {
        clubSelectPanel_.refresh();
        chapters_.refresh();
    });
    CopyNotifier::e().onUpdateClub.connect(shown_, [this](const LeagueClubVo&) { clubSelectPanel_.refresh(); });
    UserNotifier::e().onUserLvUpgrade.connect(shown_, [this](std::int32_t) { clubSelectPanel_.refresh(); });
    const LeagueConfig& career = LeagueConfig::instance();
    // An id of 0 or of a club without a chapter leaves this null, and the furthest chapter is used
    // instead. A club that is found wins over currentStatus, so its road opens even if the list
    // was shown last.
    const LeagueVo* wanted = clubId ? career.getLeagueOfClub(clubId) : nullptr;
    const LeagueVo* league = wanted ? wanted : career.getLeague(CopyData::instance().furthestLeagueId());
    if (!league || (!wanted && currentStatus == Chapters)) return showChapters();
    showClubs(*league);
    if (wanted) clubSelectPanel_.gotoIndex(clubId);
}

void CareerLeaguePanel::hide() {
    shown_.end();
    // The tweens go first, so that no glide finishes on a hidden page and opens a road. endGlide()
    // then restores the faded list. currentStatus stays as it is for the next show().
    gliding_.end();
    endGlide();
    setVisible(false);
    clubSelectPanel_.setVisible(false);
    titled.emit(backLabel);
}

void CareerLeaguePanel::showChapters() {
    currentStatus = Chapters;
    const CopyData& copies = CopyData::instance();
    const std::vector<const LeagueVo*> leagues = copies.getVisibleLeagues();
    // The last card needs no gap after it, hence the extra cardGap. With 3 cards 1248 - 696 = 552
    // is free and the content starts at 24 + 276 = 300; with 6 cards the result is negative and
    // the row starts at 24.
    const float free = cabinetWidth + cardGap - (cardWidth + cardGap) * float(leagues.size());
    chapters_.content().setX(cabinetLeft + std::max(free, 0.f) / 2);
    chapters_.setData(leagues);
    const auto furthest = std::ranges::find(leagues, copies.furthestLeagueId(), &LeagueVo::leagueId);
    if (furthest != leagues.end()) chapters_.showIndex(int(furthest - leagues.begin()));
    setVisible(true);
    clubSelectPanel_.setVisible(false);
    titled.emit(backLabel);
}

// Opens a chapter. Its card moves to the end of the road.
void CareerLeaguePanel::choose(int index) {
    const LeagueVo& league = *chapters_[index];
    const LeagueCardItem* card = chapters_.rowAt(index);
    // Without a row object for the card there is nothing to glide, so the road opens at once and
    // isn't unrolled.
    if (!card) return showClubs(league);
    // The card and chosen_ have different parents. Going through stage coordinates makes the copy
    // start exactly over the card.
    const rt::Point from = chosen_.content().parent()->toLocal(card->content().toStage({}));
    chosen_.show(league);
    chosen_.setPosition(from.x, from.y);
    chosen_.setVisible(true);
    rt::tweens().to(gliding_, content(), glideTime, {{rt::Property::Alpha, 0}});
    // The callback refers to the chapter itself, not to the list's pointer to it, so new list data
    // during the glide doesn't affect it. unroll() comes last because it needs the road that
    // showClubs() has filled.
    rt::tweens().to(gliding_, chosen_.content(), glideTime, {{rt::Property::X, cupPlace}}, {.onEnd = [this, &league] {
                        endGlide();
                        showClubs(league);
                        clubSelectPanel_.unroll();
                    }});
}

// Serves both a finished and an interrupted glide: either way the list must be opaque again and
// the moving copy hidden, which also lets clicks through.
void CareerLeaguePanel::endGlide() {
    rt::tweens().stop(content());
    content().setAlpha(1);
    chosen_.setVisible(false);
}

void CareerLeaguePanel::showClubs(const LeagueVo& league) {
    currentStatus = Clubs;
    clubSelectPanel_.update(league);
    clubSelectPanel_.setVisible(true);
    setVisible(false);
    titled.emit(league.leagueName);
}

}  // namespace korvale
