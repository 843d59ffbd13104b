/*
 * Fills the pop-up that describes goods, and makes the texts for their names and descriptions.
 * show() either hands a player to the showPlayer hook or uses the single View, which is created
 * when first needed. The View picks one of three contents: the caller's description, plates with
 * the attributes of equipment, or the goods' own text from about(). Its way buttons lead to other
 * screens, and a successful jump closes the tip and the other pop-ups.
 */
#include "ui/tips/ItemTips.h"

#include "data/bags/BagData.h"
#include "data/tables/SmallTables.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tables/goods/EquipConfig.h"
#include "data/tables/goods/ItemConfig.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "data/tables/squad/PlayerConfig.h"
#include "data/user/OpenFunctions.h"
#include "engine/Design.h"
#include "runtime/display/Shape.h"
#include "ui/cells/BenchGoods.h"
#include "ui/control/HButton.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/PopLayerManager.h"
#include "ui/util/SystemOpenUtil.h"
#include "ui/util/TextUtil.h"
#include "ui/util/UIUtil.h"

#include <array>

namespace korvale {

class ItemTips::View : public BaseView {
public:
    View() : BaseView("assets.ItemDescView") {
        // Blocks touches for everything behind it, also outside the design.
        const auto shade = rt::make<rt::Shape>();
        shade->rect(design::fullBleed, rt::Colour{0, 0.3f});
        content().insert(shade, 0);
        UIUtil::enlargeButton(exit_, {3, 3});
        exit_.clicked.connect(scope_, [this] { removeFromParent(); });
        ModuleNotifier::e().onBackToMain.connect(scope_, [this] { removeFromParent(); });
        // Each handler keeps the index of its button, which go() looks up in places_. As
        // showWays() refills places_ for each show, connecting once is enough.
        for (std::size_t i = 0; i < ways_.size(); ++i) ways_[i].clicked.connect(scope_, [this, i] { go(i); });
    }

    void show(std::int32_t propId, const Options& options) {
        goods_.show(GoodsInfo(propId));
        text("txtTtile").setText(options.title);
        text("txtName").setText(fullName(propId));
        text("txtNum").setText(std::to_string(options.count));
        showWays(propId, options.leadsFrom);
        const bool isDescribed = !options.description.empty();
        // A caller's description takes precedence. Passing null then still hides the plates that
        // an earlier show left visible.
        const bool hasValues = showValues(isDescribed ? nullptr : EquipConfig::instance().getConfig(propId));
        // With plates the text is emptied, because about() would list the same attributes again.
        text("txtContent").setMarkup(isDescribed ? options.description : hasValues ? "" : about(propId));
        LayerManager::instance().addToLayer(options.layerName, content().shared_from_this());
    }

private:
    // Shows a plate for each attribute of a piece of equipment; null: none. Returns whether there are any.
    bool showValues(const EquipConfigInfo* equip) {
        // The plates are addressed by name, value0 to value2, so the skin must have a part for
        // each.
        constexpr std::size_t plates = 3;
        std::size_t shown = 0;
        for (const Attr attribute : allAttributes) {
            // Takes the first three positive attributes in the order of allAttributes: with the
            // values 5, 0, 7, 2 and 9 the plates show 5, 7 and 2.
            if (!equip || equip->attributes[attribute] <= 0 || shown == plates) continue;
            const std::string plate = fmt::format("value{}", shown++);
            text(plate + "/nameTxt").setText(attributeName(attribute));
            text(plate + "/valueTxt").setText(std::to_string(equip->attributes[attribute]));
        }
        for (std::size_t i = 0; i < plates; ++i) part(fmt::format("value{}", i)).setVisible(i < shown);
        part("ground").setVisible(shown == 0);
        return shown > 0;
    }
    void showWays(std::int32_t propId, std::string_view screen) {
        // Copied, because the characters behind the parameter may be gone when go() needs the name
        // at a later tap.
        screen_ = screen;
        // Without a screen, or without an entry for the goods, there are no places and all the way
        // buttons are hidden.
        const PlayerWayVo* ways = screen.empty() ? nullptr : PlayerWayConfig::instance().map().find(propId);
        places_ = ways ? ways->places() : std::vector<PlayerWayVo::Place>();
        // Places beyond the third get no button.
        for (std::size_t i = 0; i < ways_.size(); ++i) {
            ways_[i].setVisible(i < places_.size());
            if (i >= places_.size()) continue;
            ways_[i].setLabel(places_[i].name);
            ways_[i].setUsable(isFunctionOpen(places_[i].functionId));
        }
    }
    void go(std::size_t place) {
        // If the module doesn't open, the tip and the pop-ups stay as they are.
        if (!SystemOpenUtil::openModule(places_[place].functionId, screen_)) return;
        removeFromParent();
        PopLayerManager::instance().closeAll();
    }

