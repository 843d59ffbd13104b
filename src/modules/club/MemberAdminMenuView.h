#pragma once

#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <cstdint>

namespace korvale {

// A club member's details, with the actions that the player can take.
class MemberAdminMenuView final : public PopUpPanel {
public:
    MemberAdminMenuView();

    void openFor(std::int32_t userId);

private:
    void onOpen() override;
    void refresh() override;
    void choose(std::size_t button);

    std::int32_t userId_ = 0;
    std::array<HButton, 5> buttons_{HButton(clip("btn0")), HButton(clip("btn1")), HButton(clip("btn2")),
                                    HButton(clip("btn3")), HButton(clip("btn4"))};
    PictureSlot icon_{picture("icon")};
};

}  // namespace korvale
