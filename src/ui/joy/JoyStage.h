#pragma once

#include "runtime/base/Scope.h"
#include "ui/joy/JoyLight.h"
#include "ui/joy/JoyPapers.h"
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
//     std::shared_ptr<JoyStage> stage_ = JoyStage::shared();
//     …
//     void onOpen() override {
//         stage_->say("升星", "成功");
//         stage_->enter(onStage_, JoyLight::quality(5));
//     }
class JoyStage : public BaseView {
public:
    static std::shared_ptr<JoyStage> shared();  // lives as long as anybody holds it
    JoyStage();

    static constexpr rt::Millis ribbonWaits{150};
    // A scene begins, and ends with its scope: lamps and ribbon light up one after another, the words zoom as panels
    // do. With the last scene the light goes, unless `followed` says that something else comes next. The ribbon stays
    // dark a little longer than the lamps.
    void enter(rt::Scope& scene, const JoyLight& light, std::function<bool()> followed = {},
               rt::Millis darkRibbon = ribbonWaits);

    // Another light at once, as when one more lamp goes on.
    void shine(const JoyLight& light);
    // One lamp for itself, from 0 to 1: will it come on? The next light ends that.
    void glimmer(int lamp, float light);
    // It has failed: the lamps go out one after another, what is said stands there in grey, and at last in red.
    void goOut();
    const JoyLight& light() const { return light_; }
    // How much of the ribbon is lit, in shares of its width.
    void lightRibbon(float from, float to);

    // Words on the ribbon: in its middle, or on both sides of who stands there.
    struct Halves {
        float apart = 384;  // from the middle of the ribbon to that of a word
        float size = 88;
        float gap = 24;  // between letters
    };
    void say(std::string_view word);
    void say(std::string_view left, std::string_view right, const Halves& halves);
    void say(std::string_view left, std::string_view right) { say(left, right, Halves()); }
    void hush() { write({}); }
    // The halves that are said strike the ribbon one after the other.
    void strike();

    // Something heavy has landed.
    void jolt();
    // Something precious has landed here.
    void flash(rt::Point at);
    void throwPapers(rt::Point from) { throwPapers(from, from); }
    void throwPapers(rt::Point from, int bits) { papers_->burst(from, from, bits, light_); }
    // From both ends of something.
    void throwPapers(rt::Point left, rt::Point right) { papers_->burst(left, right, light_.papers, light_); }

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
    std::shared_ptr<JoyPapers> papers_ = rt::make<JoyPapers>();

    JoyLight light_;
    std::vector<Word> said_;
    std::shared_ptr<int> scene_ = std::make_shared<int>();  // each scene on the stage holds it too
    std::shared_ptr<void> news_;                            // what tasks tell waits until the light has gone
    float jolted_ = 0;                                      // downwards
    float lit_ = 0;                                         // of the ribbon, to either side
    rt::Scope lighting_, fading_, zooming_;
};

}  // namespace korvale
