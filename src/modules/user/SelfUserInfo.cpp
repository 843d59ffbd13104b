/*
 * Shows the user's own profile and keeps it current while the panel is open. onOpen() subscribes
 * to the changes and fills the views from local data, then requestRecovery() obtains the start
 * times that the two countdowns need. A new level or VIP level redraws the whole profile, a new
 * name only its own field, and a change in the bag restarts the reserve it concerns.
 */
#include "data/Notifiers.h"
#include "data/ThemeColour.h"
#include "data/bags/BagData.h"
#include "data/club/UnionData.h"
#include "data/squad/FormationData.h"
#include "data/tables/SmallTables.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tables/user/VipConfig.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "modules/user/ChangeNamePanel.h"
#include "modules/user/ManagerPass.h"
#include "modules/user/RecoveryView.h"
#include "protocol/Net.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "sdk/GameSDK.h"
#include "ui/control/FillBar.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/pitch/FormationDiagram.h"

#include "account.pb.h"

#include <optional>

namespace korvale {
namespace {

using namespace std::chrono_literals;

// The user's own panel: his data, his club, and the recovery of energy and stamina.
class SelfUserInfoControl final : public PopUpModuleControl {
public:
    explicit SelfUserInfoControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        platformIdTxt_.setVisible(false);
        // Where isExecAndroid() is true no tap is connected, so the platform id stays hidden. The
        // connection has a scope of its own, which lets tapId() end it without touching the other
        // buttons.
        if (!GameSDK::instance().isExecAndroid())
            pass_.text("txtID").pressed.connect(showingId_, [this](rt::PointerEvent&) { tapId(); });
        changeNameBtn_.clicked.connect(scope_, [this] {
            // Created at the first use and kept for later ones.
            if (!namePanel_) namePanel_.emplace();
            namePanel_->show(UserData::instance().userInfo.name);
        });
        gotoBtn_.clicked.connect(scope_, [this] {
            hide();
            ModuleManager::instance().open(ModuleIds::VIPModule);
        });
    }

private:
    void onOpen() override {
        UserNotifier::e().onUpdateName.connect(openScope_,
                                               [this](const auto& name) { pass_.text("nameTxt").setText(name); });
        BagNotifier::e().onUpdatePropBag.connect(openScope_, [this](std::int32_t id) { onCount(id); });
        UserNotifier::e().onUserLvUpgrade.connect(openScope_, [this](std::int32_t) { showUser(); });
        UserNotifier::e().onVIPUpgrade.connect(openScope_, [this](std::int32_t) { showUser(); });
        // The name panel sits on the pop layer and not inside this panel, so it wouldn't disappear
        // along with it.
        openScope_.atEnd([this] {
            if (namePanel_) namePanel_->removeFromParent();
        });
        pass_.drop();
        showUser();
        requestRecovery();
    }
    void onClose() override {
        // The countdowns don't belong to openScope_, so they are stopped by hand.
        energy_.stop();
        stamina_.stop();
    }

    void showUser() {
        const SelfUserInfo& user = UserData::instance().userInfo;
        pass_.text("txtID").setText(std::to_string(user.id));
        platformIdTxt_.setText("平台ID：" + GameSDK::instance().loginInfo.uid);
        // Null if the province has no entry, and then the level stands alone.
        const ProvinceVo* home = ProvinceConfig::instance().getProvince(user.province);
        text("lvTxt").setText(fmt::format("等级 {}{}", user.lv(), home ? "  " + home->name : ""));
        portrait_.show(UserInfo::getPortraitUrl(user.icon));
        pass_.picture("vip").setImage(rt::library().picture(VipConfig::getVipSmallIcon(user.vipLv())));
        pass_.text("nameTxt").setText(user.name);
        // Pads both numbers to four digits: id 57 becomes 0057, while a longer id is printed in
        // full.
        pass_.text("codeTxt").setText(fmt::format("KORVALE  {:04}  {:04}", user.id, user.lv()));
        showExp(user.exp());

        const LineupInfo& lineup = FormationData::instance().lineup();
        text("fightTxt").setText(std::to_string(lineup.fightPower()));
        formation_.show(lineup.formID, {.colour = themeColour("q3"), .line = 2, .star = 4, .lit = false});
        text("formTxt").setText(FormationData::formationName(lineup.formID, "- "));
        showUnion(UnionData::instance().info());
    }

