/*
 * Celebrates a new level of a formation or a tactic. Each celebrate method collects gains, as
 * words with the old value plus the new value, dresses the card and hands over to show(), which
 * fills the rows and opens the panel. Opening hides the rows and the badge; once the panel is
 * open, the badge drops onto the card, and its landing sets off the flash, the confetti and the
 * rows. Both kinds share one skin, so each also has to reset what the other one sets.
 */
#include "modules/lineup/LineupLevelUpPanel.h"

#include "data/ThemeColour.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/FormationConfig.h"
#include "data/tables/squad/TacticsConfig.h"
#include "engine/Design.h"
#include "modules/lineup/FormationUpgrade.h"
#include "modules/lineup/TacticsFit.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/celebration/CelebrationRows.h"
#include "ui/control/ClickGap.h"
#include "ui/control/ClickSound.h"

namespace korvale {
namespace {

// Gains are placed by index: the first three take rows 0 to 2, which leaves rows 3 and 4 for a
// formation's targets or a tactic's demands.
constexpr std::size_t rowCount = 5, leftRows = 3;
constexpr int confettiCount = 34;
constexpr double fallTime = 0.2;
constexpr float fallStartScale = 1.8f;

}  // namespace

LineupLevelUpPanel::LineupLevelUpPanel() : PopUpPanel("assets.team.RisePanelSkin") {
    for (std::size_t i = 0; i < rowCount; ++i) {
        rt::Clip& row = clip(fmt::format("gain{}", i));
        // The resting position is noted before a slide can move the row, as slideRowIn() needs it
        // each time.
        rows_.push_back({row, row.x()});
    }
    content().setHitArea(design::fullBleed);
    onTap(scope_, content(), [this] {
        startClickGap();
        close();
    });
}

void LineupLevelUpPanel::celebrateFormation(std::int32_t formID, std::int32_t level) {
    // `level` has just been reached, so the texts start from the one below: for level 4, `now`
    // describes level 3 and `next` level 4.
    const FormationTexts words(formID, level - 1);
    std::vector<Gain> gains;
    for (const auto& addition : words.additions) gains.push_back({addition.now, addition.next});
    // Null if the tables have no row for the level below. The targets are then left out, and rows
    // 3 and 4 stay hidden.
    const FormationRestrainVo* before = FormationConfig::instance().getRestrain(formID, level - 1);
    for (const auto& target : words.targets)
        if (before) gains.push_back({fmt::format("克制{}  -{}%", target.name, before->percent), target.loses.next});
    const std::uint32_t colour = FormationDiagram::colourOf(level);
    figure_.show(formID, {.colour = colour, .line = 4, .star = 8});
    part("card/rim").setColour(rt::ColourTransform::tint(colour));
    part("card/formation").setVisible(true);
    part("card/tactics").setVisible(false);
    picture("badge/icon").setImage(rt::library().picture(FormationConfig::getLevelIcon(level)));
    // Clears the number that an earlier tactic may have left; celebrateTactics() clears the icon
    // in the same way.
    text("badge/number").setText("");
    show(FormationData::formationName(formID), words.name.next, "升级阵型成功！", gains);
}

void LineupLevelUpPanel::celebrateTactics(std::int32_t tacticsId, std::int32_t level) {
    const TacticsUnlockVo& tactics = tacticsOf(tacticsId);
    const TacticsUpVo &before = tacticsLevel(tacticsId, level - 1), &now = tacticsLevel(tacticsId, level);
    std::vector<Gain> gains{
        {fmt::format("{}频率  {}", tactics.kindName(), tacticsShare(before.additionS)), tacticsShare(now.additionS)}};
    // Pads with empty gains so that the demands start at row 3. The blanks have no words, so
    // show() hides their rows.
    gains.resize(leftRows);
    // Thresholds are paired by index, and one that exists at only one of the two levels is left
    // out.
    for (std::size_t i = 0; i < now.thresholds.size() && i < before.thresholds.size(); ++i)
        gains.push_back(
            {fmt::format("{}达到  {}", attributeName(now.thresholds[i].attribute), before.thresholds[i].value),
             std::to_string(now.thresholds[i].value), true});
    part("card/rim").setColour(rt::ColourTransform::tint(themeColour("hi")));
    part("card/formation").setVisible(false);
    part("card/tactics").setVisible(true);
    // The clip has its frames in the order of the tactics, so the id serves as frame number.
    clip("card/tactics/way").gotoAndStop(tacticsId);
    picture("badge/icon").setImage({});
    text("badge/number").setText(std::to_string(level));
    show(tactics.tacticsName, fmt::format("等级 {}", level), "战术提升成功!", gains);
}

void LineupLevelUpPanel::show(std::string_view name, std::string_view level, std::string_view news,
                              const std::vector<Gain>& gains) {
    text("card/nameTxt").setText(name);
    text("card/levelTxt").setText(level);
    text("newsTxt").setText(news);
    // Goes through the rows, not the gains: surplus gains are dropped, and a row without one loses
    // the mark of an earlier celebration.
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        rows_[i].seen = i < gains.size() && !gains[i].words.empty();
        if (!rows_[i].seen) continue;
        text(fmt::format("gain{}/words", i)).setText(gains[i].words);
        rt::TextField& now = text(fmt::format("gain{}/now", i));
        now.setText(gains[i].now);
        // Demands get the plain text colour. Otherwise the texts are compared: words ending in
        // \"12%\" with a new value of \"12%\" mean no change and get text2, while \"15%\" gets the
        // ok colour. The old value therefore has to stay at the end of the words.
        now.setTextColour(gains[i].isDemand                        ? themeColour("text")
                          : gains[i].words.ends_with(gains[i].now) ? themeColour("text2")
                                                                   : themeColour("ok"));
    }
    // Comes last, because onOpened() reads the `seen` marks set above.
    open();
}

void LineupLevelUpPanel::onOpen() {
    // Also hides rows that an earlier celebration left visible.
    for (const Row& row : rows_) row.row.setVisible(false);
    badge_.setVisible(false);
    CelebrationLight light = CelebrationLight::turf();
    light.confetti = confettiCount;
    stage_->setRibbonText("升级", "成功");
    stage_->enter(openScope_, light);
}

// Drops the badge of the new level onto the card.
void LineupLevelUpPanel::onOpened() {
    badge_.setVisible(true);
    // Starting transparent at 1.8 times its size and shrinking ever faster makes the badge seem to
    // fall.
    badge_.setScale(fallStartScale);
    badge_.setAlpha(0);
    rt::tweens().to(openScope_, badge_, fallTime, {{rt::Property::Scale, 1}, {rt::Property::Alpha, 1}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this] {
                         stage_->flash(badge_.position());
                         stage_->throwConfetti(badge_.position());
                         for (std::size_t i = 0; i < rows_.size(); ++i) {
                             rows_[i].row.setVisible(rows_[i].seen);
                             // The last argument starts again with the second column: rows 0 and 3
                             // get 0, rows 1 and 4 get 1, and row 2 gets 2.
                             slideRowIn(openScope_, rows_[i].row, rows_[i].x, i % leftRows);
                         }
                     }});
}

}  // namespace korvale
