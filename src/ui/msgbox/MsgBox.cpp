/*
 * Creates dialogs and keeps each in boxes_ until its closing animation has ended, so callers
 * needn't hold the returned pointer. The methods that show a dialog go through open(), which
 * registers the box and shows it; those with a scope also use bind() to deliver the answer and to
 * close the box when the scope ends. Remembered answers, the text box without buttons and the
 * waiting panel belong to the one current MsgBox.
 */
#include "ui/msgbox/MsgBox.h"

#include "data/tables/texts/ErrorCodeConfig.h"
#include "ui/control/SelectButton.h"
#include "ui/msgbox/CurrencyShortPrompt.h"
#include "ui/tips/SimpleTips.h"

#include <utility>

namespace korvale {
namespace {

class MemoryMsgBox final : public ButtonMsgBox {
public:
    explicit MemoryMsgBox(MsgBoxConfig config) : ButtonMsgBox(std::move(config), "assets.MemoryTipsBoxSkin") {}
    bool ticked() const { return checkBox_.selected(); }

private:
    SelectButton checkBox_{clip("checkBox")};
};

}  // namespace

MsgBox::~MsgBox() = default;

MsgBox::Box MsgBox::open(Box box) {
    boxes_.push_back(box);
    box->hidden.connect(scope_, [this, closedBox = box.get()] {
        const auto at = std::ranges::find(boxes_, closedBox, &Box::get);
        rt::frames().post([keep = std::move(*at)] {});  // destroyed later, because the box is the caller
        // The entry is already empty, because its pointer has moved into the posted task.
        boxes_.erase(at);
    });
    box->show();
    return box;
}

MsgBox::Box MsgBox::showMsgBox(MsgBoxConfig config) {
    return instance().open(std::make_shared<ButtonMsgBox>(std::move(config)));
}

MsgBox::Box MsgBox::showMsgBox(rt::Scope& scope, MsgBoxConfig config, Answered answered) {
    Box box = showMsgBox(std::move(config));
    bind(scope, box, std::move(answered));
    return box;
}

void MsgBox::bind(rt::Scope& scope, const Box& box, Answered answered) {
    box->answered.connect(scope, std::move(answered));
    // A weak pointer, so that a long-lived scope doesn't keep a closed box alive. hide() bypasses
    // press(), so no answer is emitted.
    scope.atEnd([question = std::weak_ptr(box)] {
        if (const Box open = question.lock()) open->hide();
    });
}

void MsgBox::showErrorMsgBox(int errCode) {
    if (CurrencyShortPrompt::showShortPrompt(errCode)) return;
    const std::string* text = ErrorCodeConfig::instance().dic().find(errCode);
    showMsgBox({.title = "错误信息", .message = text && !text->empty() ? *text : "数据错误"});
}

void MsgBox::showMemoryBox(rt::Scope& scope, const std::string& id, MsgBoxConfig config, Answered answered,
                           int rememberedButton) {
    auto& remembered = instance().remembered_;
    if (const auto at = remembered.find(id); at != remembered.end()) return answered(at->second);
    const auto box = std::make_shared<MemoryMsgBox>(std::move(config));
    // Captures the box by reference: a shared pointer stored in the box's own signal would keep
    // the box alive.
    box->answered.connect([&remembered, id, rememberedButton, &box = *box](int button) {
        // With the default rememberedButton of 0, button 1 isn't stored even if the box is ticked,
        // and the question appears again next time.
        if (box.ticked() && (rememberedButton == anyButton || button == rememberedButton)) remembered[id] = button;
    });
    bind(scope, box, std::move(answered));
    instance().open(box);
}

std::string MsgBox::nextId() {
    return std::to_string(++instance().lastId_);
}

void MsgBox::showBaseTips(std::string_view markup, int countdown) {
    const Box shown = instance().baseTips_.lock();
    // A box that is already closing isn't reused; a new one is opened instead.
    if (shown && shown->isShown()) return shown->setMessage(markup, countdown);
    instance().baseTips_ =
        showMsgBox({.message = std::string(markup), .buttonLabels = {}, .countdown = countdown, .countdownButton = -1});
}

void MsgBox::hideBaseTips() {
    if (const Box shown = instance().baseTips_.lock()) shown->hide();
}

void MsgBox::showTips(std::string_view markup) {
    SimpleTips::showTips(markup);
}

void MsgBox::useOwnIndicator(rt::Scope& scope) {
    if (!exists()) return;
    instance().waiting_.addIndicator();
    scope.atEnd([] {
        // The scope may outlast MsgBox.
        if (exists()) instance().waiting_.removeIndicator();
    });
}

}  // namespace korvale
