/*
 * Announces a new manager level and leads on to the functions it unlocks. show() lets the official
 * rise and run his lamps, and only then opens the panel; onOpened() either stamps a newly unlocked
 * item or triggers the guide for the level. A click stores its target in chosen_ and closes the
 * panel, and onClose() hands that target to the queue as the next screen. blocker_ is held from
 * show() until the panel has opened or, with a new function, until the stamp has landed.
 */
#include "modules/guide/UserLvUpPanel.h"

#include "data/Functions.h"
#include "data/ThemeColour.h"
#include "data/tables/user/ModuleOpenConfig.h"
#include "data/tables/user/UserExpConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/GuideFlags.h"
#include "data/user/NewbieStep.h"
#include "data/user/OpenFunctions.h"
#include "data/user/UserData.h"
#include "data/user/UserInfo.h"
#include "engine/Design.h"
#include "engine/GuideMaskShape.h"
#include "runtime/base/Contains.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "sdk/SdkHelper.h"
#include "ui/MaskUtil.h"
#include "ui/guide/GuideTrigger.h"
#include "ui/util/SystemOpenUtil.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace korvale {
namespace {

using rt::Property;

// In seconds. The official takes riseTime plus lampTime, 0.4 + 0.5 = 0.9, before the panel opens.
constexpr double riseTime = 0.4, lampTime = 0.5, stampTime = 0.2, sinkTime = 0.3;
constexpr float stampStartScale = 5;

// Functions whose guides start on the main screen.
constexpr std::string_view menuGuides[]{functions::sponsorTalks, functions::tacticsTraining, functions::ladder,
                                        functions::mainTasks};

bool inTutorial() {
    return UserData::instance().userInfo.newbie != NewbieStepEnum::Done;
}

}  // namespace

// showNewFunction() calls this a second time to turn a locked item into an open one, so both
// states set every part. A function without a record gets an empty description and, if locked,
// level 0.
void FuncOpenItem::show(const std::string& function, bool open) {
    function_ = function;
    locked_ = !open;
    const ModuleOpenVo* record = ModuleOpenConfig::instance().getOpenRecord(function);
    text("nameTxt").setText(record ? record->desc : "");
    const std::string icon = ModuleOpenConfig::getFunctionIcon(function);
    picture("icon").setImage(icon.empty() ? rt::ImageRegion() : rt::library().picture(icon));
    part("icon").setColour(open ? rt::ColourTransform{} : rt::ColourTransform::multiply(0.6f));
    part("bright").setVisible(false);
    part("lockMark").setVisible(!open);
    const bool leads = !SystemOpenUtil::moduleIdOf(function).empty();
    rt::TextField& words = text("lockTxt");
    words.setTextColour(open && leads ? themeColour("hi") : themeColour("text2"));
    words.setText(!open ? fmt::format("{}级解锁", record ? record->level : 0) : leads ? "前往>>" : "已开启");
}

UserLvUpPanel::Official::Official(const Obtained::LevelUp& levelUp)
    : BaseView("assets.UpLvPanelTitleEffect"), levelUp_(levelUp) {
    const SelfUserInfo& user = UserData::instance().userInfo;
    face_.show(UserInfo::getIconUrl(user.icon));
    text("lvBoard/nameTxt").setText(user.name);
    // The new value is the old one plus the award: 30 with an award of 20 shows 30 and 50. Without
    // an award record both numbers are equal.
    const auto refill = [this](std::string_view name, std::int32_t before, std::int32_t more) {
        text(fmt::format("lvBoard/old{}Txt", name)).setText(std::to_string(before));
        text(fmt::format("lvBoard/new{}Txt", name)).setText(std::to_string(before + more));
    };
    const LevelUpAwardVo* award = UserExpConfig::instance().getLevelUpAward(levelUp.from);
    refill("Energy", levelUp.energy, award ? award->energyAward : 0);
    refill("Stamina", levelUp.stamina, award ? award->staminaAward : 0);
    run(0);
}

// The lamps run through all digits before they show the levels.
void UserLvUpPanel::Official::run(double share) {
    // Until the end every digit shows the same running number, which passes 0 to 9 twice. For
    // level 12, a share of 0.37 gives int(7.4) % 10 = 7, so "77"; the length already fits the
    // final number.
    const auto lamps = [&](std::int32_t level) {
        const std::string digits = std::to_string(level);
        return share >= 1 ? digits : std::string(digits.size(), char('0' + int(share * 20) % 10));
    };
    text("lvBoard/oldLvTxt").setText(lamps(levelUp_.from));
    text("lvBoard/newLvTxt").setText(lamps(levelUp_.to));
}

void UserLvUpPanel::Official::rise(std::function<void()> done) {
    // He is put on the layer by himself, not as a part of the panel, so leave() and onClose() have
    // to take him off again.
    LayerManager::instance().addToLayer(layer::pop, content().shared_from_this());
    MaskUtil::instance().attach(content());
    content().setY(design::height);
    const auto runLamps = [this, done = std::move(done)] {
        rt::tweens().to(scope_, &share_, lampTime, {{share_, 1}},
                        {.ease = rt::Ease::Linear, .onStep = [this] { run(share_); }, .onEnd = done});
    };
    rt::tweens().to(scope_, content(), riseTime, {{Property::Y, 0}}, {.ease = rt::Ease::BackOut, .onEnd = runLamps});
}

