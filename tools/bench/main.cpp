/*
 * Runs the benchmarks and offers them their clocks, memory figures and timing loops. An Area
 * enters itself into a shared list when it is constructed, which happens for the static ones
 * before main() starts. main() then runs those whose name contains its first argument, and they
 * report through print().
 */
#include "tools/bench/Bench.h"

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <deque>
#include <fstream>
#include <sstream>
#include <string_view>

namespace korvale::bench {
namespace {

// The list is local to the function because static objects of different files are constructed in
// no fixed order: the first Area to register creates it.
std::vector<const Area*>& known() {
    static std::vector<const Area*> list;
    return list;
}

double millis(clockid_t clock) {
    timespec used;
    clock_gettime(clock, &used);
    return double(used.tv_sec) * 1e3 + double(used.tv_nsec) / 1e6;
}

}  // namespace

Area::Area(std::string title, std::function<void()> work) : name(std::move(title)), run(std::move(work)) {
    // Only the address is kept, so an Area has to outlive the use of the list and stay where it
    // is.
    known().push_back(this);
}

const std::vector<const Area*>& areas() {
    return known();
}

void time(const std::string& what, const std::function<void()>& work) {
    std::vector<double> runs;
    // Work of 300 ms has used up the 500 ms after two runs but still gets its third.
    for (const double end = processorMillis() + 500; processorMillis() < end || runs.size() < 3;) {
        const double start = processorMillis();
        work();
        runs.push_back(processorMillis() - start);
    }
    // Disturbances only lengthen a run, so the shortest runs count.
    std::ranges::sort(runs);
    // With fewer than ten runs this is the shortest one; with 250 it is the 26th shortest.
    print(what, runs[runs.size() / 10], "ms");
}

double processorMillis() {
    // Counts all threads of the process, so work handed to helper threads is included.
    return millis(CLOCK_PROCESS_CPUTIME_ID);
}

double threadMillis() {
    return millis(CLOCK_THREAD_CPUTIME_ID);
}

double residentMegabytes() {
    std::ifstream sizes("/proc/self/statm");
    // The file counts in pages: first the whole address space, then the resident part.
    double all = 0, resident = 0;
    sizes >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

double driverMegabytes() {
    std::ifstream maps("/proc/self/smaps");
    bool driver = false;
    double kilobytes = 0;
    for (std::string line, word; std::getline(maps, line);) {
        std::istringstream words(line);
        words >> word;
        // A mapping starts with an address range, while the lines of its figures start with a word
        // such as "Rss:". The flag thus holds until the next range.
        if (!word.ends_with(':'))  // the next mapping
            driver = line.find("libLLVM") != line.npos || line.find("/dri/") != line.npos;
        else if (double size = 0; driver && word == "Rss:" && words >> size)
            kilobytes += size;
    }
    return kilobytes * 1024 / 1e6;
}

void timeDrawing(const std::string& what, const std::function<void()>& work) {
    constexpr int frames = 31, maxRuns = 60;
    // Warms up caches and lazily built state before anything is measured.
    for (int i = 0; i < 200; ++i) work();
    std::deque<double> medians;
    for (int run = 0; run < maxRuns; ++run) {
        std::vector<double> times;
        for (int i = 0; i < frames; ++i) {
            const double start = processorMillis();
            work();
            times.push_back(processorMillis() - start);
        }
        std::ranges::nth_element(times, times.begin() + frames / 2);
        medians.push_back(times[frames / 2]);
        if (medians.size() < 5) continue;
        std::deque<double> sorted = medians;
        std::ranges::sort(sorted);
        // The last five medians may differ by a tenth: 5.0 to 5.4 ms passes, as the limit is 5.5,
        // and the middle one is printed. Otherwise the oldest makes room for another run.
        if (sorted.back() <= sorted.front() * 1.1) return print(what, sorted[2], "ms");
        medians.pop_front();
    }
    print(what + ", unsteady", medians.back(), "ms");
}

void print(const std::string& what, double value, const std::string& unit) {
    fmt::print("  {:<56} {:>12.3f} {}\n", what, value, unit);
}

}  // namespace korvale::bench

int main(int count, char** words) {
    using korvale::bench::areas;
    // Without an argument the text is empty, and since every name contains it, all areas run.
    const std::string_view wanted = count > 1 ? words[1] : "";
    const auto isWanted = [&](const auto* area) { return area->name.find(wanted) != std::string::npos; };
    if (std::ranges::none_of(areas(), isWanted)) {  // such as --help
        fmt::print("korvale-bench [NAME]: runs the benchmarks whose names contain NAME, or all:\n");
        for (const auto* area : areas()) fmt::print("  {}\n", area->name);
        return wanted == "--help" ? 0 : 1;
    }
    for (const auto* area : areas())
        if (isWanted(area)) {
            fmt::print("{}\n", area->name);
            area->run();
        }
}
