#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

struct PlayerInfo;

// A footballer where there is no room for a whole cell: his face in a ring that tells his quality, level and name.
class PlayerToken final : public BaseView {
public:
    explicit PlayerToken(Skin skin = "assets.user.PitchManSkin");

    void show(const PlayerInfo& player);
    void hideName() { part("plate").setVisible(false); }  // where it stands beside him

private:
    PictureSlot face_{picture("icon")};
};

}  // namespace korvale
