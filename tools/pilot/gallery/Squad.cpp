/*
 * Shows large player cards and a pitch with a full formation, using footballers picked from the
 * player table by quality and position. Taps and swaps on the pitch are reported as tips with the
 * slot numbers.
 */
#include "data/squad/FormationData.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/cells/ItemCell.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/pitch/FormationFieldView.h"
#include "ui/tips/SimpleTips.h"

namespace korvale::pilot {
namespace {

// `which` counts down only on players that match both values, so 0 gives the first match and 2 the
// third. The result is null if there are too few.
PlayerPtr footballer(std::int32_t quality, std::int32_t pos, std::size_t which = 0) {
    for (const PlayerConfigInfo& config : PlayerConfig::instance().players())
        if (config.quality == quality && config.pos == pos && which-- == 0)
            return std::make_shared<PlayerInfo>(config.configId);
    return nullptr;
}

struct Pitch : BaseView {
    Pitch() : BaseView("sheet.pitch") {
        FormationField::Players men;
        for (std::size_t slot = 0; slot < men.size(); ++slot) {
            // Slot 5 asks for quality 2 + 5 % 4 = 3 and skips five matches. Using the slot as the
            // number to skip keeps a player from appearing twice. The table must hold enough
            // matches for each slot.
            men[slot] = footballer(2 + std::int32_t(slot % 4), (*FormationLayout::getPositions(442))[slot], slot);
            men[slot]->star = std::int32_t(slot % 6);
        }
        field.animateMoves = true;
        field.chosen.connect(scope_, [](std::size_t slot) { SimpleTips::showTips(fmt::format("{}", slot)); });
        field.swapped.connect(scope_,
                              [](std::size_t a, std::size_t b) { SimpleTips::showTips(fmt::format("{} - {}", a, b)); });
        field.show(442, men);
    }
    static void fill(ItemCell& cell, const PlayerPtr& player, std::size_t) { cell.show(playerLook(*player)); }

    FormationFieldView<ItemCell> field{clip("fieldHolder"), fill, 0.92f};
};

}  // namespace

void showLargeCards(Sheet& sheet) {
    float x = 40;
    for (const auto& [quality, evolve] : {std::pair{3, 0}, {4, 0}, {5, 0}, {5, 4}}) {
        // The x values 40, 350, 660 and 970 give the positions 1, 3, 1 and 3.
        const PlayerPtr player = footballer(quality, 1 + std::int32_t(x) % 4);
        player->star = quality, player->evolve = evolve, player->fixedLevel = 88;
        auto& card = sheet.add<PlayerAvatarCard>(x, 60.f);
        card.showLights = card.showExpBar = true;
        card.show(*player, FormationData::instance().lineup());
        x += 310;
    }
}

void showPitch(Sheet& sheet) {
    sheet.add<Pitch>(109.f, 90.f);
}

}  // namespace korvale::pilot
