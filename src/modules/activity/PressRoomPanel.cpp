/*
 * Builds the panels that present a player in front of flashing cameras: first recharge, one yuan
 * and limited-time master. OfferPanel reads the offer and calls showScene(), where the subclasses
 * pick the player from the offer's goods and pass the id to present(). The flashes run on their
 * own from onEnter(), independent of refreshes. The factories at the end choose the subclass and,
 * for the two gift panels, the offer it reads.
 */
#include "data/Markup.h"
#include "data/activity/TimedActivities.h"
#include "data/squad/FormationData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/squad/PlayerConfig.h"
#include "modules/activity/OfferPanel.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/text/TextField.h"
#include "ui/cells/PlayerAvatarCard.h"
#include "ui/rewards/GoodsStrip.h"
#include "ui/util/DateUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {
namespace {

// A press conference with camera flashes, which presents a new player.
class PressRoomPanel : public OfferPanel {
protected:
    using OfferPanel::OfferPanel;

    // An override has to call this one, as PresentPanel does, or the flashes never start.
    void onEnter() override {
        showFlashes(false);
        flashLater();
    }

    // Shows the card of a new player, without stars. 0 hides it.
    void present(std::int32_t id) {
        part("card").setVisible(id != 0);
        // The card is built only when the id changes, as a refresh may present the same player
        // again. Hiding leaves presented_ untouched: after 7, 0, 7 the card just becomes visible
        // again.
        if (id == 0 || std::exchange(presented_, id) == id) return;
        PlayerInfo player(id);
        player.star = 0;
        card_.placeIn(clip("card"));
        card_.showLevel = false;
        card_.show(player, FormationData::instance().lineup());
    }

private:
    static constexpr int flashes = 3;  // at the same time

    // Schedules one round of flashes and then itself, so the rounds go on as long as the timers of
    // shown_ run. The shortest pause, 900 ms, exceeds the 120 ms of light, so a round is dark
    // again before the next one begins.
    void flashLater() {
        const rt::Millis pause{rt::randomBetween(900, 2000)};
        rt::frames().after(shown_, pause, [this] {
            showFlashes(true);
            rt::frames().after(shown_, rt::Millis(120), [this] { showFlashes(false); });
            flashLater();
        });
    }

    void showFlashes(bool isOn) {
        for (int i = 0; i < flashes; ++i) {
            rt::DisplayObject& flash = part(fmt::format("flashes/flash{}", i));
            flash.setVisible(isOn);
            if (isOn)
                flash.setPosition((float(i) + rt::randomBetween(0.f, 1)) * 960 / flashes,
                                  rt::randomBetween(405.f, 440));
        }
    }

    PlayerAvatarCard card_;
    std::int32_t presented_ = 0;
};

class PresentPanel final : public PressRoomPanel {
public:
    // Both gifts share skin and layout; `isFirst` selects the offer and the words. The words are
    // set here once, and showScene() relies on their width.
    explicit PresentPanel(bool isFirst)
        : PressRoomPanel("assets.activity.PresentSkin", isFirst ? firstRechargeOffer : oneYuanOffer),
          isFirst_(isFirst) {
        text("stand/headTxt").setText(isFirst ? "首次充值，他就加盟" : "一元一份，带走整桌");
        text("stand/wordsTxt").setText(isFirst ? "第一次充值，不论多少，都送这一份" : "每天只卖一次，明天再来又有");
    }

private:
    void onEnter() override {
        PressRoomPanel::onEnter();
        const OneYuanGiftInfo* gift = TimedActivities::instance().oneYuan();
        // Marks the one yuan gift as viewed when its panel is entered, and only if it isn't marked
        // yet.
        if (!isFirst_ && gift && !gift->viewed) TimedActivities::instance().markViewed(ActivityType::ONE_YUAN);
    }

