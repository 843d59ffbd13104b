#include "server/features/Feature.h"

#include <algorithm>
#include <array>

// What comes back with time: energy, stamina and the free refreshes of the player market.
namespace korvale::server {
namespace {

constexpr std::array<std::int64_t, 3> intervals{360'000, 900'000, 7'200'000};

std::int32_t most(int i) {
    const AutoMaxCountConfig& limits = AutoMaxCountConfig::instance();
    return i == 0 ? limits.maxEnergy() : i == 1 ? limits.maxStamina() : limits.maxContract();
}

// How many have come back since the count began; the count goes on from there, or from now when all are back.
std::int32_t returned(wire::EnergyInrcTimeRspMsg& times, int i, std::int32_t held, std::int64_t now) {
    const std::int64_t due = (now - times.times(i)) / intervals[std::size_t(i)];
    const auto count = std::int32_t(std::clamp<std::int64_t>(due, 0, std::max(0, most(i) - held)));
    const bool full = held + count >= most(i);
    times.set_times(i, full ? now : times.times(i) + count * intervals[std::size_t(i)]);
    return count;
}

const Feature recovery([](Replies& on) {
    on.start([](Game& game, Account&, wire::EnergyInrcTimeRspMsg& state) {
        for (std::size_t i = 0; i < intervals.size(); ++i) state.add_times(game.now());
    });
    // Clients report every half minute, which is often enough.
    on.before([](Visit& visit, const google::protobuf::Message& request, const google::protobuf::Message*) {
        auto& times = visit.part<wire::EnergyInrcTimeRspMsg>();
        auto& state = visit.part<wire::EnterGameRspMsg>();
        Belongings own(visit);
        const std::int64_t now = visit.game.now();
        std::vector<ConfigPropVo> gains;
        if (const int n = returned(times, 0, own.count(goods::Energy), now)) gains.push_back({goods::Energy, n});
        if (const int n = returned(times, 1, own.count(goods::Stamina), now)) gains.push_back({goods::Stamina, n});
        state.set_limits(0, state.limits(0) + returned(times, 2, state.limits(0), now));  // clients count these too

        const auto* type = request.GetDescriptor();
        if (type != wire::LoginReqMsg::descriptor() && type != wire::EnterGameReqMsg::descriptor()) {
            if (!gains.empty()) own.gain(gains, ObtainSource::AUTO_ENERGY);
        } else {
            for (const ConfigPropVo& gain : gains) own.put(gain.id, gain.count);  // the snapshot tells
        }
    });
});

}  // namespace
}  // namespace korvale::server
