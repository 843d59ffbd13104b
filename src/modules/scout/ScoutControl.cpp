/*
 * Runs the screen where scouts draw players and where the points from that are traded for chests.
 * A click on a scout passes through tryToDraw, which settles how the draw is paid, to draw, which
 * takes two holds and sends the request. The answer leads to reveal, or straight back to the idle
 * screen if it holds no readable player. Gains are released first and tasks after the animation;
 * showScore does nothing while the task hold lasts, so a draw must release that hold before it
 * updates the score.
 */
#include "data/AnalyticsEventId.h"
#include "data/Entries.h"
#include "data/Notifiers.h"
#include "data/UsageNotifier.h"
#include "data/bags/Gains.h"
#include "data/shop/ScoutData.h"
#include "data/squad/PlayerInfo.h"
#include "data/tables/goods/ChipConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/NewbieStep.h"
#include "modules/scout/ScoutAnimationPlayer.h"
#include "modules/scout/ScoutLookPlayersPanel.h"
#include "modules/scout/ScoutRules.h"
#include "modules/store/Purchase.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"
#include "ui/control/TextFieldTool.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/rewards/AwardBar.h"
#include "ui/util/Countdown.h"
#include "ui/util/SystemOpenUtil.h"

#include <cmath>

namespace korvale {
namespace {

using Scout = ScoutData::Scout;

// One of the three scouts. The whole panel is a button.
class ScoutDrawItem : public HButton {
public:
    ScoutDrawItem(Skin skin, Scout scout, ScoutLines (*lines)(const ScoutState&))
        : HButton(std::move(skin)), scout(scout), lines_(lines), price_(clip(fmt::format("costMark{}", int(scout)))) {
        setPressScale(1.02f);
        if (scout == ScoutData::SCOUT_TYPE_1) freeBtn_.emplace(clip("costMark0/freeBtn"));
    }

    const Scout scout;

    void refresh() override {
        const ScoutData& scouts = ScoutData::instance();
        // Rounding up keeps the last fraction of a second as waiting time: 0.2 s left counts as 1.
        // A negative cooldown becomes 0.
        const auto seconds = std::max(0., std::ceil(scouts.freeCooldown(scout)));
        const ScoutLines lines = lines_({scouts.freeTimesUsed(), int(seconds), scouts.ticketCount(scout)});
        text("cdTxt").setText(lines.countdown);
        text("statusTxt").setText(lines.status);
        price_.gotoAndStop(lines.forDiamonds ? 2 : 1);
        if (lines.forDiamonds)
            text(fmt::format("costMark{}/priceTxt", int(scout))).setText(std::to_string(ScoutData::goldPrice(scout)));
        if (freeBtn_) {
            const ScoutData::Payment payment = scouts.payment(scout);
            freeBtn_->setUsable(payment.isFree || payment.ticket != 0);
        }
        // The callback runs refresh again, which reads the cooldown anew and restarts the
        // countdown with it, so the texts follow ScoutData instead of a count of their own.
        countdown_.start(seconds, [this](int) { refresh(); });
    }
    // The countdown is a member and outlives an opening of the screen, so the control has to stop
    // it on closing.
    void rest() { countdown_.stop(); }

