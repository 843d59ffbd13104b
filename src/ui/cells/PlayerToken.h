#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

struct PlayerInfo;

// A small portrait of a player: his face in a ring coloured by quality, his level and his name.
class PlayerToken final : public BaseView {
public:
    explicit PlayerToken(Skin skin = "assets.user.PitchManSkin");

    void show(const PlayerInfo& player);
    void hideName() { part("plate").setVisible(false); }  // for screens that show the name beside the token

private:
    PictureSlot face_{picture("icon")};
};

}  // namespace korvale
