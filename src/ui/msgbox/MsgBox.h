#pragma once

#include "data/Outcome.h"
#include "ui/msgbox/ButtonMsgBox.h"
#include "ui/msgbox/WaitingPanel.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// Shows dialogs; new ones appear on top of the others.
//
//     MsgBox::showMsgBox(scope_, {.message = "确定要退出联盟？", .buttonLabels = {"取 消", "退 出"}},
//                        [this](int button) {
//                            if (button == 1) leave();
//                        });
//
// When the scope ends, the dialog closes without an answer. Start-up creates MsgBox once the common bundle is loaded.
class MsgBox : public rt::Current<MsgBox> {
public:
    using Box = std::shared_ptr<ButtonMsgBox>;
    using Answered = std::function<void(int button)>;  // index of the button; -1: the close button

    static MsgBox& instance() { return current(); }
    ~MsgBox();

    static Box showMsgBox(MsgBoxConfig config);
    static Box showMsgBox(rt::Scope& scope, MsgBoxConfig config, Answered answered);

    // Shows the message for an error code. If a currency is missing, offers to buy it.
    static void showErrorMsgBox(int errCode);
    // Shows it if the server has refused a request. Only for requests that don't show their errors themselves.
    static void showRefusal(Outcome outcome) {
        if (outcome.errCode() != 0) showErrorMsgBox(outcome.errCode());
    }

    // A dialog with a check box to remember the answer until the program ends. If the answer is known, `answered` gets
    // it at once, without a dialog. Only `rememberedButton` can be remembered, or anyButton.
    static constexpr int anyButton = -2;
    static void showMemoryBox(rt::Scope& scope, const std::string& id, MsgBoxConfig config, Answered answered,
                              int rememberedButton = 0);
    static std::string nextId();  // returns a new id for showMemoryBox(): "1", "2", …

    // Shows a text without buttons. The next call replaces it.
    static void showBaseTips(std::string_view markup, int countdown = 0);
    static void hideBaseTips();

    // Shows a short message with SimpleTips.
    static void showTips(std::string_view markup);

    // Each showWaiting() needs a hideWaiting(). Ten seconds after the last showWaiting() the panel closes by itself.
    static void showWaiting() { instance().waiting_.show(); }
    static void hideWaiting() { instance().waiting_.hide(); }
    // Tells the waiting panel that the screen has a loading indicator of its own while `scope` lasts.
    static void useOwnIndicator(rt::Scope& scope);

private:
    Box open(Box box);
    static void bind(rt::Scope& scope, const Box& box, Answered answered);

    std::vector<Box> boxes_;
    std::weak_ptr<ButtonMsgBox> baseTips_;
    std::map<std::string, int> remembered_;
    int lastId_ = 0;
    WaitingPanel waiting_;
    rt::Scope scope_;
};

}  // namespace korvale
