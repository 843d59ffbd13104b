#pragma once

#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// A group of players in the handbook, with up to six awards for collecting them.
struct ManualVo {
    std::int32_t id = 0;
    std::string icon, name;
    std::string name1;  // in Latin letters
    std::vector<std::int32_t> players;
    std::array<std::int32_t, 6> finish{-1, -1, -1, -1, -1, -1};  // number of players needed; -1: no such award
    std::array<std::vector<ConsumeVo>, 6> award;

    static void fields(auto field) {
        field("id", &ManualVo::id);
        field("icon", &ManualVo::icon);
        field("name", &ManualVo::name);
        field("name1", &ManualVo::name1);
        field("players", &ManualVo::players);
    }
};

class ManualConfig : public TableManager<ManualConfig> {
public:
    void init(const XmlElement& root);
    const std::vector<ManualVo>& manuals() const { return manuals_; }

private:
    std::vector<ManualVo> manuals_;
};

// A club's kit and the kit of its goalkeeper, with colours as 0xRRGGBB.
struct PlayerClothVo {
    std::int32_t clothId = 0;
    std::uint32_t clothColor = 0, stripeColor = 0, pantsColor = 0, sockColor = 0, clothNumColor = 0;
    std::string stripeIndex;  // the stripe pattern
    std::uint32_t gkClothColor = 0, gkStripeColor = 0, gkPantsColor = 0, gkSockColor = 0, gkClothNumColor = 0;
    std::string gkStripeIndex;

    static void fields(auto field) {
        field("clothId", &PlayerClothVo::clothId);
        field("clothColor", &PlayerClothVo::clothColor);
        field("stripeIndex", &PlayerClothVo::stripeIndex);
        field("stripeColor", &PlayerClothVo::stripeColor);
        field("pantsColor", &PlayerClothVo::pantsColor);
        field("sockColor", &PlayerClothVo::sockColor);
        field("clothNumColor", &PlayerClothVo::clothNumColor);
        field("gkClothColor", &PlayerClothVo::gkClothColor);
        field("gkStripeIndex", &PlayerClothVo::gkStripeIndex);
        field("gkStripeColor", &PlayerClothVo::gkStripeColor);
        field("gkPantsColor", &PlayerClothVo::gkPantsColor);
        field("gkSockColor", &PlayerClothVo::gkSockColor);
        field("gkClothNumColor", &PlayerClothVo::gkClothNumColor);
    }
};

class PlayerClothConfig : public TableManager<PlayerClothConfig> {
public:
    void loadTable(const XmlElement& root);  // throws unless it contains kits 0 and 1
    // For an unknown kit, returns kit 0 for the home team and kit 1 for the visitors.
    const PlayerClothVo& getCloth(std::int32_t clothId, bool isHome = true) const;

private:
    Table<std::int32_t, PlayerClothVo> cloths_;
};

}  // namespace korvale