    // Shows a player among the goods as a card beside the table. Without one, the table is centred.
    void showScene() override {
        // A copy, because the player is taken out of the list below while offer() stays unchanged.
        std::vector<GoodsInfo> goods = offer().goods;
        const auto isPlayer = [](const GoodsInfo& one) {
            return PlayerConfig::instance().getPlayerConfig(one.srcID) != nullptr;
        };
        const auto player = std::ranges::find_if(goods, isPlayer);
        const bool comes = player != goods.end();
        // Reads the player before erase() invalidates the iterator. The card replaces the entry in
        // the strip, so the player isn't shown twice.
        present(comes ? player->srcID : 0);
        if (comes) goods.erase(player);
        constexpr float tableMiddle = 648, panelMiddle = 480;
        // The table's middle is at 648 within the stand. Moving the stand by 480 - 648 = -168
        // brings it to the middle of the panel.
        part("stand").setX(comes ? 0 : panelMiddle - tableMiddle);
        for (const char* words : {"stand/headTxt", "stand/wordsTxt"})
            if (!comes) text(words).setX(tableMiddle - text(words).textWidth() / 2);
        goods_.show(goods);
    }

    const bool isFirst_;
    GoodsStrip goods_{clip("stand/rewardList"), 1.25f, GoodsStrip::Align::Centre};
};

// The offer of the limited-time master, with the rewards for the first ranks.
class MasterPanel final : public PressRoomPanel {
public:
    MasterPanel() : PressRoomPanel("assets.activity.MasterOfferSkin", masterOffer) {
        for (int i = 0; i < places; ++i) cells_[std::size_t(i)].placeIn(clip(fmt::format("award{}/cell", i)));
    }

private:
    static constexpr int places = 3;

    void showScene() override {
        // masterOffer() leaves the goods empty when there is no known player. The id 0 then hides
        // the card.
        const std::int32_t id = offer().goods.empty() ? 0 : offer().goods[0].srcID;
        present(id);
        const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(id);
        text("txtMaster")
            .setMarkup("本期宗师：" +
                       (player ? "\n" + highlight("<font size='52'>" + player->name + "</font>") : "无"));
        const LimitTimeMasterInfo* info = TimedActivities::instance().limitTimeMaster();
        for (int i = 0; i < places; ++i) {
            // The checks go from the outside in, since the event, its ranks, the award or its
            // items may be absent. A place without items is hidden as a whole; of several items
            // only the first is shown.
            const bool isThere = info && info->ranks && i < info->ranks->rank_awards_size() &&
                                 info->ranks->rank_awards(i).items_size() > 0;
            part(fmt::format("award{}", i)).setVisible(isThere);
            if (!isThere) continue;
            const auto& award = info->ranks->rank_awards(i);
            // A single rank reads "第1名", a range such as 2 to 5 reads "2-5名".
            const bool isOne = award.start_rank() == award.end_rank();
            text(fmt::format("award{}/placeTxt", i))
                .setText(isOne ? fmt::format("第{}名", award.start_rank())
                               : fmt::format("{}-{}名", award.start_rank(), award.end_rank()));
            cells_[std::size_t(i)].show(awardLook(GoodsInfo(award.items(0).id(), award.items(0).count())));
        }
    }

    // Hides the common clock by passing 0 and writes the time into txtTime instead. This works
    // because refresh() sets the note in that field first and calls showLeft() afterwards.
    void showLeft(int seconds) override {
        OfferPanel::showLeft(0);
        text("txtTime").setMarkup(seconds > 0 ? "剩余 " + highlight(DateUtil::formatSeconds(seconds)) : "");
    }

    std::array<ItemCell, places> cells_;
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeFirstRechargePanel() {
    return std::make_unique<PresentPanel>(true);
}
std::unique_ptr<ActivityPanelBase> makeOneYuanPanel() {
    return std::make_unique<PresentPanel>(false);
}
std::unique_ptr<ActivityPanelBase> makeMasterPanel() {
    return std::make_unique<MasterPanel>();
}

}  // namespace korvale
