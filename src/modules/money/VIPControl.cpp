#include "data/activity/ActivityType.h"
#include "data/tables/user/VipConfig.h"
#include "modules/money/VipProgress.h"
#include "runtime/skin/Library.h"
#include "ui/Screens.h"
#include "ui/list/ScrollView.h"
#include "ui/rewards/GiftItemBox.h"
#include "ui/tips/ItemTips.h"

namespace korvale {

namespace {

// A card of the privileges of one VIP level, with the gift that can be bought with it.
class VipGiftItemView : public BaseView {
public:
    explicit VipGiftItemView(Skin skin) : BaseView(std::move(skin)) {
        rewards_.clicked.connect(scope_,
                                 [this](int i) { ItemTips::show(rewards_[i].srcID, std::int32_t(rewards_[i].num)); });
    }

    void setContent(std::string_view privileges, const std::vector<GoodsInfo>& goods) {
        privileges_.setMarkup(privileges);
        about_.scrollTo({0, 0}, false);
        rewards_.setData(goods);
        toGifts.setVisible(!goods.empty());
    }

    HButton toGifts{clip("gotoBtn")};

private:
    rt::TextField& privileges_ = text("descHolder/descTxt");
    ScrollView about_{part("descHolder"), {900, 148}};
    ScrollList<GiftItemBox, GoodsInfo, &GoodsInfo::srcID> rewards_{
        clip("rewardList"),
        {.way = ListLook::Way::Across, .padding = 5, .selectable = false, .showPageDots = false},
        [](GiftItemBox& box, const GoodsInfo& goods) { box.show(goods); }};
};

// The panel of the VIP privileges, level by level.
class VIPControl final : public PopUpModuleControl {
public:
    explicit VIPControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        prev_.clicked.connect(scope_, [this] { showPage(pageLevel_ - 1); });
        next_.clicked.connect(scope_, [this] { showPage(pageLevel_ + 1); });
        toRecharge_.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().open(ModuleIds::RechargeModule);
        });
        gift_.toGifts.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().switchTo(ModuleIds::ActivityModule, ActivityType::VIP_LV_GIFT);
        });
    }

private:
    void onOpen() override {
        const std::int32_t level = UserData::instance().userInfo.vipLv();
        picture("levelIcon").setImage(rt::library().picture(VipConfig::getVipLevelIcon(level)));
        vip_.show();
        const SelfUserInfo& user = UserData::instance().userInfo;
        vip_.setExp(user.vipExp(), VipConfig::instance().vipExpTable().rangeOf(user.vipExp()).second);
        showPage(level);
    }

    // Above the player's level the bar shows the way to the page's one.
    void showPage(std::int32_t level) {
        const VipConfig& vips = VipConfig::instance();
        const SelfUserInfo& user = UserData::instance().userInfo;
        pageLevel_ = std::clamp(level, 0, vips.maxVipLevel());
        text("currentTxt").setText(fmt::format("VIP {}", pageLevel_));
        prev_.setLabel(fmt::format("VIP {}", pageLevel_ - 1));
        next_.setLabel(fmt::format("VIP {}", pageLevel_ + 1));
        prev_.setVisible(pageLevel_ > 0);
        next_.setVisible(pageLevel_ < vips.maxVipLevel());
        if (user.vipLv() < pageLevel_) vip_.setExp(user.vipExp(), vips.vipExpTable().valueAt(pageLevel_));
        const std::string* privileges = vips.getPrivilegeText(pageLevel_);
        gift_.setContent(privileges ? *privileges : "", vips.getGiftGoods(pageLevel_));
    }

    std::int32_t pageLevel_ = 0;
    HButton prev_{clip("prevBtn")}, next_{clip("nextBtn")}, toRecharge_{clip("gotoBtn")};
    VipProgress vip_{*this};
    VipGiftItemView gift_{clip("page")};
};

const ModuleClass<VIPControl> vip("VIPControl");

}  // namespace
}  // namespace korvale
