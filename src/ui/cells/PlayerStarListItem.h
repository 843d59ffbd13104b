#pragma once

#include "ui/cells/PlayerListItemBase.h"

#include <array>
#include <cstdint>

namespace korvale {

class LineupInfo;

// A row for a player, also with his stars ("star0" to "star4") and his power in a line-up. The skin is `row.player` of
// the theme, or a part with the same children.
class PlayerStarListItem : public PlayerListItemBase {
public:
    explicit PlayerStarListItem(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    void clean() override;

private:
    void showStars(std::int32_t star, std::int32_t evolve);

    rt::TextField* power_ = find<rt::TextField>("powerTxt");
    std::array<rt::Picture*, 5> stars_{};
};

}  // namespace korvale
