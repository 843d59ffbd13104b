#include "data/activity/ActivityData.h"
#include "modules/activity/OfferPanel.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/module/PopLayerManager.h"
#include "ui/util/Motions.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

// The month card: one lamp per day, lit for the remaining days.
class MonthCardPanel final : public OfferPanel {
public:
    MonthCardPanel() : OfferPanel("assets.activity.MonthCardSkin", monthCardOffer) {
        for (int day = 0; day < lamps; ++day) lamp(day, "/dayTxt").setText(std::to_string(day + 1));
    }

private:
    static constexpr int lamps = 30;

    std::string path(int day) { return fmt::format("row{}/lamp{}", day / 10, day % 10); }
    rt::TextField& lamp(int day, const char* text_) { return text(path(day) + text_); }

    void onEnter() override {
        days_ = -1;
        isNew_ = false;
        part("gem").setVisible(false);
        PopLayerManager::instance().coveredChanged.connect(shown_, [this](bool) {
            if (ActivityData::exists()) showScene();  // it no longer exists if a pop-up closes at the game's end
        });
    }

    // The lamps of a new card are only animated while no pop-up covers the panel.
    void showScene() override {
        const int days = monthCardDays();
        if (std::exchange(days_, days) == 0 && days > 0) isNew_ = true;
        part("chest").setAlpha(days > 0 ? 1 : 0.4f);
        if (rt::tweens().moves(this)) return;
        if (isNew_ && !PopLayerManager::instance().covered()) return lightUp();
        part("beam").setAlpha(days > 0 && !isNew_ ? 1 : 0);
        showLamps(isNew_ ? 0 : lamps);
    }

    int today() const { return std::max(0, lamps - days_); }

    // Shows the first `lit` lamps by their state, and the others as off.
    void showLamps(int lit) {
        for (int day = 0; day < lamps; ++day) {
            const bool burns = day < lit && days_ > 0 && day >= today(),
                       isNow = burns && day == today() && offer().gives;
            clip(path(day)).gotoAndStop(isNow ? "now" : burns ? "on" : "off");
            rt::TextField& number = lamp(day, "/dayTxt");
            number.setVisible(!isNow);
            number.setTextSize(burns ? 24 : 20);
            number.setTextColour(burns ? 0x4A3A10 : 0x5B7183);
        }
    }

    // Turns the lamps on one by one, then shows the beam of light on the chest.
    void lightUp() {
        isNew_ = false;
        part("beam").setAlpha(0);
        lit_ = 0;
        showLamps(0);
        rt::tweens().to(shown_, this, 0.03 * lamps, {rt::TweenedValue(lit_, lamps)},
                        {.ease = rt::Ease::Linear,
                         .delay = rt::Seconds(0.4),  // until the pop-up has closed
                         .onStep = [this] { showLamps(int(lit_)); },
                         .onEnd =
                             [this] {
                                 showLamps(lamps);
                                 rt::tweens().to(shown_, part("beam"), 0.3, {{rt::Property::Alpha, 1}});
                             }});
    }

    // The day's diamonds fall into the chest.
    void celebrate(const Gains::Hold& hold) override {
        constexpr rt::Point open{102, 64};  // opening of the chest
        const int day = std::min(today(), lamps - 1);
        const rt::Point lamp = part(path(day)).position() + part(fmt::format("row{}", day / 10)).position();
        fly(shown_, part("gem"), {.from = lamp, .to = part("chest").position() + open, .keeps = hold});
    }

    int days_ = -1;       // remaining days
    bool isNew_ = false;  // bought while the panel is open, and not animated yet
    double lit_ = 0;
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeMonthCardPanel() {
    return std::make_unique<MonthCardPanel>();
}

}  // namespace korvale
