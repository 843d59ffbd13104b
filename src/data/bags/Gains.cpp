/*
 * Takes the goods that the server grants from the message to the bags and on to the screens. A
 * message waits in the queue as a `Grant`, `handle` books it and then announces it; a grant booked
 * earlier is only announced. Account snapshots replace the data as a whole, so their gains are
 * found by comparing the counts before and after. Level-ups are detected in both cases by a
 * `Levels` object created before the change.
 */
#include "data/bags/Gains.h"

#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/squad/FormationData.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/user/UserData.h"
#include "protocol/ObtainSource.h"
#include "runtime/Frames.h"
#include "runtime/base/Contains.h"

#include <algorithm>
#include <array>
#include <map>

namespace korvale {
namespace {

// Adds goods with a unique id: a player, equipment or an endorsement card.
GoodsInfo receive(const wire::UnIdGoodsMsg& piece) {
    // A protobuf number that wasn't sent reads as 0, so a piece without a level starts at 1.
    const std::int32_t srcID = piece.src_id(), level = std::max(piece.level(), 1);
    if (piece.type() == std::int32_t(GoodsKind::Player)) {
        const auto player = std::make_shared<PlayerInfo>(srcID, piece.id());
        player->rawExp = PlayerConfig::instance().getExpAtLevel(level, player->config.quality);
        FormationData::instance().addPlayer(player);
        return *player;
    }
    BagData& bags = BagData::instance();
    // For gear, the tables decide between equipment and a card, not the type in the message.
    if (EquipConfig::instance().getConfig(srcID))
        return bags.gain(std::make_shared<PlayerEquipInfo>(piece.id(), srcID, level));
    if (AdCardConfig::instance().getAdCard(srcID))
        return bags.gain(std::make_shared<AdCardItemInfo>(piece.id(), srcID, level));
    throw BadEntry(fmt::format("未知的球员或球员装备{} srcID={}", piece.id(), srcID));
}

// Keeps the levels from before a gain, and reports level-ups after it.
class Levels {
public:
    // `energy` and `stamina` include the refill that comes with the new level.
    void report(Obtained& obtained, std::int32_t energy, std::int32_t stamina) const {
        if (user_.lv() > lv_) {
            // The refill is the row of the old level, or 10 energy and no stamina without a row.
            // With 60 energy and an award of 10, the level-up reports 50.
            const LevelUpAwardVo* refill = UserExpConfig::instance().getLevelUpAward(lv_);
            obtained.levelUp = {lv_, user_.lv(), energy - (refill ? refill->energyAward : 10),
                                stamina - (refill ? refill->staminaAward : 0)};
            announce(UserNotifier::e().onUserLvUpgrade, user_.lv());
        }
        if (user_.vipLv() > vipLv_) announce(UserNotifier::e().onVIPUpgrade, user_.vipLv());
    }

private:
    // A reference to the live user next to copies of the old levels, so the object must be created
    // before the gain. `user_` has to stay declared first, because the copies are initialized from
    // it.
    const SelfUserInfo& user_ = UserData::instance().userInfo;
    const std::int32_t lv_ = user_.lv(), vipLv_ = user_.vipLv();
};

constexpr rt::Millis maxGoodsDelay{500};

// Values that are never reported as a gain, because they change on their own or with every task step.
constexpr std::array unreported{goods::Energy, goods::Stamina, goods::TaskScore, goods::MonthCard};

// Counts all goods of the account by their id.
std::map<std::int32_t, std::int64_t> countGoods() {
    // Pieces with a unique id count as one each, so goods of both sorts can be compared by
    // `srcID`.
    std::map<std::int32_t, std::int64_t> counts;
    const BagData& bags = BagData::instance();
    for (const GoodsBag* bag : std::initializer_list<const GoodsBag*>{
             &bags.propBag, &bags.itemBag, &bags.playerChipBag, &bags.adChipBag, &bags.medalBag, &bags.awardCupBag})
        for (const GoodsInfo& goods : bag->items()) counts[goods.srcID] += goods.num;
    for (const auto& piece : bags.playerEquipBag.items()) ++counts[piece->srcID];
    for (const auto& card : bags.adCardBag.items()) ++counts[card->srcID];
    const FormationData& squad = FormationData::instance();
    for (const auto* players : {&squad.players(), &squad.expCards()})
        for (const PlayerPtr& player : *players) ++counts[player->srcID];
    return counts;
}

// Puts the granted goods into the bags.
Obtained book(const wire::ObtainRspMsg& message) {
    BagData& bags = BagData::instance();
    const Levels levels;
    const std::int32_t energy = bags.propBag.energy(), stamina = bags.propBag.stamina();

    Obtained obtained;
    obtained.sourceId = message.source_id();
    obtained.isWin = message.is_win();
    readEntries(message.items(), [&](const wire::ItemMsg& item) {
        bags.gain(GoodsKind(item.type()), item.src_id(), item.count());
        obtained.goods.emplace_back(item.src_id(), std::uint32_t(item.count()));
    });
    readEntries(message.player_and_equips(),
                [&](const wire::UnIdGoodsMsg& piece) { obtained.goods.push_back(receive(piece)); });
    levels.report(obtained, energy, stamina);
    return obtained;
}

}  // namespace

std::shared_ptr<void> holdGoods() {
    // Returns an empty hold if there is no `Gains`, instead of creating one.
    return Gains::exists() ? Gains::instance().hold() : nullptr;
}

void showHeldGoodsInPanel() {
    if (!Gains::exists()) return;
    Gains::instance().queue_.forEachWaiting([](Gains::Grant& grant) {
        // The source is stored with the booked goods, so a waiting grant is booked first. Sources
        // that a screen would show itself are changed to `OTHER`.
        if (!grant.booked) grant.booked = book(grant.message);
        if (ObtainSource::isShownByScreen(grant.booked->sourceId)) grant.booked->sourceId = ObtainSource::OTHER;
    });
}

Gains::Gains() {
    net().on<wire::ObtainRspMsg>(scope_, [this](const wire::ObtainRspMsg& message) {
        if (!isInSnapshot_) queue_.add({message});
    });
    // The goods of an answer follow it.
    net().answeredTooLate.connect(scope_, [this] {
        // Goods that arrive during the next 500 ms are dropped, because the snapshot already has
        // them; booking them would add them twice.
        isInSnapshot_ = true;
        rt::frames().after(lateAnswerScope_, maxGoodsDelay, [this] { isInSnapshot_ = false; });
    });
}

void Gains::handle(const Grant& grant) {
    const NotificationBatch batch;
    const Obtained obtained = grant.booked ? *grant.booked : book(grant.message);
    if (obtained.sourceId == ObtainSource::CHARGE) announce(ObtainNotifier::e().onRechargeSuccess, obtained);
    announce(ObtainNotifier::e().onObtain, obtained);
}

void Gains::applySnapshot(const std::function<void()>& apply) {
    const NotificationBatch batch;
    // Must happen before the counting. Otherwise goods that the snapshot contains would look like
    // an unknown gain, and would be booked once more when their turn comes.
    queue_.forEachWaiting([](Grant& grant) {
        if (!grant.booked) grant.booked = book(grant.message);
    });
    const Levels levels;
    const auto before = countGoods();
    apply();

    Obtained obtained;
    for (const auto& [id, count] : countGoods()) {
        const auto known = before.find(id);
        // An id that was at 3 and is now at 5 reports 2, and a new id its whole count. Losses are
        // ignored.
        const std::int64_t more = count - (known == before.end() ? 0 : known->second);
        if (more > 0 && !rt::contains(unreported, id)) obtained.goods.emplace_back(id, std::uint32_t(more));
    }
    const PropBag& now = BagData::instance().propBag;
    levels.report(obtained, now.energy(), now.stamina());
    // The message is empty and the goods count as booked, so `handle` only announces them. Through
    // the queue, the announcement also waits for a hold.
    if (!obtained.goods.empty() || obtained.levelUp) queue_.add({{}, obtained});
}

}  // namespace korvale
