#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

struct PlayerConfigInfo;

// A footballer in the team photo, or the shape of one who is missing. 95 by 95.
class GetherCollectCell : public BaseView {
public:
    enum class State { Missing, CanJoin, Joined };

    explicit GetherCollectCell(rt::Container& place);

    void show(const PlayerConfigInfo& player, State state);
    void setSelected(bool selected) { part("SelectSkin").setVisible(selected); }
    void stepForward();

private:
    PictureSlot icon_{picture("face/icon")};
    rt::Scope stepping_;
};

}  // namespace korvale
