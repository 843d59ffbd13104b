#pragma once

#include <cstddef>
#include <deque>
#include <functional>
#include <map>
#include <utility>

namespace korvale {

// The rows of a game table by key, in file order. Pointers to rows stay valid until the table is destroyed.
template <class K, class R>
class Table {
public:
    // If the key exists, the new row replaces the old one at its position.
    R& put(K key, R row) {
        const auto [at, fresh] = index_.try_emplace(std::move(key), rows_.size());
        if (fresh) return rows_.emplace_back(std::move(row));
        return rows_[at->second] = std::move(row);
    }

    template <class Key>
    const R* find(const Key& key) const {
        const auto at = index_.find(key);
        return at == index_.end() ? nullptr : &rows_[at->second];
    }
    template <class Key>
    R* find(const Key& key) {
        return const_cast<R*>(std::as_const(*this).find(key));
    }

    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }
    std::size_t size() const { return rows_.size(); }
    bool empty() const { return rows_.empty(); }

private:
    std::deque<R> rows_;
    std::map<K, std::size_t, std::less<>> index_;
};

}  // namespace korvale
