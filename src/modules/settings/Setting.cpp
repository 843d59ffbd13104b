/*
 * Shows the account's settings as switches and opens the panel for gift codes. The table of
 * settings drives the window: entry i describes switch i, from its flag to its position. A change
 * is written to GuideFlags, and the sound is switched on the device as well. The switches are
 * filled on opening and again when the flags are loaded.
 */
#include "data/device/SoundManager.h"
#include "data/user/GuideFlags.h"
#include "modules/settings/ExchangeCodePanel.h"
#include "runtime/skin/Library.h"
#include "ui/control/AutoButton.h"
#include "ui/module/PopUpModuleControl.h"
#include "ui/util/UIUtil.h"

#include <array>
#include <optional>

namespace korvale {
namespace {

// A setting, stored as a flag of the account. The hidden ones only keep their flags; nothing in the game reads them.
struct Setting {
    std::string_view flag;
    rt::Point at;
    bool shown = true;
};
// The order matters, as the index links each entry to its switch.
constexpr std::array settings{Setting{flags::highDefinition, {368, 235}}, Setting{flags::sound, {824, 235}},
                              Setting{"ST00102", {368, 405}, false},      Setting{"ST00103", {824, 405}, false},
                              Setting{"ST00104", {368, 485}, false},      Setting{"ST00105", {824, 485}, false}};

class SettingControl final : public PopUpModuleControl {
public:
    explicit SettingControl(ModuleSetup setup) : PopUpModuleControl(std::move(setup)) {
        for (std::size_t i = 0; i < settings.size(); ++i) {
            AutoButton& button = switches_[i];
            button.content().setName(std::string(settings[i].flag));
            button.setPosition(settings[i].at.x, settings[i].at.y);
            button.setVisible(settings[i].shown);
            UIUtil::enlargeHitArea(button.content(), {1.5f, 2});
            // Captures the flag itself, not the loop index or the entry. The text it views is a
            // constant and outlives the button.
            button.changed.connect(scope_, [flag = settings[i].flag](bool on) {
                if (flag == flags::sound) SoundManager::instance().switchSound(on);
                GuideFlags::instance().setFlag(flag, on);
            });
            addChild(button);
        }
        codeBtn_.clicked.connect(scope_, [this] {
            if (!codePanel_) codePanel_.emplace();
            codePanel_->open();
        });
    }

private:
    void onOpen() override {
        // The flags may arrive after the window has opened, so the switches are set now and once
        // more when they are loaded.
        GuideFlags::instance().loaded.connect(openScope_, [this] { showSettings(); });
        showSettings();
    }
    void showSettings() {
        // The sound of this device may differ from the account's setting.
        for (std::size_t i = 0; i < settings.size(); ++i)
            switches_[i].setOpen(settings[i].flag == flags::sound ? SoundManager::instance().soundOn()
                                                                  : GuideFlags::instance().isFlagSet(settings[i].flag));
    }

    static AutoButton makeSwitch() {
        return {rt::library().picture("assets.bitmap.OFF"), rt::library().picture("assets.bitmap.ON")};
    }
    // Needs one call for each entry of settings; a new setting needs another makeSwitch() here to
    // get its pictures.
    std::array<AutoButton, settings.size()> switches_{makeSwitch(), makeSwitch(), makeSwitch(),
                                                      makeSwitch(), makeSwitch(), makeSwitch()};
    HButton codeBtn_{clip("mcCheck")};
    std::optional<ExchangeCodePanel> codePanel_;
};

const ModuleClass<SettingControl> setting("SettingControl");

}  // namespace
}  // namespace korvale