    std::string screen_;
    std::vector<PlayerWayVo::Place> places_;
    std::array<HButton, 3> ways_{HButton(clip("way0")), HButton(clip("way1")), HButton(clip("way2"))};
    HButton exit_{clip("btnExit")};
    BenchGoods goods_{*this};
};

// Constructor and destructor are defined below View because the unique_ptr needs the complete
// class to delete it.
ItemTips::ItemTips() = default;
ItemTips::~ItemTips() = default;

void ItemTips::show(std::int32_t propId, Options options) {
    ItemTips& self = current();
    const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(propId);
    // Only players below the first card quality who have a position go to the hook. The others,
    // and all players while no hook is set, get the ordinary tip.
    if (player && player->quality < quality::firstCard && player->pos > 0 && self.showPlayer)
        return self.showPlayer(*player);
    if (!self.view_) self.view_ = std::make_unique<View>();
    self.view_->show(propId, options);
}

void ItemTips::showNeeded(std::int32_t propId, std::string_view screen) {
    show(propId, {.count = std::int32_t(BagData::instance().getItemNum(propId)), .leadsFrom = screen});
}

// Appends the name of what the goods are exclusive to, as in Name(Owner). Goods that aren't
// exclusive, or whose owner isn't in the table, keep the plain name.
std::string ItemTips::fullName(std::int32_t propId) {
    const std::string name = PropConfigUtil::getName(propId);
    const ExclusiveKind kind = exclusiveKind(propId);
    if (kind == ExclusiveKind::None) return name;
    const std::int32_t id = EquipConfig::instance().getConfig(propId)->exclusiveId(kind);
    const EquipExclusiveVo* made = EquipExclusiveConfig::instance().getExclusive(kind, id);
    return made ? name + "(" + made->name + ")" : name;
}

// Asks the tables one after another, and the first that knows the id decides; an id that none of
// them knows gives an empty string. Texts of players and items, and lists of attributes, get a
// line break in front, while chips and cards return their table's text as it is.
std::string ItemTips::describeProp(std::int32_t propId) {
    if (const auto* player = PlayerConfig::instance().getPlayerConfig(propId)) return "\n" + player->describe;
    if (const auto* equip = EquipConfig::instance().getConfig(propId)) {
        std::string lines;
        int listed = 0;
        for (const Attr attribute : allAttributes) {
            const std::int32_t value = equip->attributes[attribute];
            if (value == 0) continue;
            // Breaks the line before the 1st, 4th and 7th value, so five values make one line of
            // three and one of two. Unlike the plates, this list includes negative values.
            if (listed++ % 3 == 0) lines += '\n';
            // Two spaces are as wide as a digit.
            const std::string number = TextUtil::pad(std::to_string(value), 10, "  ", TextUtil::Side::Left);
            lines += fmt::format("    {}:{}", attributeName(attribute), number);
        }
        return lines;
    }
    if (const auto* item = ItemConfig::instance().getItemConfig(propId)) return "\n" + item->desc;
    if (const auto* chip = ChipConfig::instance().getChipConfig(propId)) return chip->desc();
    if (const auto* card = AdCardConfig::instance().getAdCard(propId)) return card->suitDes;
    if (const auto* part = AdCardConfig::instance().getAdChip(propId)) return part->describe;
    return "";
}

std::string ItemTips::about(std::int32_t propId) {
    std::string text = describeProp(propId);
    // If the text is empty or has nothing but line breaks, the search returns npos and erase()
    // clears it all.
    return text.erase(0, text.find_first_not_of('\n'));
}

}  // namespace korvale
