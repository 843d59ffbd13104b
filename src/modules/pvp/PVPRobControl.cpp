/*
 * Lists the managers who may hold a piece and plays out a challenge or a sweep against one of
 * them. A challenge goes through the match animation, the result panel and the card panel, each
 * started by the signal of the one before; a sweep goes straight to its own result panel. Both end
 * in finish. The server's answer is kept in answer_ for all these steps, and a hold on the gains
 * accompanies a challenge until the card panel takes it over.
 */
#include "data/AnalyticsEventId.h"
#include "data/UsageNotifier.h"
#include "data/league/EndorsementData.h"
#include "data/tables/goods/AdCardConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserInfo.h"
#include "modules/pvp/FlipPanel.h"
#include "modules/pvp/RobAnimation.h"
#include "modules/pvp/RobChance.h"
#include "modules/pvp/RobResults.h"
#include "modules/pvp/RobTarget.h"
#include "runtime/display/Stage.h"
#include "ui/Screens.h"
#include "ui/control/RecommendedButton.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/module/ModuleManager.h"

namespace korvale {
namespace {

using LootMode = EndorsementData::LootMode;

bool canSweep() {
    const VipVo* vip = VipConfig::instance().getVip(UserData::instance().userInfo.vipLv());
    // A level without an entry in the table cannot sweep.
    return vip && vip->lootQuick;
}

// A manager who may have the piece.
class RobItem : public BaseView {
public:
    RobItem() : BaseView("com.app.pvp.robItem") {}

    RecommendedButton btnOk{clip("btnOk")};
    HButton btnSaoDan{clip("btnSaoDan")};

    void show(const wire::LootUserInfoMsg& target, bool best) {
        const int chance = chanceStep(target.probability());
        text("txtName").setText(target.name());
        text("txtLv").setText(fmt::format("等级 {}", target.level()));
        text("txtPower").setText(std::to_string(target.fight_capacity()));
        text("rate").setText(chanceText(target.probability()));
        // Steps above 3 use the turf colour, 3 the normal text colour and lower ones text3. The
        // same step is the frame of the lamps.
        text("rate").setTextColour(chance > 3    ? themeColour("turf")
                                   : chance == 3 ? themeColour("text")
                                                 : themeColour("text3"));
        clip("lamps").gotoAndStop(chance);
        btnOk.setRecommended(best);
        btnSaoDan.setUsable(canSweep());
        icon_.show(UserInfo::getPortraitUrl(target.icon()));
    }

private:
    PictureSlot icon_{picture("portrait/icon")};
};

// Extends the list to the right edge of screens that are wider than the design.
rt::Clip& upToTheEdge(rt::Clip& list) {
    // The width of the stage at a height of 720. A stage of 2400 x 1080 gives 1600, so the list
    // grows by (1600 - 1280) / 2 = 160; a narrower one such as 1024 x 768 gives 960 and leaves the
    // list as it is.
    const float wide = 720 * float(rt::stage().stageWidth()) / float(rt::stage().stageHeight());
    list.setWidth(list.width() + std::max(0.f, (wide - 1280) / 2));
    return list;
}

// The managers from whom a missing piece can be won.
class PVPRobControl final : public OpenedWith<RobTarget, FullScreenModuleControl> {
public:
    explicit PVPRobControl(ModuleSetup setup)
        : OpenedWith(std::move(setup)),
          targets_(
              upToTheEdge(clip("listHolder")),
              {.orientation = ListOptions::Orientation::Horizontal,
               .padding = 6,
               .selectable = false,
               .showScrollBar = false},
              [this] { return makeItem(); },
              [this](RobItem& row, const wire::LootUserInfoMsg& target, ListRowState place) {
                  row.show(target, place.index == best_);
              }) {
        targets_.layoutChanged.connect(scope_, [this] {
            // Takes the fourth row, or the last of a shorter list: 6 targets give index 3, 2 give
            // index 1.
            const RobItem* weakest = targets_.rowAt(std::min(targets_.count(), 4) - 1);
            if (weakest) triggerGuide(GuideTrigger::PieceOwner, weakest->content());
        });
        animation_.confirmed.connect(scope_, [this] { showResult(); });
        result_.closed.connect(scope_, [this] { showFlip(); });
        flip_.done.connect(scope_, [this] { finish(); });
        sweep_.closed.connect(scope_, [this] { finish(); });
    }

private:
    std::string_view background() const override { return "mainbgblur"; }

    void onOpen() override {
        // Copied, because later steps need the target; without data the previous one stays.
        if (data()) target_ = *data();
        // The sweep button depends on the VIP level, so the rows are drawn again after an upgrade.
        UserNotifier::e().onVIPUpgrade.connect(openScope_, [this](std::int32_t) { targets_.refresh(); });
        showMenu(true);
        him_.show(target_.person, Negotiator::Mood::Doubts);
        const AdChipVo* piece = AdCardConfig::instance().getAdChip(target_.daiyan);
        text("mc/txt").setText(piece ? piece->name : "");
        piece_.show(piece ? piece->iconUrl() : "");
        targets_.clean();
        requestTargets();
    }
    void onClose() override {
        showMenu(true);
        animation_.stop();
        animation_.removeFromParent();
        // Drops a hold that is still here if the screen closes before the card panel has taken it.
        gainsHold_.reset();
    }

