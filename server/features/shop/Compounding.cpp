/*
 * Exchanges pieces and other goods for one player or one card. Both handlers look up the recipe by
 * the requested id, refuse unknown ids, take the price through Inventory and then add the result.
 */
#include "server/features/Feature.h"

#include "team.pb.h"

// Combines pieces into a player or an endorsement card.
namespace korvale::server {
namespace {

// Universal pieces can replace some of the missing ones.
void compoundPlayer(RequestContext& context, const wire::UserCompoundPlayerReqMsg& request) {
    const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(request.chip_id());
    if (!chip) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    const std::int32_t pieces = own.count(chip->srcID), missing = chip->missing(pieces);
    if (!chip->isEnough(pieces, own.count(goods::UniversalChip))) throw Refusal{errors::TooFewPieces};
    // Checked before the first payment, so a refusal here costs nothing.
    own.requireRoom(GoodsKind::Player);
    own.pay(goods::Euro, chip->consumeEuro);
    // Own and universal pieces together make up compoundCount: with a count of 30 and 5 missing,
    // 25 own and 5 universal pieces go.
    own.pay(chip->srcID, chip->compoundCount - missing);
    own.pay(goods::UniversalChip, missing);
    own.gain(chip->playerID, 1, ObtainSource::CARD_CHIP_COMPOSE);
}

void compoundCard(RequestContext& context, const wire::AdCompoundReqMsg& request) {
    const AdCardVo* card = AdCardConfig::instance().getAdCard(request.ad_card_id());
    if (!card) throw Refusal{errors::NoSuchThing};
    Inventory own(context);
    own.pay(card->consumes);
    own.gain(card->id, 1, ObtainSource::AD_CARD);
}

const Feature compounding([](HandlerRegistry& on) {
    on.request(compoundPlayer);
    on.request(compoundCard);
});

}  // namespace
}  // namespace korvale::server
