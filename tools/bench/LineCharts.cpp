/*
 * Writes the collected series as one SVG picture, built up as text. chart() draws one value of all
 * series into a group at a given position, and write() sets the groups in rows of three, adds a
 * legend and wraps the result in the svg element. A series must be started with begin() before
 * add() can append points to it.
 */
#include "tools/bench/LineCharts.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>

namespace korvale::bench {
namespace {

// There is one colour for each series, taken with at(), so a fourth series would throw an
// exception.
constexpr std::array colours{"#2BD98A", "#66D9FF", "#FFC63A"};
constexpr int inRow = 3;
// Three charts with their gaps and margins make the picture 2 * 24 + 3 * 288 + 2 * 24 = 960 units
// wide.
constexpr double width = 288, height = 170, gapX = 24, gapY = 56, margin = 24, titleRoom = 40;

// Rounds up to a number with one significant digit.
double roundUp(double figure) {
    // Figures below 1 are treated as 1, which avoids the logarithm of zero and keeps the result at
    // 1 or more, so chart() can divide by it. For 230 the power of ten is 100 and the first step
    // that fits is 3, giving 300. For 850 no step fits, and the result is 1000.
    const double ten = std::pow(10, std::floor(std::log10(std::max(figure, 1.0))));
    for (const double step : {1.0, 1.5, 2.0, 3.0, 4.0, 6.0, 8.0})
        if (figure <= step * ten) return step * ten;
    return 10 * ten;
}

std::string shortly(double figure) {
    return figure >= 1e6   ? fmt::format("{:g}M", figure / 1e6)
           : figure >= 1e4 ? fmt::format("{:g}k", figure / 1e3)
                           : fmt::format("{:g}", figure);
}

}  // namespace

std::string LineCharts::chart(std::size_t index, double x, double y) const {
    // The highest value is sought over all series, so the curves of a chart share one scale that
    // starts at 0.
    double highest = 0;
    for (const Series& walk : walks_)
        for (const Point& point : walk.points) highest = std::max(highest, point.figures[index]);
    const double top = roundUp(highest);
    std::string svg = fmt::format(
        "<g transform='translate({},{})'><text y='-10' font-size='15' fill='#F4F7FA'>{}</text>"
        "<rect width='{}' height='{}' rx='8' fill='#0D1C2A'/>",
        x, y, charts_[index], width, height);
    for (const double part : {0.5, 1.0})
        svg += fmt::format("<path d='M0 {0}H{1}' stroke='#fff' stroke-opacity='.14'/><text x='6' y='{2}'>{3}</text>",
                           height * (1 - part), width, height * (1 - part) + 14, shortly(top * part));
    // With 30 days, day 10 stands at 288 * 10 / 30 = 96.
    for (const int day : {10, 20})
        svg += fmt::format("<text x='{}' y='{}' text-anchor='middle'>day {}</text>", width * day / days_, height + 16,
                           day);
    for (std::size_t i = 0; i < walks_.size(); ++i) {
        std::string line;
        for (const Point& point : walks_[i].points)
            line += fmt::format("{:.0f},{:.0f} ", width * point.day / days_, height * (1 - point.figures[index] / top));
        svg += fmt::format("<polyline points='{}' fill='none' stroke='{}' stroke-width='2.5'/>", line, colours.at(i));
    }
    return svg + "</g>\n";
}

void LineCharts::write(const std::filesystem::path& file) const {
    // Rounds the division up: seven charts need (7 + 2) / 3 = 3 rows.
    const auto rows = (charts_.size() + inRow - 1) / inRow;
    std::string charts;
    for (std::size_t i = 0; i < charts_.size(); ++i)
        charts += chart(i, margin + double(i % inRow) * (width + gapX),
                        margin + titleRoom / 2 + double(i / inRow) * (height + gapY));
    // The legend uses the free space of the last row.
    const double x = margin + double(charts_.size() % inRow) * (width + gapX);
    const double y = margin + titleRoom / 2 + double(rows - 1) * (height + gapY);
    for (std::size_t i = 0; i < walks_.size(); ++i)
        charts += fmt::format(
            "<path d='M{0} {1}h20' stroke='{2}' stroke-width='4'/><text x='{3}' y='{4}' font-size='13' "
            "fill='#F4F7FA'>{5}</text>\n",
            x, y + 60 + double(i) * 28, colours.at(i), x + 28, y + 65 + double(i) * 28, walks_[i].name);
    // The stream is a temporary, so the file is closed at the end of this statement.
    std::ofstream(file) << fmt::format(
        "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 {0} {1}' font-family='sans-serif' font-size='11' "
        "fill='#B9C7D3'>\n<rect width='100%' height='100%' fill='#0A1622'/>\n{2}</svg>\n",
        2 * margin + inRow * width + (inRow - 1) * gapX, 2 * margin + double(rows) * (height + gapY) - 10, charts);
}

}  // namespace korvale::bench
