#pragma once

#include "ui/msgbox/ButtonMsgBox.h"
#include "ui/msgbox/WaitingPanel.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The front door of the game's dialogs. Each lies over those that are open already.
//
//     MsgBox::showMsgBox(scope_, {.message = "确定要退出联盟？", .buttonLabels = {"取 消", "退 出"}},
//                        [this](int button) {
//                            if (button == 1) leave();
//                        });
//
// Start-up puts it up once the common bundle is loaded.
class MsgBox : public rt::Current<MsgBox> {
public:
    using Box = std::shared_ptr<ButtonMsgBox>;
    using Answered = std::function<void(int button)>;  // from 0; -1: the corner button

    static MsgBox& instance() { return current(); }
    ~MsgBox();

    static Box showMsgBox(MsgBoxConfig config);
    static Box showMsgBox(rt::Scope& scope, MsgBoxConfig config, Answered answered);

    // What the server refused, in words. A currency that can be bought is offered.
    static void showErrorMsgBox(int errCode);

    // With a box that makes the answer hold for the rest of the run. Such a question isn't shown again: it is
    // answered at once.
    static constexpr int anyButton = -2;
    static void showMemoryBox(rt::Scope& scope, const std::string& id, MsgBoxConfig config, Answered answered,
                              int rememberedButton = 0);
    static std::string nextId();  // for a question that has none: "1", "2" and so on

    // One text without buttons; the next one takes its place.
    static void showBaseTips(std::string_view markup, int countdown = 0);
    static void hideBaseTips();

    // A line that passes by: what SimpleTips shows.
    static void showTips(std::string_view markup);

    // Each show needs its hide; ten seconds after the last one it goes by itself.
    static void showWaiting() { instance().waiting_.show(); }
    static void hideWaiting() { instance().waiting_.hide(); }
    // As long as the scope lasts, the screen itself shows that an answer is on its way.
    static void useOwnIndicator(rt::Scope& scope);

private:
    Box open(Box box);

    std::vector<Box> boxes_;
    std::weak_ptr<ButtonMsgBox> baseTips_;
    std::map<std::string, int> remembered_;
    int lastId_ = 0;
    WaitingPanel waiting_;
    rt::Scope scope_;
};

}  // namespace korvale
