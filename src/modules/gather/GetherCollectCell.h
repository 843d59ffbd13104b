#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

namespace korvale {

struct PlayerConfigInfo;

// A footballer in the team photo, or the silhouette of a missing one.
class GetherCollectCell : public BaseView {
public:
    static constexpr float side = 95;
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
