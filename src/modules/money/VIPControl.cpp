/*
 * Shows a page of privileges and gifts for each VIP level, above a row of lamps for the levels
 * reached. showLevel() follows the player's own level: it sets the bar and the lamps, lets newly
 * reached ones flicker and opens the page of that level. turnPage() wraps showPage() for the
 * arrows and adds the turning of the plates from the old privileges to the new. The lamps are
 * built in the constructor, as both the level and the page code index levels_.
 */
#include "data/activity/ActivityType.h"
#include "data/tables/user/VipConfig.h"
#include "modules/money/Privileges.h"
#include "modules/money/VipProgress.h"
#include "runtime/Frames.h"
#include "ui/Screens.h"
#include "ui/tips/ItemTips.h"
#include "ui/util/Motions.h"

#include <array>

namespace korvale {
namespace {

// A plate with one privilege of a VIP level.
class PrivilegePlate : public BaseView {
public:
    PrivilegePlate() : BaseView("assets.vip.PrivilegeSkin") {}

    void show(const Privilege& privilege) {
        // The keyword doubles as a frame label, so the skin needs a frame for each sign that
        // readPrivileges can give.
        clip("plate/sign").gotoAndStop(privilege.sign);
        text("plate/aboutTxt").setText(privilege.about);
        text("plate/numberTxt").setText(privilege.number);
        text("plate/unitTxt").setText(privilege.unit);
    }

    // Turns the plate over. `isMore`: its number has increased and flashes.
    void turnTo(const Privilege& privilege, bool isMore, double delay) {
        rt::DisplayObject& plate = part("plate");
        // Copies the privilege, because the content changes later, when the plate is edge-on at
        // scale 0 and the swap can't be seen.
        const auto open = [this, privilege, isMore] {
            show(privilege);
            if (isMore) flash();
        };
        // Starts from full height even if an earlier turn was cut off halfway.
        plate.setScaleY(1);
        yoyo(scope_, plate,
             {.property = rt::Property::ScaleY, .there = 0, .time = 0.08, .delay = rt::Seconds(delay), .turned = open});
    }

private:
    // Lights the number up for 350 ms, then returns it to its normal colour. The reference stays
    // valid because the timer ends with this view's scope_.
    void flash() {
        rt::TextField& number = text("plate/numberTxt");
        number.setTextColour(themeColour("hot"));
        number.setColour(rt::ColourTransform::lighten(90));
        rt::frames().after(scope_, rt::Millis(350), [&number] {
            number.setTextColour(themeColour("hi"));
            number.setColour({});
        });
    }
};

// The privileges of each VIP level.
class VIPControl final : public PopUpModuleControl {
public:
    explicit VIPControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        prev_.clicked.connect(scope_, [this] { turnPage(pageLevel_ - 1); });
        next_.clicked.connect(scope_, [this] { turnPage(pageLevel_ + 1); });
        toRecharge_.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().open(ModuleIds::RechargeModule);
        });
        toGifts_.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().switchTo(ModuleIds::ActivityModule, ActivityType::VIP_LV_GIFT);
        });
        gifts_.clicked.connect(scope_, [this](int i) { ItemTips::show(gifts_[i].srcID, std::int32_t(gifts_[i].num)); });
        for (PrivilegePlate& plate : plates_) plate.placeIn(clip("page/descHolder"));
        buildLevels();
    }

