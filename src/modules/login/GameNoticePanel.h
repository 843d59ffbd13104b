#pragma once

#include "ui/list/ScrollView.h"
#include "ui/module/ModuleView.h"

#include <memory>
#include <vector>

namespace korvale {

struct GameNoticeInfo;

// The notice that greets the player on the login screen. It opens at once and fills when the notice has come.
class GameNoticePanel final : public ModuleView {
public:
    GameNoticePanel();
    ~GameNoticePanel() override;

    void open();
    rt::Signal<> closed;  // by the player

private:
    struct UpdateItem;
    void show(const GameNoticeInfo& notice);

    ScrollView list_;
    std::vector<std::unique_ptr<UpdateItem>> items_;
};

}  // namespace korvale
