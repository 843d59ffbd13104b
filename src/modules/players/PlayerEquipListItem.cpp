/*
 * Draws the rows of gear lists: the base class shows the piece and its values, and the derived
 * class calls it and then adds who wears the piece.
 */
#include "modules/players/PlayerEquipListItem.h"

#include "data/ThemeColour.h"
#include "modules/players/GearTexts.h"

#include <algorithm>
#include <utility>

namespace korvale {

PlayerAttrItem::PlayerAttrItem(Skin skin) : BaseView(std::move(skin)) {
    cell_.placeIn(clip("cell"));
}

void PlayerAttrItem::show(const GearPiece& piece, bool selected) {
    constexpr std::size_t lines = 3;
    cell_.show(gearLook(piece));
    cell_.setSelected(selected);
    part("light").setVisible(selected);
    // Computed without a wearer, so the row shows the values of the piece alone.
    const std::vector<GearValue> values = piece.values(nullptr);
    for (std::size_t i = 0; i < lines; ++i) {
        rt::TextField& line = text(fmt::format("value{}", i));
        // A line without a value is emptied, so that nothing remains from a piece shown earlier.
        line.setText(i < values.size() ? fmt::format("{} {}", attributeName(values[i].attribute),
                                                     gearValueText(piece.kind(), values[i].main))
                                       : "");
        line.setTextColour(selected ? themeColour("text") : themeColour("text2"));
    }
}

void PlayerEquipListItem::show(const GearPiece& piece, bool selected, bool isWorn) {
    constexpr float middle = 70;  // of the cell
    PlayerAttrItem::show(piece, selected);
    const PlayerPtr holder = piece.holder();
    rt::TextField& use = text("useStateTxt");
    use.setText(holder ? holder->config.name + "使用中" : "未使用");
    // Centred on 70 after the text is set, as its width is needed: a width of 100 starts at 20,
    // and one above 140 at 0.
    use.setX(std::max(0.f, middle - use.textWidth() / 2));
    use.setTextColour(isWorn ? themeColour("hi") : themeColour("text2"));
}

}  // namespace korvale