    void showExp(std::int32_t exp) {
        const auto [start, next] = UserExpConfig::instance().getUserExpRange(exp);
        // At the top level the range has no width. Testing for that first keeps the division below
        // from dividing by zero, and the bar is shown full.
        const bool top = next <= start;
        // The experience is a running total, shown relative to the current level. A total of 250
        // in a range of 200 to 300 gives "50/ 100" and half a bar.
        text("expNumTxt").setText(top ? "最大" : fmt::format("{}/ {}", exp - start, next - start));
        expBar_.show(top ? 1 : double(exp - start) / (next - start));
    }

    void showUnion(const UnionInfo* club) {
        // Null stands for a user without a club.
        text("unionNameTxt").setText(club ? club->name : "暂无联盟");
        text("unionLvTxt").setText(club ? fmt::format("等级 {}", club->lv()) : "");
        // Without a level below it, the name is centred beside the crest.
        text("unionNameTxt").setY(unionNameY_ + (club ? 0 : text("unionLvTxt").height() / 2));
        unionIcon_.show(club ? club->iconUrl() : "");
    }

    // Three quick taps on the user id show the account id of the publisher's platform.
    void tapId() {
        const rt::Nanos now = rt::frames().clock().now();
        // The 400 ms count from the first tap of a series, not from the previous one. Taps at 0,
        // 150 and 350 ms reveal the id, but if the third comes at 450 ms it starts a new series as
        // its first tap.
        if (taps_ == 0 || now - firstTap_ > 400ms) taps_ = 0, firstTap_ = now;
        if (++taps_ < 3) return;
        platformIdTxt_.setVisible(true);
        pass_.text("codeTxt").setVisible(false);
        // Nothing hides the id again, so the taps have no further use.
        showingId_.end();
    }

    // Only the server knows when the recovery of the next points has started.
    void requestRecovery() {
        const PropBag& bag = BagData::instance().propBag;
        // With both reserves full there is no recovery to time, so the request is spared and both
        // views are shown at once.
        if (bag.energy() >= energyReserve.cap && bag.stamina() >= staminaReserve.cap) return showRecovery();
        wire::EnergyInrcTimeReqMsg request;
        request.set_placeholder(100);
        net().call(openScope_, request,
                   [this](const wire::EnergyInrcTimeRspMsg& answer) {
                       // Both times are needed. A shorter answer leaves the two views as they
                       // were.
                       if (answer.times_size() < 2) return;
                       UserData::instance().setRecoverTimes(answer.times(0), answer.times(1));
                       showRecovery();
                   },
                   {.errorBox = false});
    }
    void showRecovery() {
        showStamina();
        showEnergy();
    }
    void showStamina() { stamina_.show(BagData::instance().propBag.stamina(), UserData::instance().staminaTime()); }
    void showEnergy() { energy_.show(BagData::instance().propBag.energy(), UserData::instance().energyTime()); }

    // Each change of a count restarts its recovery.
    void onCount(std::int32_t id) {
        // The bag reports other goods as well, and their ids fall through without effect.
        if (id == goods::Energy) {
            // Marked before the view is shown, because showEnergy() reads this time as the start
            // of its countdown. The same order holds for stamina.
            UserData::instance().markEnergyTime();
            showEnergy();
        } else if (id == goods::Stamina) {
            UserData::instance().markStaminaTime();
            showStamina();
        }
    }

    // Declared first because the name button, the platform id and the portrait below are looked up
    // in it while the members are being initialised.
    ManagerPass pass_{clip("pass"), part("band")};
    HButton changeNameBtn_{pass_.clip("changeNameBtn")}, gotoBtn_{clip("gotoBtn")};
    RecoveryView energy_{*this, energyReserve}, stamina_{*this, staminaReserve};
    rt::TextField& platformIdTxt_ = pass_.text("txtGameID");
    FormationDiagram& formation_ = FormationDiagram::in(clip("formation"));
    FillBar expBar_{part("expBar")};
    // The position from the skin, read once. showUnion() adds its offset to this value and not to
    // the current position, so repeated calls don't push the name further down.
    const float unionNameY_ = text("unionNameTxt").y();
    PictureSlot portrait_{pass_.picture("portrait")}, unionIcon_{picture("unionIcon")};
    std::optional<ChangeNamePanel> namePanel_;
    int taps_ = 0;
    rt::Nanos firstTap_{0};
    rt::Scope showingId_;
};

const ModuleClass<SelfUserInfoControl> selfUserInfo("SelfUserInfoControl");

}  // namespace
}  // namespace korvale
