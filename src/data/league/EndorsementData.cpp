/*
 * Tracks the protection against talks, the daily contracts and the state of each sponsor, and
 * books costs in the bag once the server has confirmed an action. The sponsor list is built once
 * from the game table and sorted by id; afterwards only its entries change. requestSponsors()
 * loads the states, then fight(), represent() and takeReward() move a sponsor between free and
 * under contract. Whenever a sponsor may have been beaten, openNextSponsor() checks whether the
 * one behind it opens.
 */
#include "data/league/EndorsementData.h"

#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/league/OpponentConfig.h"
#include "data/user/ServerClock.h"
#include "runtime/base/Contains.h"

#include "team.pb.h"

#include <algorithm>

namespace korvale {
namespace {

// Charged once per message, however many talks it reports.
constexpr std::int32_t manyTalksStamina = 10;

// Everything but the table row returns to its default. The player id becomes -1 again, which is
// how isBusy() learns that the star is available.
void free(Sponsor& sponsor) {
    sponsor = {.match = sponsor.match, .serverState = SponsorFree};
}

}  // namespace

// The end is worked out from the clock at each call, and a contract whose end equals the current
// time is already over. The stored state stays SponsorRunning, so code that means either case
// should ask hasContract().
std::int32_t Sponsor::state() const {
    return serverState == SponsorRunning && leftTime <= ServerClock::time() ? SponsorOver : serverState;
}

EndorsementData::EndorsementData() {
    for (const AdCardMatchVo& match : AdCardMatchConfig::instance().getAdCardMatches()) sponsors_.push_back({&match});
    // `frontier_` is an index into this list and the next sponsor is the one at index + 1, so the
    // order has to be settled before any answer is applied.
    std::ranges::sort(sponsors_, {}, [](const Sponsor& sponsor) { return sponsor.match->adCardId; });
    // Another manager has won a contract piece from the player.
    net().on<wire::LootRecordPushRspMsg>(scope_, [](const wire::LootRecordPushRspMsg& push) {
        // An id of 0 means that no piece was lost.
        if (const std::int32_t lost = push.loot_record().lost_debris(); lost != 0) BagData::instance().spend(lost);
    });
    // The result of several talks at once, which the server sends without a request. They end the protection, too.
    net().on<wire::LootVIPBattleRspMsg>(scope_, [this](const wire::LootVIPBattleRspMsg& answer) {
        if (answer.err_code() != 0) return;
        safeTime_ = 0;
        BagData::instance().spend(goods::Stamina, manyTalksStamina);
    });
}

void EndorsementData::requestSafety(Done done) {
    ask(
        wire::LootSafeReqMsg(), [this](const wire::LootSafeRspMsg& answer) { safeTime_ = answer.safe_time(); },
        std::move(done));
}

void EndorsementData::buySafety(Done done) {
    wire::LootBuySafeReqMsg request;
    request.set_id(1);
    ask(
        request,
        [this](const wire::LootBuySafeRspMsg& answer) {
            safeTime_ = answer.safe_time();
            BagData::instance().spend(goods::Diamonds, safetyPrice);
        },
        std::move(done));
}

// The pieces are copied because the answer arrives after the caller's card may be gone. `done` is
// called without a check, so it must not be empty.
void EndorsementData::sign(const AdCardVo& card, Done done) {
    wire::AdCompoundReqMsg request;
    request.set_ad_card_id(card.id);
    askForResult<wire::AdCompoundRspMsg>(
        request, [pieces = card.consumes](const wire::AdCompoundRspMsg&) { BagData::instance().spend(pieces); },
        [done = std::move(done)](Outcome outcome, const wire::AdCompoundRspMsg*) { done(outcome); });
}

// The stamina is spent for either mode and whether or not the talk was won; `done` gets the answer
// and can read the result from it.
void EndorsementData::loot(std::int32_t userId, std::int32_t pieceId, LootMode way, Looted done) {
    wire::LootBattleReqMsg request;
    request.set_user_id(userId);
    request.set_debris_id(pieceId);
    request.set_rob_type(std::int32_t(way));
    askForResult<wire::LootBattleRspMsg>(
        request, [](const wire::LootBattleRspMsg&) { BagData::instance().spend(goods::Stamina, talkStamina); },
        std::move(done));
}

// Null for an unknown id. The pointer stays valid because the list doesn't grow after the
// constructor.
Sponsor* EndorsementData::find(std::int32_t sponsorId) {
    const auto at = std::ranges::find(sponsors_, sponsorId, [](auto& sponsor) { return sponsor.match->adCardId; });
    return at == sponsors_.end() ? nullptr : &*at;
}

void EndorsementData::requestSponsors(Done done) {
    ask(
        wire::AdCardProcessReqMsg(),
        [this](const wire::AdCardProcessRspMsg& answer) {
            frontier_ = answer.index();
            contractsLeft_ = answer.count();
            for (const wire::AdCardInfo& info : answer.infos()) {
                Sponsor* sponsor = find(info.club_id());
                // Sponsors without a table row are skipped, and those that the answer leaves out
                // keep their previous state.
                if (!sponsor) continue;
                *sponsor = {.match = sponsor->match, .serverState = info.state()};
                // Without a contract the fields below keep their defaults. Copying a player id
                // here would make isBusy() report a star who isn't working.
                if (!sponsor->hasContract()) continue;
                sponsor->playerId = info.player_id();
                sponsor->playerStrId = info.player_str_id();
                sponsor->timeType = info.time_type();
                sponsor->leftTime = info.left_time();
            }
            // Compares the states of two neighbours, so it has to wait until the loop has applied
            // all of them.
            openNextSponsor();
        },
        std::move(done));
}

void EndorsementData::openNextSponsor() {
    // Covers the time before the first answer, when the index is -1, and the last sponsor, which
    // has none behind it. The sign is tested first, as a negative index would turn into a huge
    // unsigned one.
    if (frontier_ < 0 || std::size_t(frontier_) + 1 >= sponsors_.size()) return;
    const std::int32_t reached = sponsors_[std::size_t(frontier_)].serverState;
    Sponsor& next = sponsors_[std::size_t(frontier_) + 1];
    // A sponsor that is neither locked nor open has been beaten. With `frontier_` at 2, sponsor 2
    // free and sponsor 3 locked, sponsor 3 opens and `frontier_` becomes 3. Another call then
    // finds sponsor 3 merely open and stops, so repeated calls do no harm.
    if (reached == SponsorLocked || reached == SponsorOpen || next.serverState != SponsorLocked) return;
    next.serverState = SponsorOpen;
    ++frontier_;
}

void EndorsementData::fight(std::int32_t sponsorId, std::function<void(const wire::AdCardFightRspMsg&)> fought) {
    wire::AdCardFightReqMsg request;
    request.set_club_id(sponsorId);
    askForResult<wire::AdCardFightRspMsg>(
        request,
        [this, sponsorId](const wire::AdCardFightRspMsg& answer) {
            Sponsor* sponsor = find(sponsorId);
            // Only a higher score wins; after a draw the sponsor stays as it was and nothing opens
            // behind it.
            if (sponsor && answer.self_socre() > answer.tagter_socre()) free(*sponsor);
            openNextSponsor();
        },
        [fought = std::move(fought)](Outcome, const wire::AdCardFightRspMsg* match) {
            // `fought` isn't called if the request fails.
            if (match) fought(*match);
        });
}

void EndorsementData::represent(std::int32_t sponsorId, const PlayerInfo& player, std::int32_t option, Done done) {
    wire::AdCardRepresentReqMsg request;
    request.set_club_id(sponsorId);
    request.set_player_id(player.srcID);
    request.set_time_type(option);
    request.set_player_str_id(player.id);
    ask(
        request,
        [this, request, option](const wire::AdCardRepresentRspMsg& answer) {
            Sponsor* sponsor = find(request.club_id());
            if (!sponsor) return;
            // Has to be tested before the assignment below, which gives the sponsor a contract in
            // any case.
            if (!sponsor->hasContract()) --contractsLeft_;  // else the list already shows the new contract
            *sponsor = {.match = sponsor->match,
                        .serverState = SponsorRunning,
                        .playerId = request.player_id(),
                        .playerStrId = request.player_str_id(),
                        .timeType = answer.time_type(),
                        .leftTime = answer.left_time()};
            // The price depends on the chosen option, while the length and end of the contract
            // come from the answer.
            const GoodsInfo& price = sponsor->match->priceOf(option);
            BagData::instance().spend(price.srcID, std::int32_t(price.num));
        },
        std::move(done));
}

void EndorsementData::takeReward(std::int32_t sponsorId, bool early, Done done) {
    wire::AdCardTakeRewardReqMsg request;
    request.set_club_id(sponsorId);
    request.set_take_type(std::int32_t(early ? RewardTime::Early : RewardTime::AtTheEnd));
    ask(
        request,
        [this, sponsorId](const wire::AdCardTakeRewardRspMsg& answer) {
            // The server names the cost of ending early, so it isn't calculated here; 0 means that
            // there is nothing to pay.
            if (answer.take_gold() > 0) BagData::instance().spend(goods::Diamonds, answer.take_gold());
            if (Sponsor* sponsor = find(sponsorId)) free(*sponsor);
        },
        std::move(done));
}

// A star stays busy after the contract has run out, until takeReward() frees the sponsor. Sponsors
// without a contract hold -1, so that value must not be passed as an id.
bool EndorsementData::isBusy(std::int32_t playerId) const {
    return rt::contains(sponsors_, playerId, &Sponsor::playerId);
}

}  // namespace korvale
