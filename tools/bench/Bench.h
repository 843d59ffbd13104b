#pragma once

#include <functional>
#include <string>
#include <vector>

namespace korvale::bench {

// Measures one area. A file declares one at namespace level; `korvale-bench NAME` runs those whose name
// contains NAME.
struct Area {
    Area(std::string name, std::function<void()> run);

    std::string name;
    std::function<void()> run;
};

const std::vector<const Area*>& areas();

// Runs the work again and again for a while and prints the processor time of one that wasn't disturbed.
void time(const std::string& what, const std::function<void()>& work);
// The same for frames with pixels: the median, once those of five runs in a row lie within a tenth. A software driver
// goes on compiling programs for a hundred and more frames.
void timeDrawing(const std::string& what, const std::function<void()>& work);

// Of all threads: software drawing has several. And of this one alone.
double processorMillis();
double threadMillis();
double residentMegabytes();
double driverMegabytes();  // of that, the program files of the driver that draws in software

void print(const std::string& what, double value, const std::string& unit);

}  // namespace korvale::bench
