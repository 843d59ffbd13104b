#pragma once

#include <functional>
#include <string>
#include <vector>

namespace korvale::bench {

// A benchmark. A file defines one at namespace level; `korvale-bench NAME` runs those whose names contain NAME.
struct Area {
    Area(std::string name, std::function<void()> run);

    std::string name;
    std::function<void()> run;
};

const std::vector<const Area*>& areas();

// Runs the work repeatedly and prints the processor time of an undisturbed run.
void time(const std::string& what, const std::function<void()>& work);
// The same for frames that are rendered: prints the median of five consecutive runs that differ by less than a tenth. A
// software driver compiles GPU programs during the first hundred frames and more.
void timeDrawing(const std::string& what, const std::function<void()>& work);

// The processor time of all threads, including software rendering; and of the calling thread alone.
double processorMillis();
double threadMillis();
double residentMegabytes();
double driverMegabytes();  // the part of the memory that is code of the software renderer

void print(const std::string& what, double value, const std::string& unit);

}  // namespace korvale::bench