    // Turns on the light, which also makes the scout visible.
    void lightUp(rt::Seconds delay) {
        constexpr double dark = 0.5, seconds = 0.3;
        // Maps the light to the brightness of the figures: 0 gives 0.5, 0.5 gives 0.75 and 1 gives
        // full colour.
        const auto show = [this](double light) {
            light_.setAlpha(float(light));
            figures_.setColour(rt::ColourTransform::multiply(float(dark + light * (1 - dark))));
        };
        // Darkens the scout at once, so that he waits out the delay in the dark. The next line
        // resets lit_, which still holds 1 from an earlier opening.
        show(0);
        lit_ = 0;
        // The tween works on lit_ after this function has returned, so the value is a member and
        // show is captured by copy.
        rt::tweens().to(scope_, &lit_, seconds, {{lit_, 1}}, {.delay = delay, .onStep = [this, show] { show(lit_); }});
    }

private:
    ScoutLines (*lines_)(const ScoutState&);
    rt::Clip& price_;
    std::optional<HButton> freeBtn_;  // only of the first scout, whom diamonds don't pay
    rt::DisplayObject &light_ = part("light"), &figures_ = part("men");
    double lit_ = 0;
    Countdown countdown_;
};

// Turns the ids of an answer into players. An id in the chip table is replaced by that chip's
// player and marked true; another id is taken as the player's own. Entries that raise BadEntry are
// logged and skipped, so the result can be shorter than the input, or empty.
std::vector<ScoutFind> readFinds(const std::vector<std::int32_t>& ids) {
    std::vector<ScoutFind> finds;
    for (const std::int32_t id : ids) {
        const ChipConfigInfo* chip = ChipConfig::instance().getChipConfig(id);
        try {
            finds.push_back({std::make_shared<PlayerInfo>(chip ? chip->playerID : id), chip != nullptr});
        } catch (const BadEntry& e) {
            rt::logWarning("unknown player from a scout: {}", e.what());
        }
    }
    return finds;
}

// The scouts, who find one or ten players at a time, and chests for the points earned by that.
class ScoutControl final : public OpenedWith<SystemOpenData, FullScreenModuleControl> {
public:
    explicit ScoutControl(ModuleSetup setup) : OpenedWith(std::move(setup)) {
        for (ScoutDrawItem* item : items_) item->clicked.connect(scope_, [this, item] { tryToDraw(*item); });
        chests_.take.connect(scope_, [this](int chest) { buyChest(std::size_t(chest)); });
        storeBtn_.clicked.connect(scope_, [] { ModuleManager::instance().open(ModuleIds::ScoutStoreModule); });
        for (HButton* button : {&lookBtn0_, &lookBtn1_}) button->clicked.connect(scope_, [this] { lookPlayers(); });
        constexpr std::array badges{std::pair{"scout0Tag", Badge::SCOUT1}, std::pair{"scout2Tag", Badge::SCOUT3},
                                    std::pair{"scout3Tag", Badge::SCOUT4}};
        for (const auto& [tag, badge] : badges) CounterManager::instance().bindBadge(badge, part(tag));
    }

private:
    std::string_view background() const override { return "teamblur"; }

    void onOpen() override {
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t id) {
            if (id == goods::ScoutScore) showScore();
        });
        BagNotifier::e().onUpdateItemBg.connect(openScope_, [this](std::int32_t) { showScouts(); });
        ResyncNotifier::e().onResynced.connect(openScope_, [this] { showScouts(); });
        StoreNotifier::e().onStoreUpdate.connect(openScope_, [this](ShopType) { showScore(); });
        StoreNotifier::e().onGoodsUpdate.connect(openScope_, [this](ShopType, std::int32_t) { showScore(); });
        // The screen can close while an answer is pending or the reveal is playing. The state of a
        // draw is kept in members, so it must be reset here: a leftover isDrawing_ would block the
        // next draw, a leftover taskHold_ would freeze the score, and the content would stay
        // hidden.
        openScope_.atEnd([this] {
            for (ScoutDrawItem* item : items_) item->rest();
            if (reveal_) reveal_->stop();
            isDrawing_ = false;
            releaseHolds();
            content().setVisible(true);
        });
        rt::Seconds delay{0};
        // The scouts light up one after another, at 0, 0.15 and 0.3 s, in the order of items_.
        for (ScoutDrawItem* item : items_) {
            item->lightUp(delay);
            delay += rt::Seconds(0.15);
        }
        showScouts();
        showScore();
        loadChests();
        UsageNotifier::e().onEvent.emit(AnalyticsEventId::AFC, "");
        notifyGuide();
        // The child named in the open data is ignored on returning; otherwise coming back from the
        // child would open it again. The data may be null.
        const std::string_view child =
            SystemOpenUtil::childModuleId(data() && !returning() ? data()->child : std::string_view());
        if (!child.empty() && child != ModuleIds::ScoutModule) ModuleManager::instance().open(child);
    }

