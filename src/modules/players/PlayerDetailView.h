#pragma once

#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/list/ScrollView.h"

namespace korvale {

struct PlayerConfigInfo;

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
