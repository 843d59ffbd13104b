#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace korvale::bench {

// Line charts of values by day, side by side in one SVG file. Each chart has one curve for each series.
class LineCharts {
public:
    LineCharts(std::vector<std::string> charts, int days) : charts_(std::move(charts)), days_(days) {}

    void begin(std::string name) { walks_.push_back({std::move(name), {}}); }
    void add(int day, std::vector<double> figures) { walks_.back().points.push_back({day, std::move(figures)}); }
    void write(const std::filesystem::path& file) const;

private:
    struct Point {
        int day;
        std::vector<double> figures;  // one value for each chart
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
