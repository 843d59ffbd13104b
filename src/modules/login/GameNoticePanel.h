#pragma once

#include "ui/list/ScrollView.h"
#include "ui/module/PopUpPanel.h"

#include <memory>
#include <vector>

namespace korvale {

struct GameNoticeInfo;

// The notice on the login screen. The panel opens at once, and is filled when the notice has arrived.
class GameNoticePanel final : public PopUpPanel {
public:
    GameNoticePanel();
    ~GameNoticePanel() override;

    rt::Signal<> closed;  // by the player

private:
    struct UpdateItem;
    void onOpen() override;
    void onCloseClick() override;
    void show(const GameNoticeInfo& notice);

    ScrollView list_;
    std::vector<std::unique_ptr<UpdateItem>> items_;
};

}  // namespace korvale
