#include "data/tables/goods/PropConfigUtil.h"
#include "server/features/Feature.h"
#include "server/rules/Tell.h"

#include <algorithm>
#include <array>

// Scouts find players, or pieces of them.
namespace korvale::server {
namespace {

constexpr std::int64_t minute = 60'000, hour = 60 * minute;
constexpr int freeADay = 10;             // of the first kind
constexpr int sureAfter = 10;            // draws of the third kind
constexpr int piecesFound = 5;           // found in place of a player
constexpr std::int32_t starFound = 101;  // notice
constexpr std::int32_t bestQuality = 5;

struct Kind {
    std::int32_t ticket, diamonds, score;
    int players, piecesPercent;
    std::int64_t freeAfter;           // 0: never free
    std::array<double, 6> qualities;  // weights
};
constexpr std::array kinds{Kind{goods::NormalScoutCard, 0, 10, 1, 40, 10 * minute, {0, 10, 25, 55, 10, 0}},
                           Kind{goods::SeniorScoutCard, 80, 80, 1, 20, 24 * hour, {0, 0, 10, 55, 32, 3}},
                           Kind{goods::SuperScoutCard, 280, 280, 1, 0, 48 * hour, {0, 0, 0, 55, 37, 8}},
                           Kind{goods::RichScoutCard, 2520, 2800, 10, 0, 0, {0, 0, 0, 0, 85, 15}}};

std::int32_t drawn(Game& game, const Kind& kind, bool best) {
    std::discrete_distribution<std::int32_t> qualities(kind.qualities.begin(), kind.qualities.end());
    const std::int32_t quality = best ? bestQuality : qualities(game.random);
    std::vector<const PlayerConfigInfo*> found;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        if (player.open && player.quality == quality) found.push_back(&player);
    if (found.empty()) throw Refusal{errors::NoSuchPlayer};
    const PlayerConfigInfo& player = *found[game.random() % found.size()];
    const ChipConfigInfo* pieces = ChipConfig::instance().getChipByPlayer(player.configId);
    return !best && pieces && int(game.random() % 100) < kind.piecesPercent ? pieces->srcID : player.configId;
}

wire::ScoutTime& timeOf(wire::EnterGameRspMsg& state, std::int32_t kind) {
    return *std::ranges::find(*state.mutable_scout_times(), kind, &wire::ScoutTime::type_id);
}

// A free draw where one is due, else a ticket, else diamonds; tells whether it was free.
bool pay(Visit& visit, std::int32_t id, const Kind& kind, bool withDiamonds) {
    auto& state = visit.part<wire::EnterGameRspMsg>();
    Belongings own(visit);
    if (withDiamonds) {
        if (kind.diamonds == 0) throw Refusal{errors::TooFew};  // a scout who works for tickets alone
        return own.pay(goods::Diamonds, kind.diamonds), false;
    }
    if (kind.freeAfter != 0) {
        wire::ScoutTime& time = timeOf(state, id);
        if (time.next_time() < visit.game.now() && (id != 0 || time.count() < freeADay)) {
            time.set_next_time(visit.game.now() + kind.freeAfter);
            if (id == 0) time.set_count(time.count() + 1);
            return true;
        }
    }
    return own.pay(kind.ticket, 1), false;
}

const Feature scouting([](Replies& on) {
    on.newDay([](Game& game, Account& account) {
        auto& state = game.part<wire::EnterGameRspMsg>(account);
        if (!state.scout_times().empty()) timeOf(state, 0).set_count(0);
    });
    on.request([](Visit& visit, const wire::ScoutReqMsg& request, wire::ScoutRspMsg& answer) {
        const std::int32_t id = request.type_id();
        if (id < 0 || id >= int(kinds.size())) throw Refusal{errors::NoSuchThing};
        const Kind& kind = kinds[std::size_t(id)];
        Belongings own(visit);
        own.requireRoom(GoodsKind::Player);
        auto& state = visit.part<wire::EnterGameRspMsg>();
        if (pay(visit, id, kind, request.is_gold())) answer.set_next_time(timeOf(state, id).next_time());

        bool best = false;
        if (id == 2) {
            wire::ScoutTime& time = timeOf(state, id);
            best = time.count() == 1;
            time.set_count(time.count() == 0 ? sureAfter : time.count() - 1);
        }
        std::vector<ConfigPropVo> goods{{goods::ScoutScore, kind.score}};
        for (int i = 0; i < kind.players; ++i) {
            const std::int32_t found = drawn(visit.game, kind, best);
            answer.add_player_ids(found);
            goods.push_back({found, kindOf(found) == GoodsKind::Player ? 1 : piecesFound});
            if (kindOf(found) == GoodsKind::Player && PropConfigUtil::getQuality(found) == bestQuality)
                announce(visit.game, starFound, {state.user().nickname(), PropConfigUtil::getName(found)});
        }
        own.gain(goods, ObtainSource::SCOUT_FREE_CA);  // the only source that leaves the showing to the scouts
    });
});

}  // namespace
}  // namespace korvale::server
