#pragma once

#include "data/tables/reading/TableDocument.h"
#include "runtime/base/Current.h"

namespace korvale {

// Base class of the managers of game tables. Tables are loaded at start-up and read-only afterwards; the account's
// progress belongs to the models of its Session. GameTables creates all managers; a test can create only those that it
// needs.
template <class T>
class TableManager : public rt::Current<T> {
public:
    static const T& instance() { return TableManager::current(); }

    // Passes a document to a reading function of the current manager.
    static void load(void (T::*reader)(const XmlElement& root), const XmlElement& root) {
        (TableManager::current().*reader)(root);
    }

protected:
    using rt::Current<T>::current;
};

}  // namespace korvale
