/*
 * Fills the common bar of a panel from an Offer that `read_` builds anew on refresh, and lets a
 * countdown trigger the next refresh. A press hands the offer's action to send(), wrapped with a
 * hold on the gains if the offer gives goods.
 */
#include "modules/activity/OfferPanel.h"

#include "runtime/text/TextField.h"
#include "ui/util/DateUtil.h"
#include "ui/util/TextUtil.h"

namespace korvale {

OfferPanel::OfferPanel(Skin skin, Offer (*read)()) : ActivityPanelBase(std::move(skin)), read_(read) {
    button_.clicked.connect(scope_, [this] { press(); });
}

void OfferPanel::refresh() {
    offer_ = read_();
    text("titleTxt").setMarkup(offer_.title);
    text("txtTime").setMarkup(offer_.note);
    text("aboutTxt").setMarkup(offer_.about);
    button_.setVisible(!offer_.button.empty());
    button_.setLabel(offer_.button);
    button_.setUsable(offer_.usable);
    part("drawedMark").setVisible(offer_.taken);
    const bool isCounted = offer_.until > 0;
    // Without `until`, the same countdown runs unseen towards `changes`, so that the panel still
    // refreshes itself at that time.
    const auto left = int(DateUtil::remainingSeconds(isCounted ? offer_.until : offer_.changes));
    showLeft(isCounted ? left : 0);
    countdown_.start(left, [this, isCounted](int seconds) {
        if (seconds <= 0) return refresh();
        if (isCounted) showLeft(seconds);
    });
    showScene();
}

void OfferPanel::press() {
    if (!offer_.gives) return send(offer_.press);
    // The action is copied, because a refresh may replace offer_ meanwhile. The hold is taken
    // before the request goes out, and celebrate() gets it before done() is called.
    send([this, take = offer_.press](const Done& done) {
        take(rt::bound(shown_, [this, done, hold = Gains::instance().hold()](Outcome outcome) {
            if (outcome.succeeded()) celebrate(hold);
            done(outcome);
        }));
    });
}

void OfferPanel::showLeft(int seconds) {
    part("cdLabelTxt").setVisible(seconds > 0);
    text("cdTxt").setText(seconds > 0 ? TextUtil::replaceAll(DateUtil::formatSeconds(seconds), ":", ": ") : "");
}

}  // namespace korvale
