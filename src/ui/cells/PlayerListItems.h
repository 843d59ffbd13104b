#pragma once

#include "data/bags/Gear.h"
#include "data/squad/PlayerInfo.h"
#include "ui/image/IconBitmap.h"
#include "ui/view/BaseView.h"

#include <array>
#include <memory>

namespace korvale {

class LineupInfo;

// The rows in which lists and panels tell of players and of what they wear. Their skins are `row.player` and
// `row.gear` of the theme, or parts with the same children.

// Anything by its picture, which lies below the rest of the skin.
class PlayerIconItemBase : public BaseView {
public:
    explicit PlayerIconItemBase(Skin skin);

    void show(std::int32_t srcID, std::int32_t evolve = 0) { icon_->show(srcID, evolve); }
    virtual void clean() { icon_->clean(); }

    std::int32_t iconId() const { return icon_->propID(); }
    bool highlighted() const { return icon_->highlight(); }
    void setHighlighted(bool highlighted) { icon_->setHighlight(highlighted); }

private:
    std::shared_ptr<IconBitmap> icon_ = rt::make<IconBitmap>();
};

// A piece of equipment or an endorsement card: its name, its level and a line for each attribute ("tfAttr1"…).
class PlayerAttrItem : public PlayerIconItemBase {
public:
    explicit PlayerAttrItem(Skin skin);

    void show(const PlayerEquipInfo& equip);
    void show(const AdCardItemInfo& card);
    void show(const GoodsInfo& goods);  // one of a list of awards or offers
    void clean() override;

private:
    void tell(std::string_view name, std::int32_t level, std::string_view attributes);

    rt::TextField &name_ = text("nameTxt"), &level_ = text("lvMark/lvTxt");
    rt::Clip& exclusive_ = clip("mcZS");
    std::vector<rt::TextField*> lines_;
};

// A player: his name, his level, his position and his star title.
class PlayerListItemBase : public PlayerIconItemBase {
public:
    explicit PlayerListItemBase(Skin skin);

    void show(const PlayerInfo& player);
    void clean() override;

private:
    rt::TextField &name_ = text("nameTxt"), &level_ = text("lvTxt");
    rt::Clip *position_ = find("posMark"), *famous_ = find("qMark");
};

// Also his stars ("star0" to "star4") and what he is worth in a line-up.
class PlayerStarListItem : public PlayerListItemBase {
public:
    explicit PlayerStarListItem(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    void clean() override;

    // Of a full row of stars so many are red, one more with each step that he has evolved by.
    static std::int32_t redStars(std::int32_t star, std::int32_t evolve);

private:
    void showStars(std::int32_t star, std::int32_t evolve);

    rt::TextField* power_ = find<rt::TextField>("powerTxt");
    std::array<rt::Picture*, 5> stars_{};
};

}  // namespace korvale
