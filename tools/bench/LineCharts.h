#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace korvale::bench {

// Figures that grow by the day, drawn side by side as an SVG picture: one chart for each, with a curve for each of
// those who are compared.
class LineCharts {
public:
    LineCharts(std::vector<std::string> charts, int days) : charts_(std::move(charts)), days_(days) {}

    void begin(std::string name) { walks_.push_back({std::move(name), {}}); }
    void add(int day, std::vector<double> figures) { walks_.back().points.push_back({day, std::move(figures)}); }
    void write(const std::filesystem::path& file) const;

private:
    struct Point {
        int day;
        std::vector<double> figures;  // one for each chart
    };
    struct Series {
        std::string name;
        std::vector<Point> points;
    };

    std::string chart(std::size_t index, double x, double y) const;

    std::vector<std::string> charts_;
    int days_;
    std::vector<Series> walks_;
};

}  // namespace korvale::bench
