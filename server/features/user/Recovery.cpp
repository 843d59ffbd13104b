#include "data/shop/ShopData.h"
#include "server/features/Feature.h"

#include <algorithm>
#include <array>

// Regenerates energy, stamina and the free refreshes of the player market.
namespace korvale::server {
namespace {

struct Reserve {
    std::int64_t time;  // ms per unit
    std::int32_t (AutoMaxCountConfig::*max)() const;
};
enum { EnergyBack, StaminaBack, RefreshesBack };
constexpr std::array reserves{Reserve{AutoMaxCountConfig::energyTime, &AutoMaxCountConfig::maxEnergy},
                              Reserve{AutoMaxCountConfig::staminaTime, &AutoMaxCountConfig::maxStamina},
                              Reserve{AutoMaxCountConfig::contractTime, &AutoMaxCountConfig::maxContract}};

// Returns the units regenerated since the stored time, and advances that time. At the maximum it is set to now.
std::int32_t returned(RequestContext& context, int i, std::int32_t held) {
    auto& times = context.part<wire::EnergyInrcTimeRspMsg>();
    const auto& [time, maxOf] = reserves[std::size_t(i)];
    const std::int32_t max = (AutoMaxCountConfig::instance().*maxOf)();
    const std::int64_t now = context.game.now(), due = (now - times.times(i)) / time;
    const auto count = std::int32_t(std::clamp<std::int64_t>(due, 0, std::max(0, max - held)));
    times.set_times(i, held + count >= max ? now : times.times(i) + count * time);
    return count;
}

void beginCounts(Game& game, Account&, wire::EnergyInrcTimeRspMsg& state) {
    for (std::size_t i = 0; i < reserves.size(); ++i) state.add_times(game.now());
}

bool entersGame(const google::protobuf::Message& request) {
    const auto* type = request.GetDescriptor();
    return type == wire::LoginReqMsg::descriptor() || type == wire::EnterGameReqMsg::descriptor();
}

// Runs before every request. Clients send one at least every 30 s.
void recover(RequestContext& context, const google::protobuf::Message& request, const google::protobuf::Message*) {
    Inventory own(context);
    std::vector<ConfigPropVo> gains;
    if (const int n = returned(context, EnergyBack, own.count(goods::Energy))) gains.push_back({goods::Energy, n});
    if (const int n = returned(context, StaminaBack, own.count(goods::Stamina))) gains.push_back({goods::Stamina, n});
    auto& state = context.part<wire::EnterGameRspMsg>();
    const std::int32_t refreshes = state.limits(ShopData::FreeRefreshes);
    state.set_limits(ShopData::FreeRefreshes, refreshes + returned(context, RefreshesBack, refreshes));

    if (entersGame(request))  // the answer contains them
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
