#pragma once

#include "data/bags/Gains.h"
#include "ui/control/HButton.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopPanelQueue.h"
#include "ui/module/PopUpPanel.h"

#include <array>
#include <string>
#include <string_view>

namespace korvale {

// A button for a game function. It shows the level that unlocks the function, or opens it.
class FuncOpenItem : public HButton {
public:
    using HButton::HButton;

    void show(const std::string& function, bool open);
    const std::string& function() const { return function_; }
    bool isLocked() const { return locked_; }

private:
    std::string function_;
    bool locked_ = false;
};

// The panel for a new manager level, held up by the fourth official. It shows the unlocked functions and leads to them.
class UserLvUpPanel : public PopUpPanel, public IPopPanel {
public:
    explicit UserLvUpPanel(const Obtained::LevelUp& levelUp);
    ~UserLvUpPanel() override;

    void show() override;

private:
    // The fourth official with his board. He rises from below the screen and stays behind the panel.
    class Official : public BaseView {
    public:
        explicit Official(const Obtained::LevelUp& levelUp);
        void rise(std::function<void()> done);
        void leave();

    private:
        void run(double share);
        const Obtained::LevelUp levelUp_;
        PictureSlot face_{picture("lvBoard/mcIcon")};
        double share_ = 0;
    };

    bool survivesScreenChange() const override { return true; }
    void onOpen() override;
    void onOpened() override;
    void onClose() override;
    void showNewFunction();
    void follow(FuncOpenItem& item);
    void confirm();
    static void go(const std::string& function);
    FuncOpenItem* newItem();

    Official official_;
    const std::string newFunction_;
    std::string chosen_;
    std::array<FuncOpenItem, 3> items_{FuncOpenItem{clip("funcItem0")}, FuncOpenItem{clip("funcItem1")},
                                       FuncOpenItem{clip("funcItem2")}};
    HButton btnOK_{clip("btnOK")};
    rt::Clip& funcOpenAni_ = clip("funcOpenAni");
    std::shared_ptr<void> blocker_;
};

}  // namespace korvale
