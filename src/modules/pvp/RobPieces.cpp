/*
 * Draws the pieces of a sponsor's card in several ways: as people, as dots on the table, in the
 * signing animation and in a details panel. A card's consumes list gives the pieces by position,
 * and has() decides for both people and dots whether the club owns one. Each view has maxPieces
 * fixed places and hides those that the card doesn't need. A tap on a dot either asks for the
 * details or opens the search for an opponent.
 */
#include "modules/pvp/RobPieces.h"

#include "data/Attributes.h"
#include "data/league/EndorsementData.h"
#include "data/tables/goods/AdCardConfig.h"
#include "modules/pvp/RobTarget.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/guide/GuideTrigger.h"

namespace korvale {
namespace {

using namespace std::chrono_literals;

// Distance of each seat from the middle one.
constexpr std::array<int, maxPieces> distances{0, 1, 1, 2, 2};

std::string iconOf(std::int32_t piece) {
    const AdChipVo* chip = AdCardConfig::instance().getAdChip(piece);
    return chip ? chip->iconUrl() : "";
}

bool has(const AdCardVo& card, std::size_t index) {
    // Places beyond the card's pieces count as missing, so callers can loop over all five.
    return index < card.consumes.size() && BagData::instance().getItemNum(card.consumes[index].id) > 0;
}

}  // namespace

void RobPersonView::show(const AdCardVo& card, bool anew) {
    constexpr double seconds = 0.2, apart = 0.08;
    for (std::size_t i = 0; i < maxPieces; ++i) {
        rt::DisplayObject& lit = part(fmt::format("person{}/mc", i));
        part(fmt::format("person{}", i)).setVisible(i < card.consumes.size());
        lit.setVisible(has(card, i));
        // A fade left from the previous card would go on changing the alpha set below.
        rt::tweens().stop(lit);
        // The light spreads from the middle: seat 0 starts at once, seats 1 and 2 after 0.08
        // seconds, seats 3 and 4 after 0.16, and all are lit after 0.36. Without anew they're lit
        // immediately.
        lit.setAlpha(anew ? 0 : 1);
        if (anew)
            rt::tweens().to(scope_, lit, seconds, {{rt::Property::Alpha, 1}},
                            {.delay = rt::Seconds(apart * distances[i])});
    }
}

RobPieceDots::RobPieceDots(Skin skin) : BaseView(std::move(skin)) {
    for (std::size_t i = 0; i < maxPieces; ++i) {
        const std::string name = fmt::format("pc{}", i);
        places_[i] = {std::make_unique<HButton>(clip(name + "/dot")),
                      std::make_unique<PictureSlot>(picture(name + "/dot/icon"))};
        places_[i].dot->clicked.connect(scope_, [this, i] { press(i); });
    }
}

void RobPieceDots::show(const AdCardVo& card) {
    // Only the address is kept, for press(), so the card must outlive its display here.
    card_ = &card;
    for (std::size_t i = 0; i < maxPieces; ++i) {
        part(fmt::format("pc{}", i)).setVisible(i < card.consumes.size());
        if (i >= card.consumes.size()) continue;
        places_[i].dot->clip("look").gotoAndStop(has(card, i) ? 1 : 2);
        places_[i].icon->show(iconOf(card.consumes[i].id));
        triggerGuide(has(card, i) ? GuideTrigger::Nothing : GuideTrigger::MissingPiece, places_[i].dot->content());
    }
}

void RobPieceDots::press(std::size_t index) {
    const std::int32_t piece = card_->consumes.at(index).id;
    // An owned piece is only reported through the signal; what follows is for missing ones.
    if (has(*card_, index)) return asked.emit(piece);
    // Positions are passed on counting from 1, so the dot pc0 sends 1.
    ModuleManager::instance().open(robTargetModule, {piece, int(index) + 1}, ModuleIds::PVPModule);
    ModuleManager::instance().close(ModuleIds::PVPModule);
}

PVPSignView::PVPSignView() : BaseView("com.app.pvp.signView") {
    for (std::size_t i = 0; i < maxPieces; ++i)
        pieces_[i] = std::make_unique<PictureSlot>(picture(fmt::format("piece{}", i)));
}

void PVPSignView::playCompose(const AdCardVo& card, std::function<void()> done) {
    // Piece 0 starts in the middle and the others alternate left and right, 196 apart. They end as
    // a slightly fanned pile, from 470 for piece 0 to 494 for piece 4.
    constexpr float seats[] = {470, 274, 666, 78, 862}, middle = 470;
    constexpr double slide = 0.5, fall = 0.2;
    // Cancels an earlier run with its timers, including the one that would call its done.
    playing_.end();
    text("txtName").setText(card.name);
    for (std::size_t i = 0; i < maxPieces; ++i) {
        rt::DisplayObject& piece = part(fmt::format("piece{}", i));
        piece.setVisible(i < card.consumes.size());
        if (i >= card.consumes.size()) continue;
        pieces_[i]->show(iconOf(card.consumes[i].id));
        piece.setPosition(seats[i], 512);
        rt::tweens().to(playing_, piece, slide, {{rt::Property::X, middle + 6 * float(i)}, {rt::Property::Y, 400}});
    }
    card_.show(card);
    card_.setVisible(false);
    part("txtName").setVisible(false);
    part("flash").setAlpha(0);
    // The slide takes 0.5 seconds, so the card appears 0.1 seconds after it. It shrinks from 1.8
    // to its normal size in 0.2 seconds, and the flash then fades until about 1 second after the
    // start.
    rt::frames().after(playing_, 600ms, [this] {
        card_.setVisible(true);
        part("txtName").setVisible(true);
        card_.content().setScale(1.8f);
        rt::tweens().to(playing_, card_.content(), fall, {{rt::Property::Scale, 1}},
                        {.ease = rt::Ease::QuadIn, .onEnd = [this] {
                             part("flash").setAlpha(0.8f);
                             rt::tweens().to(playing_, part("flash"), fall, {{rt::Property::Alpha, 0}});
                         }});
    });
    // Leaves the finished picture standing for about 3 seconds before the caller goes on.
    rt::frames().after(playing_, 4000ms, std::move(done));
}

void DaiyanInfoView::showCard(const AdCardVo& card) {
    show(card.id, card);
}

void DaiyanInfoView::showPiece(std::int32_t piece, const AdCardVo& card) {
    // A copy, so that the name and icon can be replaced without touching the caller's card. The
    // description and bonuses stay those of the whole card, and an unknown piece keeps the card's
    // name and icon, too.
    AdCardVo shown = card;  // its id determines the colours
    if (const AdChipVo* chip = AdCardConfig::instance().getAdChip(piece)) {
        shown.name = chip->name;
        shown.icon = chip->icon;
    }
    show(piece, shown);
}

void DaiyanInfoView::show(std::int32_t id, const AdCardVo& card) {
    constexpr std::size_t shown = 3;
    picture_.show(card);
    text("txtNum").setText(std::to_string(BagData::instance().getItemNum(id)));
    text("detail").setText(card.suitDes);
    for (std::size_t i = 0; i < shown; ++i) {
        // Unused lines are emptied, as the panel is reused and would otherwise still show the
        // previous card's bonuses. A value of 0.125 appears as +12.5%.
        const bool there = i < card.bonuses.size();
        text(fmt::format("k{}", i)).setText(there ? attributeName(card.bonuses[i].attribute) : "");
        text(fmt::format("v{}", i)).setText(there ? fmt::format("+{:.4g}%", card.bonuses[i].value * 100) : "");
    }
    open();
}

BuySafePanel::BuySafePanel() : PopUpPanel("com.app.pvp.buysafe") {
    btnBuy_.clicked.connect(scope_, [this] {
        EndorsementData::instance().buySafety(rt::bound(openScope_, [this](Outcome outcome) {
            // A refusal leaves the panel open. Any other outcome emits bought and closes it, but
            // the message appears only after a success.
            if (outcome.isRefusal()) return;
            if (outcome.succeeded()) SimpleTips::showTips("购买保护时间成功！");
            bought.emit();
            close();
        }));
    });
}

}  // namespace korvale
