#pragma once

#include "data/squad/PlayerInfo.h"
#include "ui/cells/PlayerIconItemBase.h"

namespace korvale {

// A row for a player: icon, name, level, position and star title.
class PlayerListItemBase : public PlayerIconItemBase {
public:
    explicit PlayerListItemBase(Skin skin);

    void show(const PlayerInfo& player);
    void clean() override;

private:
    rt::TextField &name_ = text("nameTxt"), &level_ = text("lvTxt");
    rt::Clip *position_ = find("posMark"), *famous_ = find("qMark");
};

}  // namespace korvale
