/*
 * Shows the mailbox held by MailData and lets the player read mails, delete the read ones and take
 * all goods at once. The control keeps no mails of its own: after each answer or notification
 * showMails() draws the list and buttons from MailData again. Callbacks of requests are bound to
 * openScope_, which ties them to the time the panel is open.
 */
#include "data/Notifiers.h"
#include "data/bags/Gains.h"
#include "modules/mail/MailDetailView.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/util/DateUtil.h"
#include "ui/util/Motions.h"

#include <algorithm>
#include <memory>
#include <vector>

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

// The player's mailbox, with the latest mail first.
class MailControl final : public PopUpModuleControl {
public:
    explicit MailControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        mails_.clicked.connect(scope_, [this](int index) { detail_.open(mails_[index]); });
        detail_.read.connect(scope_, [this] { showMails(); });
        const auto shown = [this](Outcome) { showMails(); };
        delAllBtn_.clicked.connect(
            scope_, [this, shown] { MailData::instance().removeReadMails(rt::bound(openScope_, shown)); });
        drawAllBtn_.clicked.connect(scope_, [this] { takeAll(); });
        // The layer lies on top of the list and buttons, so it must let taps through.
        stamps_->setInteractive(false);
        content().add(stamps_);
    }

private:
    void onOpen() override {
        // Clears stamps that were still flying when the panel was last closed.
        stamps_->removeAll();
        MailNotifier::e().onAddMail.connect(openScope_, [this](const MailInfo&) { showMails(); });
        MailData& box = MailData::instance();
        showMails();
        if (mails_.count() > 0) mails_.scrollToIndex(0);
        // Mails loaded earlier are shown at once and not requested again; a resync does request
        // them anew.
        if (!box.isLoaded()) load();
        ResyncNotifier::e().onResynced.connect(openScope_, [this] { load(); });
    }

    void load() {
        MailData::instance().requestMails(rt::bound(openScope_, [this](Outcome outcome) {
            showMails();
            // After a failed first load showMails() doesn't touch the list, so its loading state
            // has to be ended here.
            if (!outcome.succeeded()) mails_.endLoading();
        }));
    }

    void showMails() {
        const MailData& box = MailData::instance();
        // Before the first load the list is left alone, so that an unknown mailbox doesn't look
        // like an empty one.
        if (box.isLoaded()) mails_.update(box.mails());
        drawAllBtn_.setUsable(!box.takeableMailIds().empty());
        delAllBtn_.setUsable(!box.readMailIds().empty());
    }

    void takeAll() {
        // Noted before the request, because mails whose goods have been taken are no longer in
        // takeableMailIds().
        const std::vector<std::int32_t> ids = MailData::instance().takeableMailIds();
        MailData::instance().takeAllGoods(
            rt::bound(openScope_, [this, ids, hold = Gains::instance().hold()](Outcome outcome) {
                // Comes before showMails(), which updates the rows whose positions the flight
                // starts from.
                if (outcome.succeeded()) flyStamps(ids, hold);
                showMails();
            }));
    }

    // The stamps of visible mails fly to the button one after another. The goods are shown when they have arrived.
    void flyStamps(const std::vector<std::int32_t>& ids, const Gains::Hold& hold) {
        constexpr rt::Seconds apart{0.05};
        const rt::Point button{drawAllBtn_.width() / 2, drawAllBtn_.height() / 2};
        // The button and the stamps have different parents, so the point is converted by way of
        // the stage.
        const rt::Point goal = stamps_->toLocal(drawAllBtn_.content().toStage(button));
        const float foot = mails_.content().boundsIn(*stamps_).bottom();
        rt::Seconds delay{0};
        for (int i = 0; i < mails_.count(); ++i) {
            BaseView* row = mails_.rowAt(i);
            // An entry without a row on screen, or without goods taken just now, is skipped and
            // adds no delay.
            if (!row || !std::ranges::count(ids, mails_[i].id)) continue;
            const rt::Point from = stamps_->toLocal(row->part("goodsMark").toStage({}));
            // The rows run downwards, so all later ones lie below the visible part as well.
            if (from.y > foot) break;
            // Each flight keeps the hold on the goods, which are therefore not shown before the
            // last stamp is done.
            flyPicture(openScope_, *stamps_, "mail.stamp",
                       {.from = from, .to = goal, .delay = delay, .shrinksTo = 0.4f, .keeps = hold});
            // Three stamps start after 0, 0.05 and 0.1 seconds.
            delay += apart;
        }
    }

    HButton delAllBtn_{clip("delAllBtn")}, drawAllBtn_{clip("drawAllBtn")};
    ScrollList<BaseView, MailInfo, &MailInfo::id> mails_{
        clip("listHolder"), {.padding = 8, .selectable = false}, "assets.mail.MailItemSkin", fillRow};
    MailDetailView detail_;
    std::shared_ptr<rt::Container> stamps_ = rt::make<rt::Container>();  // the flying ones
};

const ModuleClass<MailControl> mail("MailControl");

}  // namespace
}  // namespace korvale
