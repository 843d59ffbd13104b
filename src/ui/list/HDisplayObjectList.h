#pragma once

#include "runtime/display/Container.h"
#include "runtime/display/Shape.h"
#include "ui/list/Drag.h"
#include "ui/list/PageDots.h"
#include "ui/view/CallLater.h"

#include <algorithm>
#include <functional>
#include <map>
#include <memory>

namespace korvale {

// A row of cards to choose from: the middle one is chosen and stands in full size and light, the others shrink and
// darken towards the ends. Only cards that can be seen exist.
//
//     HDisplayObjectList icons_{clip("iconHolder"), {640, 120}};
//     icons_.show(int(paths.size()), [this](int i) { return makeIcon(paths[i]); });
class HDisplayObjectList {
public:
    // Makes the card of an entry. A view gives itself with cardOf(view).
    using MakeCard = std::function<std::shared_ptr<rt::DisplayObject>(int index)>;

    HDisplayObjectList(rt::Container& holder, rt::Point size);  // what the holder held goes
    ~HDisplayObjectList();

    enum class Align { Top, Middle, Bottom };
    struct Look {
        int pageSize = 5;  // cards that fill the width
        float padding = 10, minScale = 0.6f, minBrightness = 0.4f;
        bool brightnessEnabled = true, fadeEnabled = false, showPageDots = true;
        Align align = Align::Middle;
        PageDots dots{};
    };
    Look look;                  // set before the entries
    bool scrollEnabled = true;  // otherwise a finger neither moves nor taps

    void show(int count, MakeCard make);  // in place of all that was shown
    void clean() { show(0, {}); }
    void refresh();
    int count() const { return count_; }
    rt::DisplayObject* card(int index) const;  // null while it isn't seen

    int centerIndex() const;  // -1: nothing is shown
    void centerOnIndex(int index, bool animated = true);
    void next() { step(1); }
    void prev() { step(-1); }
    bool isMoving() const;

    rt::Signal<int> clickItem;  // a card was tapped; nothing moves unless the screen says so
    rt::Signal<> changeItem;    // the row has come to rest, on the next frame

private:
    float end() const { return slot_.x * float(std::max(0, count_ - 1)); }
    int nearest(float position) const;
    void press();
    void follow();
    void release();
    void step(int by);
    void glideTo(int index, double duration);
    void keepVisible();
    void layOut();

    rt::Point size_;
    std::shared_ptr<rt::Container> row_ = rt::make<rt::Container>();
    std::shared_ptr<rt::Shape> dots_ = rt::make<rt::Shape>();
    MakeCard make_;
    int count_ = 0;
    std::map<int, std::shared_ptr<rt::DisplayObject>> cards_;  // those that can be seen
    rt::Point slot_;                                           // the size of a card
    float position_ = 0;    // of what stands in the middle: each card takes the width of one
    float dragOrigin_ = 0;  // where it was when the finger came
    int tapped_ = -1;
    Drag drag_;
    CallLater change_;
    rt::Scope scope_;
};

// The card that a view is, which lives as long as it is seen.
template <class View>
std::shared_ptr<rt::DisplayObject> cardOf(std::shared_ptr<View> view) {
    rt::DisplayObject* shown = &view->content();
    return {std::move(view), shown};
}

}  // namespace korvale
