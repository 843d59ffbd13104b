#pragma once

#include "ui/control/HButton.h"
#include "ui/list/ScrollListBase.h"

namespace korvale {

// Two buttons that scroll a list by a page or, if it has none, by a line. At either end of the list, the button in that
// direction is hidden.
//
//     PageArrows arrows_{goods_, clip("btnLeft"), clip("btnRight")};
class PageArrows {
public:
    PageArrows(ScrollListBase& list, Skin back, Skin on) : back_(std::move(back)), on_(std::move(on)) {
        back_.clicked.connect(scope_, [&list] { list.scrollPrev(); });
        on_.clicked.connect(scope_, [&list] { list.scrollNext(); });
        list.layoutChanged.connect(scope_, [this, &list] {
            back_.setVisible(!list.isAtStart());
            on_.setVisible(!list.isAtEnd());
        });
    }

private:
    HButton back_, on_;
    rt::Scope scope_;
};

}  // namespace korvale
