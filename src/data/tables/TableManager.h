#pragma once

namespace korvale {

// A manager of game tables: one for the run, filled at start-up and only read afterwards. Tests may make their own.
template <class T>
class TableManager {
public:
    static T& instance() {
        static T one;
        return one;
    }
};

}  // namespace korvale
