#pragma once

#include "data/Attributes.h"
#include "data/Goods.h"
#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// An endorsement card: a sponsor's contract that raises some attributes of the player who carries it.
struct AdCardVo {
    struct Bonus {
        Attr attribute;
        std::string text;  // the value as a percentage: "1.5%"
        double value;
    };

    std::int32_t id = 0, icon = 0, quality = 0, type = 0;
    std::string name;
    std::string suitDes;              // the recommended positions
    std::vector<ConsumeVo> consumes;  // the chips that are combined into the card
    std::vector<Bonus> bonuses;       // in the order of the row's attributes
    std::int32_t cost = 0;            // sum of the bonuses, each rounded down

    const char* qualityLetter() const { return gradeLetter(quality); }
    std::string joinAttrs(std::string_view separator = ",") const;
    std::vector<AttributeGrowth> getGrowth(std::int32_t level, std::int32_t refineLevel) const;
    std::string iconUrl() const { return "imgAssets/items/" + std::to_string(icon) + ".png"; }

    static void fields(auto field) {
        field("id", &AdCardVo::id);
        field("icon", &AdCardVo::icon);
        field("quality", &AdCardVo::quality);
        field("type", &AdCardVo::type);
        field("name", &AdCardVo::name);
        field("suitDes", &AdCardVo::suitDes);
        field("consume", &AdCardVo::consumes);
    }
};

struct AdChipVo {
    std::int32_t id = 0, icon = 0, quality = 0;
    std::string name, describe;

    std::string iconUrl() const { return "imgAssets/items/" + std::to_string(icon) + ".png"; }

    static void fields(auto field) {
        field("id", &AdChipVo::id);
        field("icon", &AdChipVo::icon);
        field("quality", &AdChipVo::quality);
        field("name", &AdChipVo::name);
        field("describe", &AdChipVo::describe);
    }
};

class AdCardConfig : public TableManager<AdCardConfig> {
public:
    void parseAdCards(const XmlElement& root);
    void parseAdChips(const XmlElement& root);

    const Table<std::int32_t, AdCardVo>& getAdCards() const { return cards_; }
    const Table<std::int32_t, AdChipVo>& getAdChips() const { return chips_; }
    const AdCardVo* getAdCard(std::int32_t id) const { return cards_.find(id); }
    const AdChipVo* getAdChip(std::int32_t id) const { return chips_.find(id); }
    const AdCardVo* getAdCardByConsume(std::int32_t chipId) const;  // the card made from the chip

private:
    Table<std::int32_t, AdCardVo> cards_;
    Table<std::int32_t, AdChipVo> chips_;
};

}  // namespace korvale
