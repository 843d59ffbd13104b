#pragma once

#include "runtime/display/Geometry.h"

#include <optional>
#include <vector>

namespace korvale {

// Layout and behaviour of a list.
struct ListOptions {
    enum class Orientation { Vertical, Horizontal };
    enum class Align { Left, Centre, Right };

    Orientation orientation = Orientation::Vertical;
    int colNum = 1;                   // entries per line: columns of a vertical list, rows of a horizontal one
    float padding = 0;                // between lines
    std::optional<float> crossGap{};  // between the rows of a horizontal list; `padding` by default
    Align align = Align::Centre;      // of a single column
    int pageColumns = 0;  // if above 0, a horizontal list has pages with this many columns, which are filled row by row

    bool multiSelect = false;
    bool selectable = true;
    bool scrollEnabled = true;
    bool snaps = false;  // stops at the start of a line
    bool pages = false;  // scrolls by pages, each with as many lines as fit
    // For lists that end at the edge of the design: on larger screens, also shows the entries beyond it.
    bool beyondDesign = false;
    bool showScrollBar = true;      // page dots, if the list is horizontal
    bool longTouchEnabled = false;  // an entry can be dragged out of the list after a long touch
};

// Computes the positions of a list's entries, in lines along the scroll direction.
class ListLayout {
public:
    ListLayout(const ListOptions& look, rt::Point viewport, rt::Point item);

    rt::Point item() const { return item_; }
    rt::Rect slot(int index) const;
    float length(int count) const;                 // of all entries, in the scroll direction
    float end(int count) const;                    // the maximum scroll position
    float positionOf(int index, int count) const;  // the scroll position that shows this entry first
    // The indices of all visible entries and about one line more on either side, sorted.
    std::vector<int> window(int count, float position) const;

    bool goesDown() const { return look_.orientation == ListOptions::Orientation::Vertical; }
    float along(rt::Point p) const { return goesDown() ? p.y : p.x; }
    float view() const { return along(viewport_); }
    float pitch() const { return pitch_; }  // distance between the starts of two lines
    int lines(int entries) const;           // number of lines that the entries fill
    float foot() const;                     // the lower edge of the rows in a horizontal list

    float pagePitch() const;  // distance between the starts of two pages
    // Returns the nearest start of a line or page; with `by` 1 or -1, the next or previous one.
    float stop(float position, int by, int count) const;
    int pages(int count) const;
    int pageAt(float position, int count) const;

private:
    int lineOf(int index) const;

    ListOptions look_;
    rt::Point viewport_, item_;
    float pitch_;
    int pageColumns_;  // 0: no pages
};

// The movement of a list after a flick: how far and how long it decelerates.
struct Fling {
    float way;  // distance, in the direction of the finger
    double seconds;

    // `way` is the finger's distance in the last `millis`. Returns nothing if the finger was too slow.
    static std::optional<Fling> of(float way, double millis);
};

}  // namespace korvale
