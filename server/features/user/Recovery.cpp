#include "data/shop/ShopData.h"
#include "server/features/Feature.h"

#include <algorithm>
#include <array>

// What comes back with time: energy, stamina and the free refreshes of the player market.
namespace korvale::server {
namespace {

struct Reserve {
    std::int64_t time;  // ms for one
    std::int32_t (AutoMaxCountConfig::*most)() const;
};
enum { EnergyBack, StaminaBack, RefreshesBack };
constexpr std::array reserves{Reserve{AutoMaxCountConfig::energyTime, &AutoMaxCountConfig::maxEnergy},
                              Reserve{AutoMaxCountConfig::staminaTime, &AutoMaxCountConfig::maxStamina},
                              Reserve{AutoMaxCountConfig::contractTime, &AutoMaxCountConfig::maxContract}};

// How many have come back since the count began; the count goes on from there, or from now when all are back.
std::int32_t returned(RequestContext& visit, int i, std::int32_t held) {
    auto& times = visit.part<wire::EnergyInrcTimeRspMsg>();
    const auto& [time, maxOf] = reserves[std::size_t(i)];
    const std::int32_t most = (AutoMaxCountConfig::instance().*maxOf)();
    const std::int64_t now = visit.game.now(), due = (now - times.times(i)) / time;
    const auto count = std::int32_t(std::clamp<std::int64_t>(due, 0, std::max(0, most - held)));
    times.set_times(i, held + count >= most ? now : times.times(i) + count * time);
    return count;
}

void beginCounts(Game& game, Account&, wire::EnergyInrcTimeRspMsg& state) {
    for (std::size_t i = 0; i < reserves.size(); ++i) state.add_times(game.now());
}

bool entersGame(const google::protobuf::Message& request) {
    const auto* type = request.GetDescriptor();
    return type == wire::LoginReqMsg::descriptor() || type == wire::EnterGameReqMsg::descriptor();
}

// Clients report every half minute, which is often enough.
void recover(RequestContext& visit, const google::protobuf::Message& request, const google::protobuf::Message*) {
    Inventory own(visit);
    std::vector<ConfigPropVo> gains;
    if (const int n = returned(visit, EnergyBack, own.count(goods::Energy))) gains.push_back({goods::Energy, n});
    if (const int n = returned(visit, StaminaBack, own.count(goods::Stamina))) gains.push_back({goods::Stamina, n});
    auto& state = visit.part<wire::EnterGameRspMsg>();
    const std::int32_t refreshes = state.limits(ShopData::FreeRefreshes);
    state.set_limits(ShopData::FreeRefreshes, refreshes + returned(visit, RefreshesBack, refreshes));

    if (entersGame(request))  // what the client is told then has them already
        for (const ConfigPropVo& gain : gains) own.put(gain.id, gain.count);
    else if (!gains.empty())
        own.gain(gains, ObtainSource::AUTO_ENERGY);
}

const Feature recovery([](HandlerRegistry& on) {
    on.start(beginCounts);
    on.before(recover);
});

}  // namespace
}  // namespace korvale::server
