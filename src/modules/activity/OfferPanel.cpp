#include "modules/activity/OfferPanel.h"

#include "runtime/text/TextField.h"
#include "ui/util/DateUtil.h"
#include "ui/util/TextUtil.h"

namespace korvale {

OfferPanel::OfferPanel(Skin skin, Offer (*read)(), std::vector<AnySignal> wakes)
    : ActivityPanelBase(std::move(skin), std::move(wakes)), read_(read) {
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

std::unique_ptr<ActivityPanelBase> makeOfferPanel(ActivityType type) {
    switch (type) {
        case ActivityType::TAKE_ENERGY:
            return makeMealPanel();
        case ActivityType::MONTH_CARD:
            return makeMonthCardPanel();
        case ActivityType::FIRST_RECHARGE:
        case ActivityType::ONE_YUAN:
            return makePresentPanel(type);
        case ActivityType::LIMIT_TIME_MASTER:
            return makeMasterPanel();
        default:
            return nullptr;
    }
}

}  // namespace korvale