    void onClose() override { triggerGuide(GuideTrigger::ScoutsLeft); }

    // The guide only leads new players to this scout while his draw is free.
    void notifyGuide() {
        const bool isFree = ScoutData::instance().payment(ScoutData::SCOUT_TYPE_3).isFree;
        triggerGuide(isFree ? GuideTrigger::Scouts : GuideTrigger::ScoutsSeen, content());
    }

    void lookPlayers() {
        if (UserData::instance().userInfo.newbie == NewbieStepEnum::Scout) return;
        if (!players_) players_.emplace();
        players_->open();
    }

    void showScouts() {
        for (ScoutDrawItem* item : items_) item->refresh();
        const std::int32_t left = ScoutData::instance().highScoutCount();
        sure_.gotoAndStop(left == 0 ? 2 : 1);
        if (left != 0) text("panel2/mcADesc/txtCount").setText(std::to_string(left));
    }

    // The chests are loaded in the background.
    void loadChests() {
        // Works through its lifetime, so it has to be a named local that exists before loadShop
        // sends its request.
        const ProtocolManager::BackgroundRequests inBackground;
        ShopData::instance().loadShop(ShopType::SCOUT, rt::bound(openScope_, MsgBox::showRefusal));
    }

    // Updates the score only after the animation of a draw has ended. The shop's first offer has no chest.
    void showScore() {
        // Bag and shop events that arrive during a draw are dropped here, not queued. Code that
        // ends a draw must therefore call showScore itself after releasing the hold.
        if (taskHold_) return;
        const auto points = std::int32_t(BagData::instance().getItemNum(goods::ScoutScore));
        std::vector<AwardBox> boxes;
        if (const ShopInfo* shop = ShopData::instance().getShop(ShopType::SCOUT))
            for (std::size_t i = 1; i < shop->goods.size() && i <= chestCount; ++i) {
                // Offer i becomes box i - 1. A count below 1 is raised to 1, because a negative
                // one would turn into a huge number when made unsigned.
                const ShopGoodsInfo& offer = shop->goods[i];
                boxes.push_back({offer.payValue(),
                                 offer.isSoldOut(),
                                 {GoodsInfo(offer.propID, std::uint32_t(std::max(1, offer.propNum)))}});
            }
        chests_.show(points, std::move(boxes));
        rt::TextField& score = text("score/scoreTxt");
        // An empty field has no number to count from, so the first value is written directly;
        // later changes run from the number on show.
        if (score.text().empty()) score.setText(std::to_string(points));
        TextFieldTool::tweenNumber(openScope_, score, points);
    }

