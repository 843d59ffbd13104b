#include "data/Notifiers.h"
#include "modules/mail/MailDetailView.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/util/DateUtil.h"

namespace korvale {

namespace {

void fillRow(BaseView& row, const MailInfo& mail) {
    row.text("titleTxt").setText(mail.title);
    row.text("dateTxt").setText(DateUtil::formatDate(mail.date));
    rt::Clip& mark = row.clip("readMark");
    mark.gotoAndStop(mail.isRead ? 2 : 1);
    mark.setAlpha(mail.isRead ? 0.7f : 1);
    row.part("goodsMark").setVisible(mail.hasGoodsToTake());
}

// The player's mailbox, the newest letter first.
class MailControl final : public PopUpModuleControl {
public:
    explicit MailControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        mails_.clicked.connect(scope_, [this](int index) { letter_.open(mails_[index]); });
        letter_.read.connect(scope_, [this] { showMails(); });
        const auto shown = [this](std::int32_t) { showMails(); };
        delAllBtn_.clicked.connect(scope_,
                                   [this, shown] { MailData::instance().removeReadMails(rt::bound(onStage_, shown)); });
        drawAllBtn_.clicked.connect(scope_,
                                    [this, shown] { MailData::instance().takeAllGoods(rt::bound(onStage_, shown)); });
    }

private:
    void onOpen() override {
        MailNotifier::e().onAddMail.connect(onStage_, [this](const MailInfo&) { showMails(); });
        MailData& box = MailData::instance();
        showMails();
        if (mails_.count() > 0) mails_.scrollToIndex(0);
        if (!box.isLoaded()) box.requestMails(rt::bound(onStage_, [this](std::int32_t) { showMails(); }));
    }

    void showMails() {
        const MailData& box = MailData::instance();
        if (box.isLoaded()) mails_.update(box.mails());
    }

    HButton delAllBtn_{clip("delAllBtn")}, drawAllBtn_{clip("drawAllBtn")};
    ScrollList<BaseView, MailInfo, &MailInfo::id> mails_{
        clip("listHolder"), {.padding = 8, .selectable = false}, "assets.mail.MailItemSkin", fillRow};
    MailDetailView letter_;
};

const ModuleClass<MailControl> mail("MailControl");

}  // namespace

}  // namespace korvale
