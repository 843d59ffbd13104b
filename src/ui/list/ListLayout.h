#pragma once

#include "runtime/display/Geometry.h"

#include <optional>
#include <vector>

namespace korvale {

// The looks of a list: how it is laid out and what it does under a finger.
struct ListOptions {
    enum class Orientation { Vertical, Horizontal };
    enum class Align { Left, Centre, Right };

    Orientation orientation = Orientation::Vertical;
    int colNum = 1;     // entries side by side: columns of a list that goes down, rows of one that goes across
    float padding = 0;  // between lines
    std::optional<float> crossGap{};  // between the rows of a list that goes across; usually the padding
    Align align = Align::Centre;      // of a single column
    int pageColumns = 0;  // above 0, a list that goes across fills pages of so many columns, each row by row

    bool multiSelect = false;
    bool selectable = true;
    bool scrollEnabled = true;
    bool snaps = false;  // comes to rest on the beginning of a line
    bool pages = false;  // turns page by page, of as many lines as have room
    // The design ends with the list: what comes next is seen as well where the picture shows more.
    bool beyondDesign = false;
    bool showScrollBar = true;      // page dots, where the list goes across
    bool longTouchEnabled = false;  // an entry that is held for a moment can be carried away
};

// The places of a list's entries: lines one after another in the way that it scrolls.
class ListLayout {
public:
    ListLayout(const ListOptions& look, rt::Point viewport, rt::Point item);

    rt::Point item() const { return item_; }
    rt::Rect slot(int index) const;
    float length(int count) const;                 // of all entries, along the way
    float end(int count) const;                    // the last scroll position
    float positionOf(int index, int count) const;  // that brings an entry to the beginning
    // The entries in sight and about one more on either side, in order.
    std::vector<int> window(int count, float position) const;

    bool goesDown() const { return look_.orientation == ListOptions::Orientation::Vertical; }
    float along(rt::Point p) const { return goesDown() ? p.y : p.x; }
    float view() const { return along(viewport_); }
    float pitch() const { return pitch_; }  // from one line to the next
    int lines(int entries) const;           // that so many entries fill
    float foot() const;                     // under the rows of a list that goes across

    float pagePitch() const;  // from one page to the next
    // The nearest place where a line or a page begins; with `by` 1 or -1 the next one on that side.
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

// The run of a list that was let go.
struct Fling {
    float way;  // in the way of the finger
    double seconds;

    // From how far the finger went in the last `millis`; nothing for one that rested.
    static std::optional<Fling> of(float way, double millis);
};

}  // namespace korvale
