#include "data/activity/SignData.h"
#include "modules/money/VipProgress.h"
#include "protocol/Net.h"
#include "sdk/RechargeManager.h"
#include "ui/Screens.h"

#include "shop.pb.h"

#include <algorithm>

namespace korvale {

namespace {

// An entry of the recharge list. The first time brings more, as long as its tag is there.
class GoodsItem : public HButton {
public:
    GoodsItem(Skin skin, const ShopRmbVo& goods) : HButton(std::move(skin)), goods(goods) {
        text("nameTxt").setText(goods.name);
        text("priceTxt").setText(fmt::format("¥ {}", goods.price));
        setPressScale(1.03f);
    }

    const ShopRmbVo& goods;

    void setBought(bool bought) {
        if (auto* tag = find<rt::DisplayObject>("firstBuyTag")) tag->setVisible(!bought);
    }
};

// The panel that sells diamonds for money, and tells how far that has brought the player's VIP rank.
class RechargeControl final : public PopUpModuleControl {
public:
    explicit RechargeControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        for (const ShopRmbVo& goods : RechargeManager::firstSixGoods()) {
            rt::Clip* place = find(fmt::format("goodsHolder/item{}", items_.size()));
            if (!place) break;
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
        BagNotifier::e().onUpdatePropBag.connect(onStage_, [this](std::int32_t id) {
            if (id == goods::VipExp) vip_.show();
        });
        vip_.show();
        wire::ShopRMBHistoryReqMsg request;
        request.set_placeholder(100);
        net().call(onStage_, request, [this](const wire::ShopRMBHistoryRspMsg& answer) {
            for (const auto& item : items_) item->setBought(std::ranges::count(answer.shop_ids(), item->goods.id) > 0);
        });
    }

    void pay(const ShopRmbVo& goods) {
        RechargeManager::instance().pay(scope_, goods, [this](RechargeManager::Result result, std::int32_t id) {
            if (result == RechargeManager::PAY_SUCCESS) {
                for (const auto& item : items_)
                    if (item->goods.id == id) item->setBought(true);
                FirstPayData::instance().requestStatus();
            }
            constexpr std::array words{"支付成功 ", "支付失败", "支付取消"};
            MsgBox::showMsgBox({.message = words.at(std::size_t(result))});
        });
    }

    std::vector<std::unique_ptr<GoodsItem>> items_;
    HButton toVip_{clip("gotoBtn")};
    VipProgress vip_{*this};
};

const ModuleClass<RechargeControl> recharge("RechargeControl");

}  // namespace
}  // namespace korvale
