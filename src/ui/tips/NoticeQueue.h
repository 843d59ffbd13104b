#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <vector>

namespace korvale {

// Texts that wait for the notice line. The one that plays is never passed by what matters more; what matters no more
// than it comes at once and ends it after its running pass. In a lively world the newest ones are enough.
class NoticeQueue {
public:
    static constexpr std::size_t most = 20;
    static constexpr int maxPasses = 5;

    void add(const std::string& markup, int times, int priority);
    const std::string* play();  // the text that passes next; null: there is none
    void endPass();

    bool isPlaying() const { return playing_ >= 0; }
    std::vector<std::string> texts() const;

private:
    struct Notice {
        std::string markup;
        int priority;
        int number;  // in the order of coming
    };
    void forgetOldest();

    std::vector<Notice> notices_;
    std::map<std::string, int> passes_;  // that each text has left
    int playing_ = -1, added_ = 0;
};

}  // namespace korvale
