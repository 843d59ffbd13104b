/*
 * Runs the screen of the limited-time master, with its featured player, the ranking, the rewards
 * by rank and the button for draws. Opening it shows what TimedActivities already holds and then
 * asks for a refresh; each update signal redraws everything through showAll(). A timer calls
 * showTimes() every second for the texts that depend on the clock. Both methods fetch the info
 * again and do nothing without it, and the ranks inside it can be absent on their own.
 */
#include "data/activity/TimedActivities.h"
#include "data/shop/ScoutData.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "modules/activity/GiftList.h"
#include "runtime/Frames.h"
#include "ui/Screens.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/rewards/GoodsStrip.h"
#include "ui/util/DateUtil.h"
#include "ui/util/Medals.h"

#include <algorithm>
#include <chrono>

namespace korvale {
namespace {

using Ranks = wire::LimitTimeMasterCoreRankRspMsg;
using Rank = wire::LimitTimeMasterCoreRankItemRspMsg;
using Band = wire::LimitTimeMasterRankAwardItemRspMsg;

// The rewards for a range of ranks.
class BandRow : public BaseView {
public:
    BandRow() : BaseView("assets.activity.MasterAwardSkin") {}

    void show(const Band& band) {
        // A band from 1 to 1 is written as "1", one from 4 to 10 as "4-10". The medal follows the
        // better end of the band.
        const std::int32_t first = band.start_rank(), last = band.end_rank();
        const std::string places = first == last ? std::to_string(first) : fmt::format("{}-{}", first, last);
        showMedal(clip("medal"), first);
        text("placeTxt").setText(fmt::format("排名第{}", places));
        std::vector<GoodsInfo> goods;
        // A count below 1 is shown as 1, which also keeps a negative number out of the unsigned
        // conversion.
        for (const wire::ActivityItemInfo& item : band.items())
            goods.emplace_back(item.id(), std::uint32_t(std::max(1, item.count())));
        goods_.show(goods);
    }

private:
    GoodsStrip goods_{clip("goods"), 0.89f, GoodsStrip::Align::Right};
};

// The limited-time master: a featured star, and a ranking of the managers by the points that they earn with draws.
class LimitTimeMasterControl final : public FullScreenModuleControl {
public:
    explicit LimitTimeMasterControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        card_.showLights = true;
        card_.placeIn(clip("mcHead"));
        btnGet_.clicked.connect(scope_, [this] { leaveFor(ModuleIds::ScoutModule); });  // any draw earns points
        btnDetail_.clicked.connect(scope_, [] {
            MsgBox::showMsgBox({.title = "活动说明",
                                .message =
                                    "1：每次抽卡都将获得活动积分，积分相同时，获得积分越早排名越靠前，活动结束后会"
                                    "根据积分排名进行发奖。"});
        });
        btnPlayerDetail_.clicked.connect(scope_, [this] {
            // Opened while player_ is still null, that is, until showPlayer() has accepted an id.
            constexpr std::int32_t fallback = 4005;
            leaveFor(ModuleIds::PlayerDetailModule, player_ ? player_->srcID : fallback);
        });
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        // Connected before refresh() below, so that an update it causes finds the handler.
        ActivityNotifier::e().onUpdateLimitTimeMaster.connect(openScope_, [this] { showAll(); });
        rt::frames().repeat(openScope_, std::chrono::seconds(1), [this] { showTimes(); });
        showAll();
        TimedActivities::instance().refresh();
    }

    void showAll() {
        const LimitTimeMasterInfo* info = TimedActivities::instance().limitTimeMaster();
        if (!info) return;
        text("txtTime").setText(periodText(*info));
        showPlayer(info->playerId);
        // Without ranks, the period, the player and the remaining time are still shown.
        if (info->ranks) showRanks(*info->ranks);
        showTimes();
    }

    void showPlayer(std::int32_t id) {
        // Updates arrive repeatedly; the same player doesn't need a new card. An id without a
        // configuration leaves the previous player in place.
        if (player_ && player_->srcID == id) return;
        if (!PlayerConfig::instance().getPlayerConfig(id)) return;
        player_ = std::make_shared<PlayerInfo>(id);
        card_.show(*player_, FormationData::instance().lineup());
    }

    void showRanks(const Ranks& ranks) {
        ranks_.update({ranks.ranks().begin(), ranks.ranks().end()});
        awards_.update({ranks.rank_awards().begin(), ranks.rank_awards().end()});
        // A manager who isn't ranked yet gets a dash for both the rank and the points.
        text("txtMyRank").setText(ranks.has_self_rank() ? std::to_string(ranks.self_rank().rank()) : "-");
        text("txtMyCore").setText(ranks.has_self_rank() ? std::to_string(ranks.self_rank().core()) : "-");
        // With 3 left the text asks for 3 more draws; at 0 or below it promises the gold card for
        // this draw.
        const std::int32_t left = ranks.will_refed_count();
        text("txtGoldCard")
            .setMarkup(left < 1
                           ? "本次必得金卡！"
                           : "再抽" + highlight(fmt::format("<font size='38'>{}</font>", left)) + "次，必出金卡！");
    }

    // A timer updates this, because the server sends nothing when a free draw becomes due.
    void showTimes() {
        const LimitTimeMasterInfo* info = TimedActivities::instance().limitTimeMaster();
        if (!info) return;
        text("txtTimeout").setText(DateUtil::formatRemaining(info->endTime));
        if (!info->ranks) return;
        // A free draw has no price, so the diamond disappears and the label moves from 20 back to
        // 0. The time of the next free draw is hidden too.
        const bool isFree = info->isDrawFree();
        text("txtRefTime").setVisible(!isFree);
        text("txtRefTime").setText("下次免费：\n" + DateUtil::formatRemaining(info->ranks->ref_next_time()));
        btnGet_.setLabel(isFree ? "免费" : fmt::format("{} 抽卡", ScoutData::goldPrice(ScoutData::SCOUT_TYPE_3)));
        part("mcGet/gem").setVisible(!isFree);
        part("mcGet/labelTxt").setX(isFree ? 0 : 20);
    }

    PlayerPtr player_;
    PlayerAvatarCard card_;
    HButton btnGet_{clip("mcGet")}, btnDetail_{clip("mcDetail")}, btnPlayerDetail_{clip("mcPlayerDetail")};
    ScrollList<BaseView, Rank, &Rank::rank> ranks_{
        clip("mcRanContent"),
        {.padding = 4.2f, .selectable = false},
        "assest.LimitTimeMasterViewItemSkin",
        [](BaseView& row, const Rank& rank) {
            // Shades every second row: ranks 2, 4, 6 and so on.
            row.part("mcBg").setVisible(rank.rank() % 2 == 0);
            // The number is left out where showMedal() reports that the rank has a medal.
            row.text("txtRank").setText(showMedal(row.clip("mcRank"), rank.rank()) ? "" : std::to_string(rank.rank()));
            row.text("txtName").setText(rank.nick_name());
            row.text("txtCore").setText(std::to_string(rank.core()));
        }};
    // Rows are identified by their first rank, so two bands must not start at the same one.
    ScrollList<BandRow, Band, &Band::start_rank> awards_{
        clip("awards"), {.padding = 4, .selectable = false}, [](BandRow& row, const Band& band) { row.show(band); }};
};

const ModuleClass<LimitTimeMasterControl> master("LimitTimeMasterControl");

}  // namespace
}  // namespace korvale
