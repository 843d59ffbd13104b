#pragma once

#include "runtime/base/Scope.h"
#include "ui/celebration/CelebrationLight.h"
#include "ui/celebration/ConfettiBurst.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The dark stadium behind celebrations: lamps for the quality, a ribbon with a text, and space for the celebrated
// player or goods in the middle. All scenes share one stage, which stays lit between consecutive scenes. A pop-up panel
// returns it from backdrop().
//
//     std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
//     …
//     void onOpen() override {
//         stage_->setRibbonText("升星", "成功");
//         stage_->enter(openScope_, CelebrationLight::quality(5));
//     }
class CelebrationStage : public BaseView {
public:
    static std::shared_ptr<CelebrationStage> shared();  // destroyed with the last shared_ptr
    CelebrationStage();

    static constexpr rt::Millis ribbonWaits{150};
    // Starts a scene, which ends with its scope: lamps and ribbon light up one after another, and the ribbon text zooms
    // in. After the last scene the stage fades out, unless `followed` returns true because another scene comes next.
    // The ribbon lights up after `darkRibbon`.
    void enter(rt::Scope& scene, const CelebrationLight& light, std::function<bool()> followed = {},
               rt::Millis darkRibbon = ribbonWaits);

    // Changes the light at once, without an animation.
    void shine(const CelebrationLight& light);
    // Sets the brightness of one lamp, 0 to 1, until the next change of the light.
    void setLampBrightness(int lamp, float light);
    // Plays the failure: the lamps go out one after another, and the ribbon text turns grey, its last word red.
    void playFailure();
    const CelebrationLight& light() const { return light_; }
    // Lights a part of the ribbon; `from` and `to` are fractions of its width.
    void lightRibbon(float from, float to);

    // Layout of two words, left and right of the middle of the ribbon.
    struct Halves {
        float apart = 384;  // distance between the middle of the ribbon and the middle of a word
        float size = 88;
        float gap = 24;  // between glyphs
    };
    void setRibbonText(std::string_view word);
    void setRibbonText(std::string_view left, std::string_view right, const Halves& halves);
    void setRibbonText(std::string_view left, std::string_view right) { setRibbonText(left, right, Halves()); }
    void clearRibbonText() { setWords({}); }
    // Drops the words onto the ribbon one after the other.
    void strike();

    // Shakes the stage, as if something heavy had landed.
    void jolt();
    // Flashes where valuable goods have landed.
    void flash(rt::Point at);
    void throwConfetti(rt::Point from) { throwConfetti(from, from); }
    void throwConfetti(rt::Point from, int bits) { confetti_->burst(from, from, bits, light_); }
    // Throws confetti from two points, e.g. both ends of a text.
    void throwConfetti(rt::Point left, rt::Point right) { confetti_->burst(left, right, light_.confetti, light_); }

private:
    struct Lamp {
        rt::DisplayObject &halo, &lamp;
    };
    struct Word {
        std::string text;
        float middle, size, gap;
    };
    void leave(bool followed);
    void lightUp(rt::Millis darkRibbon);
    void show(int lamps);
    void setWords(std::vector<Word> words);
    void drawMarks(float left, float right);

    rt::DisplayObject &crowd_ = part("crowd"), &beam_ = part("beam"), &flash_ = part("flash");
    rt::Clip &rays_ = *find("rays"), &ribbon_ = clip("ribbon"), &words_ = clip("words");
    rt::DisplayObject &deep_ = part("ribbon/deep"), &edges_ = part("ribbon/edges");
    rt::Shape& marks_ = shape("ribbon/marks");
    std::vector<Lamp> lamps_;
    std::shared_ptr<ConfettiBurst> confetti_ = rt::make<ConfettiBurst>();

    CelebrationLight light_;
    std::vector<Word> ribbonWords_;
    std::shared_ptr<int> scene_ = std::make_shared<int>();  // each running scene holds a copy
    std::shared_ptr<void> taskHold_;                        // delays task notifications until the stage has faded out
    float shakeOffset_ = 0;                                 // vertical offset of the shake
    float litFraction_ = 0;                                 // lit fraction of the ribbon, to either side of its middle
    rt::Scope lighting_, fading_, zooming_;
};

}  // namespace korvale
