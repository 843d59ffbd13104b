/*
 * Shows the current page at the foot of a list in one of two forms. draw() clears the shape, works
 * out the spacing and chooses between dots and a number, while writePages() fills or empties the
 * text field, so that neither form is left behind when the other takes over.
 */
#include "ui/list/PageDots.h"

#include "data/ThemeColour.h"
#include "runtime/display/Container.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {

void writePages(rt::Container& list, std::string_view words, rt::Point foot) {
    constexpr float numberHeight = 24;
    auto* field = list.findAs<rt::TextField>("pageTxt");
    if (!field) {
        if (words.empty()) return;
        const rt::TextStyle style{.size = 18, .colour = {themeColour("text2")}, .align = rt::Align::Centre};
        field = &list.add(rt::make<rt::TextField>(style, rt::Point{foot.x, numberHeight}));
        field->setName("pageTxt");
        field->setInteractive(false);
    }
    field->setText(words);
    field->setY(foot.y - numberHeight);
}

}  // namespace

void PageDots::draw(rt::Container& list, rt::Shape& dots, rt::Point viewport, int pages, int page) const {
    dots.clear();
    // The dots move closer together to fit: on a width of 192, 10 pages get a step of 180 / 9 =
    // 20, but 16 pages would get 12, below minStep, so the number appears.
    const float step = pages > 1 ? std::min(maxStep, (viewport.x - 2 * radius) / float(pages - 1)) : maxStep;
    const bool tooMany = pages > maxDots || step < minStep;
    writePages(list, tooMany ? fmt::format("{}/{}", page + 1, pages) : "", viewport);
    if (tooMany) return;
    const float row = float(pages - 1) * step + 2 * radius;
    rt::Point at{(viewport.x - row) / 2 + radius, viewport.y - 2 * radius};
    for (int i = 0; i < pages; ++i, at.x += step) dots.circle(at, radius, i == page ? current : other);
}

}  // namespace korvale