    void buyChest(std::size_t chest) {
        const ShopInfo* shop = ShopData::instance().getShop(ShopType::SCOUT);
        // Chests count from 0, but offer 0 has no chest, hence the shift by one: chest 2 is offer
        // 3 and needs a shop with at least four offers. A shop that isn't loaded has nothing to
        // buy.
        if (!shop || chest + 1 >= shop->goods.size()) return;
        askToBuy(openScope_, ShopType::SCOUT, shop->goods[chest + 1], [chest] {
            UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT_GET, AnalyticsEventId::SCOUT_GETS.at(chest));
        });
    }

    void tryToDraw(const ScoutDrawItem& item) {
        if (isDrawing_) return;
        const ScoutData& scouts = ScoutData::instance();
        const ScoutData::Payment payment = scouts.payment(item.scout);
        if (payment.isFree || payment.ticket != 0) return draw(item.scout);
        // The first scout can't be paid with diamonds, so the click ends with a tip. A running
        // cooldown means that just tickets are lacking; without one, the free draws of the day are
        // used up too.
        if (item.scout == ScoutData::SCOUT_TYPE_1)
            return SimpleTips::showTips(scouts.freeCooldown(item.scout) > 0 ? "初级球探不足"
                                                                            : "今天次数已用完，且初级球探不足");
        const char* name = item.scout == ScoutData::SCOUT_TYPE_4 ? "顶级" : "高级";
        // The answer comes later, so the callback checks again that no draw is pending and that
        // the diamonds suffice. It uses the price that was shown in the question.
        MsgBox::showMsgBox(openScope_,
                           {.message = fmt::format("{}球探不足,是否花费 {} 钻石抽取 1 次", name, payment.diamonds)},
                           [this, scout = item.scout, price = payment.diamonds](int button) {
                               if (button == 0 && !isDrawing_ && canPay(goods::Diamonds, price)) draw(scout);
                           });
    }

    // Holds the players back until the cards have shown them, and completed tasks until the animation is closed.
    void draw(Scout scout) {
        isDrawing_ = true;
        // Both holds must be taken before the request is sent, or gains and tasks that arrive with
        // the answer could show up ahead of the cards.
        gainsHold_ = Gains::instance().hold();
        taskHold_ = TaskData::hold();
        const auto drawn = [this, scout](Outcome outcome, const std::vector<std::int32_t>& ids) {
            isDrawing_ = false;
            if (outcome.succeeded())
                UsageNotifier::e().onEvent.emit(AnalyticsEventId::SCOUT, AnalyticsEventId::SCOUTS.at(scout));
            showScouts();
            const std::vector<ScoutFind> finds = readFinds(ids);
            if (!finds.empty()) return reveal(finds);
            // Without a reveal, its callbacks don't run, so their work is done here. The holds go
            // first, as showScore returns early while taskHold_ is set.
            releaseHolds();
            showScore();
            notifyGuide();
        };
        ScoutData::instance().scout(scout, rt::bound(openScope_, drawn));
    }

    void reveal(const std::vector<ScoutFind>& finds) {
        content().setVisible(false);
        if (!reveal_) reveal_.emplace();
        reveal_->play(
            finds,
            [this] {
                gainsHold_.reset();
                triggerGuide(GuideTrigger::ScoutsCame);
            },
            [this] {
                taskHold_.reset();
                content().setVisible(true);
                showScore();
                triggerGuide(GuideTrigger::ScoutsSeen, content());
            });
    }

    void releaseHolds() {
        gainsHold_.reset();
        taskHold_.reset();
    }

    static constexpr std::size_t chestCount = 3;
    ScoutDrawItem first_{clip("panel0"), ScoutData::SCOUT_TYPE_1, firstScoutLines},
        second_{clip("panel2"), ScoutData::SCOUT_TYPE_3, secondScoutLines},
        ten_{clip("panel3"), ScoutData::SCOUT_TYPE_4, tenScoutsLines};
    const std::array<ScoutDrawItem*, 3> items_{&first_, &second_, &ten_};
    rt::Clip& sure_ = clip("panel2/mcADesc");
    AwardBar chests_{clip("score"),
                     "球探积分可以兑换",
                     {.box = "mcBox", .bar = "mcPro", .first = 1, .share = [](std::int32_t points) {
                          // The bar takes a share of its length, not a width: 300 points give 110
                          // / 870, about 0.13.
                          return scoreBarWidth(points) / wholeScoreBar;
                      }}};
    HButton lookBtn0_{clip("mcLook0")}, lookBtn1_{clip("mcLook1")}, storeBtn_{clip("storeBtn")};  // hidden in the skin
    std::optional<ScoutLookPlayersPanel> players_;
    std::optional<ScoutAnimationPlayer> reveal_;
    Gains::Hold gainsHold_;
    TaskData::Hold taskHold_;
    bool isDrawing_ = false;  // the answer is pending
};

const ModuleClass<ScoutControl> scout("ScoutControl");

}  // namespace
}  // namespace korvale
