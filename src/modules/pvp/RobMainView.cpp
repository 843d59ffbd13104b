/*
 * Lets the player pick a sponsor's card, look at its pieces and sign it once all are there.
 * showCards() rebuilds the list and ends in select(), which passes the card to the picture, the
 * people and the pieces. Signing runs from check() to signed_(); until it ends, composing_ keeps
 * bag updates from redrawing the page, and hold_ keeps the gains back. The protection countdown
 * runs separately and stops when the page is left.
 */
#include "modules/pvp/RobMainView.h"

#include "data/bags/BagData.h"
#include "data/league/EndorsementData.h"
#include "data/tables/goods/AdCardConfig.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {
namespace {

// Returns the cards open for talks: all of the two lowest qualities, and others of which the club has a piece.
std::vector<const AdCardVo*> cardsInTalks() {
    constexpr std::int32_t alwaysOpen = 2;
    std::vector<const AdCardVo*> cards;
    // The pointers lead into the configuration table and not to copies, so card_ can be compared
    // by address and kept across updates.
    for (const AdCardVo& card : AdCardConfig::instance().getAdCards())
        if (card.quality <= alwaysOpen || BagData::instance().hasAnyAdChip(card.id)) cards.push_back(&card);
    std::ranges::sort(cards, {}, &AdCardVo::id);
    return cards;
}

}  // namespace

void DaiyanItem::show(const AdCardVo& card, bool selected) {
    picture_.show(card);
    picture_.content().setAlpha(selected ? 1 : 0.75f);
    part("selected").setVisible(selected);
    part("tips").setVisible(BagData::instance().hasAllAdChips(card.id));
    clip("badge").gotoAndStop(std::clamp(card.quality, 1, 5));
}

RobMainView::RobMainView()
    : PvpPage("com.app.pvp.robMain"),
      cards_(clip("daiyanList"), {.showScrollBar = false},
             [](DaiyanItem& row, const AdCardVo* card, ListRowState place) { row.show(*card, place.selected); }) {
    cards_.clicked.connect(scope_, [this](int index) { select(*cards_[index]); });
    btnInfo_.clicked.connect(scope_, [this] { info_.showCard(*card_); });
    btnSign_.clicked.connect(scope_, [this] { check(); });
    pieces_.asked.connect(scope_, [this](std::int32_t piece) { info_.showPiece(piece, *card_); });
    btnLog_.clicked.connect(scope_, [this] {
        if (composing_) return;
        if (!log_) log_.emplace();
        log_->open();
    });
    btnBuy_.clicked.connect(scope_, [this] {
        if (!buySafePanel_) {
            buySafePanel_.emplace();
            buySafePanel_->bought.connect(scope_, [this] { showProtection(); });
        }
        buySafePanel_->open();
    });
    BagNotifier::e().onUpdateItemBg.connect(scope_, [this](std::int32_t) {
        // Signing changes the bag, and redrawing at once would reveal this before the animation
        // has ended. signed_() catches up on it.
        if (!composing_) showCards();
    });
    showCards();
}

void RobMainView::enter() {
    showCards();
    showProtection();
    // The time already known is shown first and corrected by the answer. If the page was left
    // meanwhile, a new countdown mustn't start, as leave() has already stopped it.
    EndorsementData::instance().requestSafety(rt::bound(scope_, [this](Outcome) {
        if (visible()) showProtection();
    }));
}

void RobMainView::showCards() {
    cards_.update(cardsInTalks());
    if (cards_.count() == 0) return;
    // Keeps the player's selection if the card is still listed, and otherwise falls back to the
    // first one.
    if (!card_ || !cards_.select(card_)) cards_.selectIndex(0);
    cards_.refresh();
    select(**cards_.selected());
}

void RobMainView::select(const AdCardVo& card) {
    // Compared before card_ is overwritten. A mere refresh of the same card then doesn't replay
    // the lighting of the people.
    const bool other = card_ != &card;
    card_ = &card;
    screen_.show(card);
    people_.show(card, other);
    pieces_.show(card);
    const bool isComplete = BagData::instance().hasAllAdChips(card.id);
    btnSign_.setVisible(isComplete);
    btnInfo_.setVisible(!isComplete);
    if (isComplete) triggerGuide(GuideTrigger::WholeContract, btnSign_.content());
}

void RobMainView::check() {
    if (composing_) return;
    // Set before the request, so that a second tap while waiting for the answer does nothing. The
    // hold also starts here, to cover gains that arrive before the answer.
    composing_ = true;
    hold_ = Gains::instance().hold();
    // Captures the card at this moment, because the player can select another one while waiting.
    EndorsementData::instance().sign(*card_, rt::bound(scope_, [this, card = card_](Outcome outcome) {
        if (outcome.succeeded()) return signed_(*card);
        // No animation follows a failure, so the page is unlocked and the gains are released here.
        composing_ = false;
        hold_.reset();
    }));
}

void RobMainView::signed_(const AdCardVo& card) {
    addChild(signing_);
    signing_.playCompose(card, [this] {
        signing_.removeFromParent();
        composing_ = false;
        hold_.reset();
        triggerGuide(GuideTrigger::ContractSigned);
        showCards();
    });
}

void RobMainView::showProtection() {
    const auto words = [this](std::int64_t left) {
        text("mcTimer/stateTxt").setText(left > 0 ? "保护中" : "未保护");
        text("mcTimer/tfTime").setText(TextUtil::replaceAll(DateUtil::formatSeconds(double(left)), ":", ": "));
    };
    const std::int64_t left = DateUtil::remainingSeconds(EndorsementData::instance().safeTime());
    words(left);
    // Ends the previous countdown before starting one with the new time; words() has already shown
    // the first value.
    protection_.stop();
    protection_.start(double(left), words);
}

}  // namespace korvale
