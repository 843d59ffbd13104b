#pragma once

#include "runtime/base/Current.h"

namespace korvale {

// A manager of game tables: filled at start-up, only read afterwards, found by instance().
// GameTables puts up one of each; a test may put up just what it needs.
template <class T>
class TableManager : public rt::Current<T> {
public:
    static T& instance() { return TableManager::current(); }
};

}  // namespace korvale
