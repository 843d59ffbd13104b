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

// A carousel of cards. The middle one is selected, and shown in full size and brightness; the others get smaller and
// darker towards the ends. Only visible cards exist.
//
//     HDisplayObjectList icons_{clip("iconHolder"), {640, 120}};
//     icons_.show(int(paths.size()), [this](int i) { return makeIcon(paths[i]); });
class HDisplayObjectList {
public:
    // Creates the card of an entry. For views, use cardOf(view).
    using MakeCard = std::function<std::shared_ptr<rt::DisplayObject>(int index)>;

    HDisplayObjectList(rt::Container& holder, rt::Point size);  // removes the children of `holder`
    ~HDisplayObjectList();

    enum class Align { Top, Middle, Bottom };
    struct Look {
        int pageSize = 5;  // visible cards
        float padding = 10, minScale = 0.6f, minBrightness = 0.4f;
        bool brightnessEnabled = true, fadeEnabled = false, showPageDots = true;
        Align align = Align::Middle;
        PageDots dots{};
    };
    Look look;                  // set before show()
    bool scrollEnabled = true;  // if not, drags and taps are ignored

    void show(int count, MakeCard make);  // replaces all cards
    void clean() { show(0, {}); }
    void refresh();
    int count() const { return count_; }
    rt::DisplayObject* card(int index) const;  // null: not visible

    int centerIndex() const;  // -1: no cards
    void centerOnIndex(int index, bool animated = true);
    void next() { step(1); }
    void prev() { step(-1); }
    bool isMoving() const;

    rt::Signal<int> clickItem;  // a card was tapped; the list doesn't scroll to it
    rt::Signal<> changeItem;    // emitted in the frame after the list has stopped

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
    std::map<int, std::shared_ptr<rt::DisplayObject>> cards_;  // the visible ones
    rt::Point slot_;                                           // the size of a card
    float position_ = 0;                                       // what is in the middle: index times card width
    float dragOrigin_ = 0;                                     // `position_` at the press
    int tapped_ = -1;
    Drag drag_;
    CallLater change_;
    rt::Scope scope_;
};

// Wraps a view as a card, which owns the view.
template <class View>
std::shared_ptr<rt::DisplayObject> cardOf(std::shared_ptr<View> view) {
    rt::DisplayObject* shown = &view->content();
    return {std::move(view), shown};
}

}  // namespace korvale
