/*
 * Fills the detail pane for one bag entry and flies its picture in from a stage position. show()
 * is the single way in: it sets the name, quality letter and count itself, then has showThing(),
 * showGrowth() and showValues() fill the picture, the gear attributes and the player attributes. A
 * null entry takes the same path, so texts are emptied and parts hidden rather than left over from
 * the previous entry. flyFrom() moves just the picture, and keeps its resting place in home_.
 */
#include "modules/bag/BagItemDetail.h"

#include "data/Functions.h"
#include "data/Markup.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/user/OpenFunctions.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/cells/ItemCell.h"

#include <fmt/format.h>

namespace korvale {
namespace {

constexpr std::size_t growthPlates = 3, valuesInRow = 3;

// Enlarges the number in a text like "等级 12".
std::string enlargeNumber(const std::string& text) {
    // In "拥有 52" the label and the space keep their size and 52 is enlarged. Without a space,
    // find() returns npos, adding 1 wraps it to 0, and the whole text is enlarged.
    const std::size_t number = text.find(' ') + 1;
    return text.substr(0, number) + "<font size='28' color='#F4F7FA'>" + text.substr(number) + "</font>";
}

}  // namespace

BagItemDetail::BagItemDetail(Skin skin) : BaseView(std::move(skin)) {}

void BagItemDetail::show(const BagEntry* entry) {
    showThing(entry);
    text("nameTxt").setText(entry ? entry->name() : "");
    const std::string quality = entry ? entry->qualityName() : "";
    rt::TextField &letter = text("qualityTxt"), &count = text("countTxt");
    letter.setText(quality == "-" ? "" : quality);
    constexpr float gap = 24;
    // The letter must have its new text before this line, since its width decides where the count
    // starts. Without a letter the count moves to the letter's own x, with no gap.
    count.setX(letter.x() + (letter.text().empty() ? 0 : letter.textWidth() + gap));
    count.setMarkup(entry ? enlargeNumber(entry->heldText()) : "");

    const std::vector<AttributeGrowth> growth = entry ? entry->growth() : std::vector<AttributeGrowth>();
    part("growth").setVisible(!growth.empty());
    showGrowth(growth);
    showValues(entry);
    text("descTxt").setMarkup(entry ? entry->describe() : "");
}

void BagItemDetail::showThing(const BagEntry* entry) {
    thing_.setVisible(entry != nullptr);
    // A piece has a portrait as a player does, but no stars: it may come without a player object,
    // so the star line below must exclude pieces before it reads entry->player.
    const bool isPiece = entry && PropConfigUtil::isChip(entry->goods.srcID);
    const bool isMan = entry && (isPiece || (entry->player && !entry->player->isExpCard()));
    const std::string path = entry ? PropConfigUtil::getIconUrl(entry->goods.srcID) : "";
    man_.show(isMan ? path : "");
    item_.show(isMan ? "" : path);
    part("thing/piece").setVisible(isPiece);
    stars_.setVisible(isMan && !isPiece);
    if (isMan && !isPiece) stars_.gotoAndStop(starFrame(entry->player->star, entry->player->evolve));
}

void BagItemDetail::showGrowth(const std::vector<AttributeGrowth>& growth) {
    const bool isRefined = isFunctionOpen(functions::refining);
    for (std::size_t i = 0; i < growthPlates; ++i) {
        const std::string plate = fmt::format("growth/value{}", i);
        // Plates without an attribute are hidden, so two attributes leave value2 invisible. An
        // attribute after the third has no plate.
        part(plate).setVisible(i < growth.size());
        if (i >= growth.size()) continue;
        text(plate + "/nameTxt").setText(attributeName(growth[i].attribute));
        text(plate + "/valueTxt").setText(growth[i].value);
        text(plate + "/refinedTxt").setText(isRefined ? fmt::format("+{}", growth[i].refined) : "");
    }
    text("growth/growthTxt")
        .setMarkup(isRefined ? "基础属性 " + colorText("+精炼属性", themeColour("ok")) : std::string("基础属性"));
}

void BagItemDetail::showValues(const BagEntry* entry) {
    const bool isPlayer = entry && entry->player && !entry->player->isExpCard();
    part("values").setVisible(isPlayer);
    if (!isPlayer) return;
    // The values are truncated before formatting because {:.0f} rounds: 71.6 would otherwise
    // appear as 72.
    const PlayerProperty values = truncated(entry->player->noMedalBaseProp());
    for (std::size_t i = 0; i < allAttributes.size(); ++i) {
        // Plates are named by row and column, three to a row: attribute 4 goes to value11,
        // attribute 6 to value20.
        const std::string plate = fmt::format("values/value{}{}", i / valuesInRow, i % valuesInRow);
        text(plate + "/nameTxt").setText(attributeName(allAttributes[i]));
        text(plate + "/valueTxt").setText(fmt::format("{:.0f}", values[allAttributes[i]]));
    }
}

void BagItemDetail::flyFrom(rt::Point stage) {
    constexpr double flight = 0.2;
    constexpr float inCell = 0.6f;
    const rt::Point from = content().toLocal(stage);
    // During a flight the picture is somewhere on its way, so its position is taken as home only
    // when no tween moves it. Otherwise a second call in mid-flight would make that point the new
    // resting place.
    if (!rt::tweens().moves(&thing_)) home_ = thing_.position();
    thing_.setPosition(from);
    thing_.setScale(inCell);
    rt::tweens().to(scope_, thing_, flight,
                    {{rt::Property::X, home_.x}, {rt::Property::Y, home_.y}, {rt::Property::Scale, 1}});
}

}  // namespace korvale
