#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

namespace korvale {

// The notices for the scrolling line, by priority. A new one never interrupts the running pass, but may replace its
// notice afterwards. Beyond maxNotices the oldest is dropped.
class NoticeQueue {
public:
    static constexpr std::size_t maxNotices = 20;

    void add(const std::string& markup, int times, int priority);
    const std::string* play();  // the next text to show; null: none
    void endPass();

    bool isPlaying() const { return playing_ >= 0; }
    std::vector<std::string> texts() const;

private:
    struct Notice {
        std::string markup;
        int priority;
        int number;  // order of arrival
    };
    void dropOldest();

    std::vector<Notice> notices_;
    std::map<std::string, int> passes_;  // remaining passes of each text
    int playing_ = -1, added_ = 0;
};

}  // namespace korvale
