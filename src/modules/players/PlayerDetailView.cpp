/*
 * Fills a footballer's details from his table entry: card, facts, bonds and a heat map of his
 * attributes. show() builds a temporary player from the configuration id, and spreadHeat()
 * animates his values without medals. The animations share one scope, which is ended before new
 * ones start.
 */
#include "modules/players/PlayerDetailView.h"

#include "data/GradeColour.h"
#include "data/Markup.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/FormationLayout.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "ui/control/TextFieldTool.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr double spreadTime = 0.4, spreadGap = 0.04;
constexpr int maxHeat = 5;  // heat images, apart from the coldest one

// Returns names like "txtShooting" and "heatShooting".
std::string partOf(std::string_view before, Attr attribute) {
    // Clip names are put together from a prefix and the attribute key with a capital first letter,
    // so the skin's names must match the keys.
    std::string key = attributeKey(attribute);
    key.front() = char(std::toupper(std::uint8_t(key.front())));
    return std::string(before) + key;
}

}  // namespace

PlayerDetailView::PlayerDetailView(Skin skin) : skin_(std::move(skin)) {
    card_.showLights = true;
    card_.placeIn(skin_.clip("avatarHolder"));
}

void PlayerDetailView::show(const PlayerConfigInfo& config, const std::optional<std::vector<std::int32_t>>& keys) {
    const PlayerInfo player(config.configId);
    card_.show(player, FormationData::instance().lineup());
    std::vector<std::string> facts{FormationLayout::getPosName(config.pos),
                                   colorText(config.qualityName(), gradeColour(config.quality))};
    if (!config.clubName.empty()) facts.push_back(escapeMarkup(config.clubName));
    skin_.text("factsTxt").setMarkup(fmt::format("{}", fmt::join(facts, " · ")));
    spreadHeat(truncated(player.noMedalBaseProp()));
    fetters_.setData(FetterInfo::of(config.configId, keys ? *keys : FormationData::instance().playerSrcIDs()));
}

// Shows the attributes from the weakest to the strongest, so that the strongest is drawn on top.
void PlayerDetailView::spreadHeat(const PlayerProperty& values) {
    constexpr float coldest = 0.42f, hotter = 0.62f, fullScale = 0.92f, minSize = 0.01f;
    spreading_.end();
    std::array order = allAttributes;
    std::ranges::stable_sort(order, {}, [&values](Attr attribute) { return values[attribute]; });
    // The lower limit of 1 avoids a division by zero if all values are 0.
    const double best = std::max(1.0, values[order.back()]);
    double after = 0;
    for (const Attr attribute : order) {
        rt::Clip& heat = skin_.clip(partOf("pitch/heat/heat", attribute));
        const float share = float(values[attribute] / best);
        heat.parent()->bringToTop(heat);
        // Picks image 0 to 5 by the share of the best value; a share of 0.5 gives 2.5, which
        // lround() takes to 3.
        skin_.picture(partOf("pitch/heat/heat", attribute) + "/glow")
            .setImage(rt::library().picture(fmt::format("heat.{}", std::lround(share * maxHeat))));
        heat.setScale(minSize);
        // The final size grows with the share: 0.92 * (0.42 + 0.62) is about 0.96 for the best and
        // 0.39 for a share of 0. exchange() returns the old delay, so the clips start at 0, 0.04,
        // 0.08 and so on.
        rt::tweens().to(spreading_, heat, spreadTime, {{rt::Property::Scale, fullScale * (coldest + hotter * share)}},
                        {.ease = rt::Ease::BackOut, .delay = rt::Seconds(std::exchange(after, after + spreadGap))});
    }
    for (const Attr attribute : allAttributes) {
        rt::TextField& value = skin_.text(partOf("pitch/txt", attribute));
        value.setText("0");
        // By now after holds one gap for each attribute, so the numbers stop counting just after
        // the last clip has spread.
        TextFieldTool::tweenNumber(spreading_, value, std::int32_t(values[attribute]), spreadTime + after);
    }
}

}  // namespace korvale