void UserLvUpPanel::Official::leave() {
    rt::tweens().to(scope_, content(), sinkTime, {{Property::Y, design::height}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this] { removeFromParent(); }});
}

// During the tutorial newFunction_ stays empty, so no item is stamped and confirm() leads nowhere.
UserLvUpPanel::UserLvUpPanel(const Obtained::LevelUp& levelUp)
    : PopUpPanel("assets.UserLvUpPanelSkin"),
      official_(levelUp),
      newFunction_(inTutorial() ? "" : getOpenedAtLevel(levelUp.to)) {
    const LevelTipVo* tip = ModuleOpenConfig::instance().getLevelTip(levelUp.to);
    for (std::size_t i = 0; i < items_.size(); ++i) {
        FuncOpenItem& item = items_[i];
        item.setVisible(tip != nullptr);
        item.setPressScale(1.02f);
        if (!tip) continue;
        // The tip must name at least as many functions as there are items.
        const std::string function = tip->moduleIds()[i];
        const bool open = levelUp.to >= ModuleOpenConfig::instance().getOpenLevel(function);
        // The new function is shown locked at first although its level is reached, so that the
        // stamp has something to unlock.
        item.show(function, open && function != newFunction_);
        item.clicked.connect(scope_, [this, &item] { follow(item); });
    }
    btnOK_.clicked.connect(scope_, [this] { confirm(); });
    funcOpenAni_.setVisible(false);
    funcOpenAni_.setInteractive(false);
}

UserLvUpPanel::~UserLvUpPanel() = default;

void UserLvUpPanel::show() {
    // Held before the rise begins; onOpened() or the end of the stamp releases it.
    blocker_ = GuideMaskShape::hold();
    official_.rise([this, taskHold = TaskData::hold()] {
        open();
        MaskUtil::instance().attach(official_.content());  // keeps him undimmed behind the panel
    });
}

void UserLvUpPanel::onOpen() {
    // The official sinks when openScope_ ends. The captured hold lives as long as this callback,
    // apart from the one taken in show().
    openScope_.atEnd([this, taskHold = TaskData::hold()] { official_.leave(); });
}

void UserLvUpPanel::onOpened() {
    official_.part("body").setVisible(false);
    SdkHelper::submitExtendData(SdkHelper::SUBMIT_EXTEND_LVL_UP);
    if (newItem()) return showNewFunction();
    blocker_.reset();
    triggerGuide(GuideTrigger::NewLevel, content());
}

FuncOpenItem* UserLvUpPanel::newItem() {
    // An item without a tip has an empty function and would match an empty newFunction_, hence the
    // check for empty below.
    const auto item = std::ranges::find(items_, newFunction_, &FuncOpenItem::function);
    return newFunction_.empty() || item == items_.end() ? nullptr : item;
}

// A stamp drops onto the item and unlocks it.
void UserLvUpPanel::showNewFunction() {
    // Needs a new item; onOpened() calls this only if newItem() has found one.
    FuncOpenItem& item = *newItem();
    funcOpenAni_.setY(item.y() + item.height() / 2);
    funcOpenAni_.setVisible(true);
    funcOpenAni_.setScale(stampStartScale);
    funcOpenAni_.setAlpha(0);
    rt::tweens().to(scope_, funcOpenAni_, stampTime, {{Property::Scale, 1}, {Property::Alpha, 1}},
                    {.ease = rt::Ease::QuadIn, .onEnd = [this, &item] {
                         // This must come before "bright" is switched on, since show() hides that
                         // part.
                         item.show(newFunction_, true);
                         item.part("bright").setVisible(true);
                         blocker_.reset();
                         if (!ModuleOpenConfig::hasOpenGuide(newFunction_)) return;
                         // The guide is started before its trigger. confirm() later recognises it
                         // by comparing the current guide with newFunction_.
                         GuideFlags::instance().startFunctionGuide(newFunction_);
                         triggerGuide(GuideTrigger::NewFunction, item.content());
                     }});
}

void UserLvUpPanel::follow(FuncOpenItem& item) {
    // This also ignores clicks on the new function until the stamp has unlocked it.
    if (item.isLocked()) return;
    chosen_ = item.function();
    close();
}

// If the new function has a guide, closing the panel leads there, too.
void UserLvUpPanel::confirm() {
    if (newItem() && GuideFlags::instance().currentGuideId() == newFunction_) chosen_ = newFunction_;
    close();
}

void UserLvUpPanel::onClose() {
    // leave() removes him only when he has sunk; this does so even if that movement is not over.
    official_.removeFromParent();
    // The callback owns its copy of the name and calls a static method, so it needs nothing of the
    // panel when it runs.
    if (!chosen_.empty())
        PopPanelQueue::instance().setNextScreen([function = std::exchange(chosen_, "")] { go(function); });
    closed();
}

// A function from menuGuides goes by the main screen only while its own guide is the current one;
// otherwise its module is opened directly.
void UserLvUpPanel::go(const std::string& function) {
    const bool byMenus = rt::contains(menuGuides, function);
    if (byMenus && GuideFlags::instance().currentGuideId() == function)
        SystemOpenUtil::backToMain();
    else
        SystemOpenUtil::switchModule(function);
}

}  // namespace korvale
