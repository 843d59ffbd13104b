/*
 * Lists the offers for real money and drops the bonus tag from an offer once its purchase is
 * credited. On opening the tags are hidden, then set by the server's list of past purchases.
 * Credited ids are collected in credited_ while a timer in waiting_ checks whether this panel is
 * on top again; then the tags fall, and both the ids and the timer are cleared. Payment itself is
 * left to RechargeManager, and its result appears in a message box.
 */
#include "modules/money/Payment.h"
#include "modules/money/VipProgress.h"
#include "protocol/Net.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/Screens.h"

#include "shop.pb.h"

#include <algorithm>

namespace korvale {
namespace {

// An offer of the recharge list. Its tag promises a bonus for the first purchase.
class GoodsItem : public HButton {
public:
    GoodsItem(Skin skin, const ShopRmbVo& goods) : HButton(std::move(skin)), goods(goods) {
        text("nameTxt").setText(goods.name);
        text("priceTxt").setText(fmt::format("¥ {}", goods.price));
        setPressScale(1.03f);
    }

    const ShopRmbVo& goods;

    // Also puts the tag back into its original pose, since dropTag leaves it turned, lowered and
    // transparent. Running tweens are stopped first, or they would go on changing these values.
    void setBought(bool bought) {
        if (!tag_) return;
        rt::tweens().stop(*tag_);
        tag_->setVisible(!bought);
        tag_->setPosition(tagPlace_);
        tag_->setRotation(0);
        tag_->setAlpha(1);
    }

    // The tag swings down around its upper left corner, then falls off.
    void dropTag() {
        // A tag that is already hidden doesn't fall again when the same offer is credited twice.
        if (!tag_ || !tag_->visible()) return;
        rt::tweens().to(scope_, *tag_, 0.2, {{rt::Property::Rotation, 80}},
                        {.ease = rt::Ease::QuadIn, .onEnd = [this] {
                             rt::tweens().to(scope_, *tag_, 0.2,
                                             {{rt::Property::Y, tagPlace_.y + 90}, {rt::Property::Alpha, 0}},
                                             {.ease = rt::Ease::QuadIn, .onEnd = [this] { setBought(true); }});
                         }});
    }

    void lightUp(double delay) {
        rt::DisplayObject& light = part("light");
        light.setAlpha(0);
        rt::tweens().to(scope_, light, 0.15, {{rt::Property::Alpha, 1}}, {.delay = rt::Seconds(delay)});
    }

private:
    // Null for an offer whose skin has no tag; setBought and dropTag then do nothing. It must stay
    // declared before tagPlace_, which reads it during construction.
    rt::DisplayObject* tag_ = find<rt::DisplayObject>("firstBuyTag");
    const rt::Point tagPlace_ = tag_ ? tag_->position() : rt::Point{};
};

// Sells diamonds for money, and shows the progress of the player's VIP level.
class RechargeControl final : public PopUpModuleControl {
public:
    explicit RechargeControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        for (const ShopRmbVo& goods : RechargeManager::firstSixGoods()) {
            // The places are named by number from item0; the first missing one ends the list, even
            // if there are more goods.
            rt::Clip* place = find(fmt::format("goodsHolder/item{}", items_.size()));
            if (!place) break;
            // Held by pointer, so the reference captured below stays valid while the vector grows.
            GoodsItem& item = *items_.emplace_back(std::make_unique<GoodsItem>(*place, goods));
            item.clicked.connect(scope_, [this, &item] { pay(item.goods); });
        }
        toVip_.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().open(ModuleIds::VIPModule);
        });
    }

private:
    void onOpen() override {
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t id) {
            // VIP experience arrives as an item in the bag, so the bar follows the bag.
            if (id == goods::VipExp) vip_.show();
        });
        vip_.show();
        RechargeManager::instance().credited.connect(openScope_, [this](std::int32_t id) {
            // The first waiting id starts the timer and later ones join it. The test must come
            // before push_back, or the timer would never start.
            if (credited_.empty()) rt::frames().repeat(waiting_, rt::Millis(100), [this] { dropTags(); });
            credited_.push_back(id);
        });
        for (const auto& item : items_) item->setBought(true);  // no tags until the list of purchases has arrived
        wire::ShopRMBHistoryReqMsg request;
        request.set_placeholder(100);
        net().call(openScope_, request, [this](const wire::ShopRMBHistoryRspMsg& answer) {
            for (const auto& item : items_) item->setBought(std::ranges::count(answer.shop_ids(), item->goods.id) > 0);
        });
        // waiting_ is a scope of its own and doesn't end with openScope_, so the timer has to be
        // ended here.
        openScope_.atEnd([this] { forgetTags(); });
        lightShelves();
    }

    // Lights the offers from left to right, then opens the vault.
    void lightShelves() {
        constexpr double step = 0.05;
        double delay = 0.2;
        // The delay is raised before it is used: the first offer lights up at 0.25 s, the sixth at
        // 0.5 s, and the vault then starts with the last offer.
        for (const auto& item : items_) item->lightUp(delay += step);
        rt::DisplayObject& vault = part("goodsHolder/item5/vault");
        vault.setScaleX(0.9f);
        rt::tweens().to(openScope_, vault, 0.25, {{rt::Property::ScaleX, 1}}, {.delay = rt::Seconds(delay)});
    }

    void pay(const ShopRmbVo& goods) {
        // Bound to scope_ and not to openScope_, so closing the panel doesn't by itself drop the
        // message about the result.
        RechargeManager::instance().pay(scope_, goods, [](auto result, std::int32_t) { showPaymentResult(result); });
    }

    // Drops the tags only once the messages about the payment are closed.
    void dropTags() {
        // Another panel or message is still above; the timer tries again 100 ms later.
        if (!isOnTop()) return;
        for (const auto& item : items_)
            if (std::ranges::count(credited_, item->goods.id) > 0) item->dropTag();
        forgetTags();
    }
    // Both go together: onOpen takes an empty credited_ to mean that no timer is running.
    void forgetTags() {
        credited_.clear();
        waiting_.end();
    }
    bool isOnTop() const {
        // The search returns false for each panel and so visits the whole list, which leaves the
        // last one in `top`. With no open panel it stays null, and the answer is no.
        const IModuleTarget* top = nullptr;
        PopLayerManager::instance().openPanels().findIf([&top](const IModuleTarget* panel) {
            top = panel;
            return false;
        });
        return top == this;
    }

    std::vector<std::int32_t> credited_;  // goods whose tag hasn't dropped yet
    rt::Scope waiting_;
    std::vector<std::unique_ptr<GoodsItem>> items_;
    HButton toVip_{clip("gotoBtn")};
    VipProgress vip_{*this};
};

const ModuleClass<RechargeControl> recharge("RechargeControl");

}  // namespace
}  // namespace korvale