    std::unique_ptr<RobItem> makeItem() {
        auto item = std::make_unique<RobItem>();
        // The row owns the buttons that capture this pointer. Its target is looked up at the
        // click, not stored here.
        const RobItem* row = item.get();
        item->btnOk.clicked.connect(scope_, [this, row] { loot(*row, LootMode::Challenge); });
        item->btnSaoDan.clicked.connect(scope_, [this, row] { sweep(*row); });
        return item;
    }

    void requestTargets() {
        wire::LootListReqMsg request;
        request.set_debris_id(target_.daiyan);
        const auto answered = [this](const wire::LootListRspMsg& answer) {
            const auto& targets = answer.loot_user_infos();
            // Must be set before setData, since the rows compare their index with it. Equal
            // chances favour the first: 20, 60, 60 gives 1. An empty answer gives 0.
            best_ = int(std::ranges::max_element(targets, {}, &wire::LootUserInfoMsg::probability) - targets.begin());
            targets_.setData({targets.begin(), targets.end()});
        };
        net().call(openScope_, request, answered, {.failed = [this](auto&) { targets_.endLoading(); }});
    }

    void sweep(const RobItem& row) {
        if (canSweep())
            loot(row, LootMode::Sweep);
        else
            SimpleTips::showTips("需要VIP3开启!");
    }

    // Holds the reward of a challenge back until its card is turned over.
    void loot(const RobItem& row, LootMode mode) {
        const int index = targets_.indexOf(row);
        // One request at a time; clicks made before the answer are ignored.
        if (index < 0 || asking_) return;
        asking_ = true;
        // A copy, so that the animation does not depend on the list after the answer.
        opponent_ = targets_[index];
        // Taken before the request, so that it is already in place when the reward arrives.
        if (mode == LootMode::Challenge) gainsHold_ = Gains::instance().hold();
        UsageNotifier::e().onEvent.emit(
            mode == LootMode::Challenge ? AnalyticsEventId::DB_CHALLENGE : AnalyticsEventId::DB_SWEEP, "");
        const auto looted = [this, mode](Outcome outcome, const wire::LootBattleRspMsg* answer) {
            asking_ = false;
            if (answer && isShown()) {
                answer_ = *answer;
                // Returns early to keep the hold, which the card panel needs later.
                return mode == LootMode::Challenge ? play() : sweep_.show(answer_, target_);
            }
            gainsHold_.reset();
            // The talks show whether the piece was won.
            if (outcome.hasNoAnswer() && isShown()) onCloseClick();
        };
        // Bound to scope_ and not to openScope_, so that an answer after closing still clears
        // asking_ and drops the hold. Otherwise later clicks would be ignored.
        EndorsementData::instance().loot(opponent_.user_id(), target_.daiyan, mode, rt::bound(scope_, looted));
    }

    void play() {
        showMenu(false);
        addChild(animation_);
        animation_.play(answer_, opponent_, target_.person);
    }

    // The match animation uses the whole screen.
    void showMenu(bool seen) {
        setHasBar(seen);
        for (const char* name : {"listHolder", "mc", "closeBtn"}) part(name).setVisible(seen);
    }

    void showResult() {
        // Undoes what play did before the result panel appears.
        showMenu(true);
        animation_.stop();
        animation_.removeFromParent();
        result_.show(answer_, target_);
    }
    void showFlip() {
        // Without a reward there is no card to turn, so the panel is skipped and finish drops the
        // hold.
        if (!answer_.has_obtain()) return finish();
        flip_.show(answer_.obtain(), std::move(gainsHold_));
    }
    // Closes the screen if the piece was won, which leads back to the talks.
    void finish() {
        // Comes before the bag check, so that this screen no longer holds back gains that the
        // check should count.
        gainsHold_.reset();
        const AdCardVo* card = AdCardConfig::instance().getAdCardByConsume(target_.daiyan);
        // The guide starts if the piece belongs to no card or the card still lacks pieces.
        if (!card || !BagData::instance().hasAllAdChips(card->id)) triggerGuide(GuideTrigger::TalksOver);
        if (isShown() && hasWonPiece(answer_)) onCloseClick();
    }

    ScrollList<RobItem, wire::LootUserInfoMsg, &wire::LootUserInfoMsg::user_id> targets_;
    int best_ = 0;  // index of the target with the best chance
    Negotiator him_{clip("mc/picMC")};
    PictureSlot piece_{picture("mc/piece")};
    RobAnimation animation_;
    PkResultPanel result_;
    PkSaoDanResultPanel sweep_;
    FlipPanel flip_;
    RobTarget target_;
    wire::LootUserInfoMsg opponent_;
    wire::LootBattleRspMsg answer_;
    Gains::Hold gainsHold_;
    // True from the request until its answer or failure.
    bool asking_ = false;
};

const ModuleClass<PVPRobControl> rob("PVPRobControl");

}  // namespace
}  // namespace korvale
