#pragma once

#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/list/ScrollView.h"

#include <set>
#include <string>

namespace korvale {

struct PlayerConfigInfo;

// The bonds of a footballer as markup: gold where the club owns everybody who belongs to one.
std::string fetterText(std::int32_t playerId, const std::set<std::int32_t>& owned);
std::set<std::int32_t> ownedPlayerIds();

// The facts of a footballer as the catalogue knows him, like one who is signed today.
class PlayerDetailView {
public:
    explicit PlayerDetailView(Skin skin);
    void show(const PlayerConfigInfo& player);

private:
    BaseView skin_;
    PlayerAvatarCard card_;
    rt::TextField& fetterTxt_ = skin_.text("txtFetters");  // the view takes it out of the skin
    ScrollView fetters_{fetterTxt_, {272, 190}};
};

}  // namespace korvale
