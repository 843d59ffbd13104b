#pragma once

#include "data/tables/reading/TableDocument.h"
#include "runtime/base/Current.h"

namespace korvale {

// A manager of game tables, found by instance(). Tables are filled at start-up and only read afterwards: what an
// account has reached is kept by the models of its Session.
// GameTables puts up one of each; a test may put up just what it needs.
template <class T>
class TableManager : public rt::Current<T> {
public:
    static const T& instance() { return TableManager::current(); }

    // Hands a document to one of the manager's readers.
    static void load(void (T::*reader)(const XmlElement& root), const XmlElement& root) {
        (TableManager::current().*reader)(root);
    }

protected:
    using rt::Current<T>::current;
};

}  // namespace korvale