private:
    // Spreads the levels over the available width.
    void buildLevels() {
        rt::Clip& holder = clip("levels");
        // Level 0 has a lamp too, hence one more than the maximum.
        const int count = VipConfig::instance().maxVipLevel() + 1;
        // With a width of 880 and 11 levels, the step is 80, each box is 74.4 wide, and the boxes
        // start at 2.8, 82.8 and so on, which leaves half a gap at both ends.
        step_ = holder.width() / float(count);
        constexpr float gap = 5.6f;
        for (int level = 0; level < count; ++level) {
            BaseView& box = *levels_.emplace_back(std::make_unique<BaseView>("assets.vip.LevelSkin"));
            for (const char* part : {"dark", "lit", "levelTxt"}) box.part(part).setWidth(step_ - gap);
            box.text("levelTxt").setText(std::to_string(level));
            box.placeIn(holder);
            box.setPosition(gap / 2 + float(level) * step_, 0);
        }
        // The frame is 4 wider than a box, and the arrow is set relative to the middle of the box.
        part("pointer/frame").setWidth(step_ - gap + 4);
        part("pointer/arrow").setX((step_ - gap) / 2 - 12);
    }

    void onOpen() override {
        UserNotifier::e().onVIPUpgrade.connect(openScope_, [this](std::int32_t) { showLevel(); });
        showLevel();
    }

    void showLevel() {
        const SelfUserInfo& user = UserData::instance().userInfo;
        vip_.show();
        // Needed here because showPage leaves the bar alone for the player's own level.
        vip_.setExp(user.vipExp(), VipConfig::instance().vipExpTable().rangeOf(user.vipExp()).second);
        for (int level = 0; level < int(levels_.size()); ++level) light(level, level <= user.vipLv());
        // Covers just the levels gained since the last time: from 2 to 4, lamps 3 and 4 flicker.
        // At the first showing litLevel_ is -1 and nothing does. It must come after the loop
        // above, which lights these lamps, and before litLevel_ is updated.
        for (int level = litLevel_ + 1; litLevel_ >= 0 && level <= user.vipLv(); ++level) flicker(level);
        litLevel_ = user.vipLv();
        showPage(user.vipLv());
    }

    void light(int level, bool isLit) {
        BaseView& box = *levels_.at(std::size_t(level));
        box.part("lit").setVisible(isLit);
        box.text("levelTxt").setTextColour(isLit ? 0x3A2400 : themeColour("text3"));
    }

    // Lights the lamp of a new level after three flickers.
    void flicker(int level) {
        // Must be even, so that the last turn has an odd number and leaves the lamp on. The six
        // turns come at 300, 366, 433, 500, 566 and 633 ms, alternating between off and on.
        constexpr int turns = 6;
        for (int turn = 0; turn < turns; ++turn)
            rt::frames().after(openScope_, rt::Millis(300 + 400 * turn / turns),
                               [this, level, turn] { light(level, turn % 2 == 1); });
        // showLevel has just lit the lamp, so it goes dark until the first flash.
        light(level, false);
    }

    void turnPage(std::int32_t level) {
        // A copy, since showPage replaces privileges_.
        const std::vector<Privilege> before = privileges_;
        showPage(level);
        for (std::size_t i = 0; i < privileges_.size() && i < plates_.size(); ++i) {
            const Privilege& now = privileges_[i];
            // Plates are compared by place, not by topic. atoi reads the leading digits, so 30
            // after 20 flashes, and a text without a number counts as 0.
            const bool isMore =
                i < before.size() && std::atoi(now.number.c_str()) > std::atoi(before[i].number.c_str());
            // showPage has already written the new content; the old one goes back on the plate
            // until it has turned.
            if (i < before.size()) plates_[i].show(before[i]);
            // The plates turn in a wave: the first at once, the twelfth 0.22 s later.
            plates_[i].turnTo(now, isMore, 0.02 * double(i));
        }
    }

    // For a level above the player's own, the bar shows the progress towards it.
    void showPage(std::int32_t level) {
        const VipConfig& vips = VipConfig::instance();
        const SelfUserInfo& user = UserData::instance().userInfo;
        // Keeps the page in the range of levels_, which is indexed with it below.
        pageLevel_ = std::clamp(level, 0, vips.maxVipLevel());
        text("page/currentTxt").setText(fmt::format("VIP {}", pageLevel_));
        // At the first and last page one of these labels names a level that doesn't exist, but its
        // button is hidden there.
        prev_.setLabel(fmt::format("VIP {}", pageLevel_ - 1));
        next_.setLabel(fmt::format("VIP {}", pageLevel_ + 1));
        prev_.setVisible(pageLevel_ > 0);
        next_.setVisible(pageLevel_ < vips.maxVipLevel());
        // The box's x is relative to the holder, the pointer's isn't, so the holder's own x is
        // added.
        part("pointer").setX(levels_.at(std::size_t(pageLevel_))->x() + clip("levels").x());
        if (user.vipLv() < pageLevel_) vip_.setExp(user.vipExp(), vips.vipExpTable().valueAt(pageLevel_));
        const std::string* privileges = vips.getPrivilegeText(pageLevel_);
        // A level without a text gives an empty list, and layPlates then hides all plates.
        privileges_ = readPrivileges(privileges ? *privileges : "");
        layPlates();
        gifts_.setData(vips.getGiftGoods(pageLevel_));
        toGifts_.setVisible(gifts_.count() > 0);
    }

    // Three plates per row; with fewer than ten, the rows are further apart.
    void layPlates() {
        const float pitch = privileges_.size() < 10 ? 56 : 46;
        // Plate 7 is in column 1 of row 2: x = 320, and y = 112 with the wide pitch or 92 with the
        // narrow one. Plates without a privilege are hidden, and privileges beyond the twelfth get
        // no plate.
        for (std::size_t i = 0; i < plates_.size(); ++i) {
            plates_[i].setVisible(i < privileges_.size());
            plates_[i].setPosition(320 * float(i % 3), pitch * float(i / 3));
            if (i < privileges_.size()) plates_[i].show(privileges_[i]);
        }
    }

    std::int32_t pageLevel_ = 0;
    int litLevel_ = -1;  // highest level whose lamp is on; -1: not shown yet
    float step_ = 0;     // distance between two levels
    HButton prev_{clip("prevBtn")}, next_{clip("nextBtn")}, toRecharge_{clip("gotoBtn")};
    HButton toGifts_{clip("page/gotoBtn")};
    VipProgress vip_{*this};
    std::vector<std::unique_ptr<BaseView>> levels_;
    std::vector<Privilege> privileges_;
    std::array<PrivilegePlate, 12> plates_;
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::srcID> gifts_{clip("page/rewardList"),
                                                              {.orientation = ListOptions::Orientation::Horizontal,
                                                               .padding = 1,
                                                               .selectable = false,
                                                               .showScrollBar = false},
                                                              showAward};
};

const ModuleClass<VIPControl> vip("VIPControl");

}  // namespace
}  // namespace korvale
