#include "data/bags/Gains.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"

#include <algorithm>

namespace korvale {
namespace {

// Goods with an id of their own: a player, equipment or an endorsement card.
GoodsInfo receive(const wire::UnIdGoodsMsg& piece) {
    const std::int32_t srcID = piece.src_id(), level = std::max(piece.level(), 1);
    if (piece.type() == static_cast<std::int32_t>(GoodsKind::Player)) {
        const auto player = std::make_shared<PlayerInfo>(srcID, piece.id());
        player->rawExp = PlayerConfig::instance().getExpAtLevel(level, player->config.quality);
        FormationData::instance().addPlayer(player);
        return *player;
    }
    BagData& bags = BagData::instance();
    if (EquipConfig::instance().getConfig(srcID))
        return bags.gain(std::make_shared<PlayerEquipInfo>(piece.id(), srcID, level));
    if (AdCardConfig::instance().getAdCard(srcID))
        return bags.gain(std::make_shared<AdCardItemInfo>(piece.id(), srcID, level));
    throw BadEntry(fmt::format("未知的球员或球员装备{} srcID={}", piece.id(), srcID));
}

Obtained::LevelUp levelUp(std::int32_t from, std::int32_t to, std::int32_t energy, std::int32_t stamina) {
    const LevelUpAwardVo* refill = UserExpConfig::instance().getLevelUpAward(from);
    return {from, to, energy - (refill ? refill->energyAward : 10), stamina - (refill ? refill->staminaAward : 0)};
}

}  // namespace

Gains::Gains() {
    net().on<wire::ObtainRspMsg>(scope_, [this](const wire::ObtainRspMsg& message) { queue_.add(message); });
}

void Gains::book(const wire::ObtainRspMsg& message) {
    const Booking whole;
    BagData& bags = BagData::instance();
    const SelfUserInfo& user = UserData::instance().userInfo;
    const std::int32_t lv = user.lv(), vipLv = user.vipLv();
    const std::int32_t energy = bags.propBag.energy(), stamina = bags.propBag.stamina();

    Obtained obtained;
    obtained.sourceId = message.source_id();
    obtained.isWin = message.is_win();
    readEntries(message.items(), [&](const wire::ItemMsg& item) {
        bags.gain(static_cast<GoodsKind>(item.type()), item.src_id(), item.count());
        obtained.goods.emplace_back(item.src_id(), static_cast<std::uint32_t>(item.count()));
    });
    readEntries(message.player_and_equips(),
                [&](const wire::UnIdGoodsMsg& piece) { obtained.goods.push_back(receive(piece)); });

    if (user.lv() > lv) {
        obtained.levelUp = levelUp(lv, user.lv(), energy, stamina);
        announce(UserNotifier::e().onUserLvUpgrade, user.lv());
    }
    if (user.vipLv() > vipLv) announce(UserNotifier::e().onVIPUpgrade, user.vipLv());
    if (obtained.sourceId == ObtainSource::CHARGE) announce(ObtainNotifier::e().onRechargeSuccess, obtained);
    announce(ObtainNotifier::e().onObtain, obtained);
}

}  // namespace korvale
