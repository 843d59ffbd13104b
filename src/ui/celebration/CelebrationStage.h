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

// The dark stadium in which the game celebrates: lamps that say how good a thing is, a ribbon that says what has
// happened, and room in the middle for whom or what it is about. Scenes share one stage, which stays lit between two
// that follow each other; a pop-up panel names it as its ground(), and stands on it.
//
//     std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
//     …
//     void onOpen() override {
//         stage_->say("升星", "成功");
//         stage_->enter(openScope_, CelebrationLight::quality(5));
//     }
class CelebrationStage : public BaseView {
public:
    static std::shared_ptr<CelebrationStage> shared();  // lives as long as anybody holds it
    CelebrationStage();

    static constexpr rt::Millis ribbonWaits{150};
    // A scene begins, and ends with its scope: lamps and ribbon light up one after another, the words zoom as panels
    // do. With the last scene the light goes, unless `followed` says that something else comes next. The ribbon stays
    // dark a little longer than the lamps.
    void enter(rt::Scope& scene, const CelebrationLight& light, std::function<bool()> followed = {},
               rt::Millis darkRibbon = ribbonWaits);

    // Another light at once, as when one more lamp goes on.
    void shine(const CelebrationLight& light);
    // One lamp for itself, from 0 to 1: will it come on? The next light ends that.
    void setLampBrightness(int lamp, float light);
    // It has failed: the lamps go out one after another, what is said stands there in grey, and at last in red.
    void playFailure();
    const CelebrationLight& light() const { return light_; }
    // How much of the ribbon is lit, in shares of its width.
    void lightRibbon(float from, float to);

    // Words on the ribbon: in its middle, or on both sides of who stands there.
    struct Halves {
        float apart = 384;  // from the middle of the ribbon to that of a word
        float size = 88;
        float gap = 24;  // between letters
    };
    void setRibbonText(std::string_view word);
    void setRibbonText(std::string_view left, std::string_view right, const Halves& halves);
    void setRibbonText(std::string_view left, std::string_view right) { setRibbonText(left, right, Halves()); }
    void clearRibbonText() { write({}); }
    // The halves that are said strike the ribbon one after the other.
    void strike();

    // Something heavy has landed.
    void jolt();
    // Something precious has landed here.
    void flash(rt::Point at);
    void throwConfetti(rt::Point from) { throwConfetti(from, from); }
    void throwConfetti(rt::Point from, int bits) { papers_->burst(from, from, bits, light_); }
    // From both ends of something.
    void throwConfetti(rt::Point left, rt::Point right) { papers_->burst(left, right, light_.confetti, light_); }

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
    void write(std::vector<Word> words);
    void drawMarks(float left, float right);

    rt::DisplayObject &crowd_ = part("crowd"), &beam_ = part("beam"), &flash_ = part("flash");
    rt::Clip &rays_ = *find("rays"), &ribbon_ = clip("ribbon"), &words_ = clip("words");
    rt::DisplayObject &deep_ = part("ribbon/deep"), &edges_ = part("ribbon/edges");
    rt::Shape& marks_ = shape("ribbon/marks");
    std::vector<Lamp> lamps_;
    std::shared_ptr<ConfettiBurst> papers_ = rt::make<ConfettiBurst>();

    CelebrationLight light_;
    std::vector<Word> said_;
    std::shared_ptr<int> scene_ = std::make_shared<int>();  // each scene on the stage holds it too
    std::shared_ptr<void> news_;                            // what tasks tell waits until the light has gone
    float jolted_ = 0;                                      // downwards
    float lit_ = 0;                                         // of the ribbon, to either side
    rt::Scope lighting_, fading_, zooming_;
};

}  // namespace korvale
