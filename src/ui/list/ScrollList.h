#pragma once

#include "ui/list/ScrollListBase.h"

#include <algorithm>
#include <concepts>
#include <functional>
#include <type_traits>
#include <utility>

namespace korvale {

// A scrolling list of entries. A function fills the row of each entry.
//
//     ScrollList<ItemCell, GoodsInfo, &GoodsInfo::id> goods_{
//         clip("listHolder"), {.colNum = 4, .padding = 15},
//         [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods)); }};
//     …
//     goods_.update(bag.goods());
//     goods_.clicked.connect(scope_, [this](int i) { showTips(goods_[i]); });
//
// Rows without a class of their own are BaseViews, created from the name of their skin:
//
//     ScrollList<BaseView, MailInfo, &MailInfo::id> mails_{
//         clip("listHolder"), {}, rowSkin, [](BaseView& row, const MailInfo& mail) { … }};
//
// `key` identifies an entry even if its other fields change. Entries may be records or pointers to them. Without a key,
// equal entries are the same.
template <std::derived_from<BaseView> Row, class Entry, auto key = std::identity{}>
class ScrollList final : public ScrollListBase {
public:
    using Key = std::remove_cvref_t<std::invoke_result_t<decltype(key), const Entry&>>;
    using Make = std::function<std::unique_ptr<Row>()>;

    // `fill` takes a row, its entry and, optionally, a ListRowState.
    template <class Fill>
    ScrollList(Skin holder, ListOptions look, Make make, Fill fill) : ScrollListBase(std::move(holder), look) {
        makeRow_ = [make = std::move(make)]() -> std::unique_ptr<BaseView> { return make(); };
        fillRow_ = [this, fill = std::move(fill)](BaseView& row, ListRowState place) {
            const Entry& entry = data_[std::size_t(place.index)];
            if constexpr (std::is_invocable_v<Fill, Row&, const Entry&, ListRowState>)
                fill(static_cast<Row&>(row), entry, place);
            else
                fill(static_cast<Row&>(row), entry);
        };
    }
    template <class Fill>
    ScrollList(Skin holder, ListOptions look, const char* rowSkin, Fill fill)
        : ScrollList(std::move(holder), look, Make([rowSkin] { return std::make_unique<Row>(rowSkin); }),
                     std::move(fill)) {}
    template <class Fill>
    ScrollList(Skin holder, ListOptions look, Fill fill)
        : ScrollList(std::move(holder), look, Make([] { return std::make_unique<Row>(); }), std::move(fill)) {}

    const std::vector<Entry>& data() const { return data_; }
    const Entry& operator[](int index) const { return data_.at(std::size_t(index)); }

    // Replaces the entries: scrolls to the first one, and selects it in a single-selection list.
    void setData(std::vector<Entry> data) { replace(std::move(data), &ScrollList::reset); }
    // Updates the entries; scroll position and selection are kept.
    void update(std::vector<Entry> data) { replace(std::move(data), &ScrollList::updated); }
    void clean() {  // shows the skeleton until the entries are loaded
        setData({});
        markNotLoaded();
    }

    // Replaces the entry with the same key, if there is one.
    void setEntry(Entry entry) {
        if (const int index = indexOf(keyOf(entry)); index >= 0) setEntry(index, std::move(entry));
    }
    void setEntry(int index, Entry entry) {
        keys_.at(std::size_t(index)) = keyOf(entry);
        data_[std::size_t(index)] = std::move(entry);
        refreshIndex(index);
    }

    void add(Entry entry, int index = -1, bool scrollToEnd = true) {
        if (index < 0) index = count();
        require(index <= count(), "索引超出范围");
        keys_.insert(keys_.begin() + index, keyOf(entry));
        data_.insert(data_.begin() + index, std::move(entry));
        inserted(index, scrollToEnd);
    }
    void removeIndex(int index) {
        require(index >= 0 && index < count(), "索引超出范围");
        keys_.erase(keys_.begin() + index);
        data_.erase(data_.begin() + index);
        removed(index);
    }
    void remove(const Entry& entry) {
        const int index = indexOf(keyOf(entry));
        require(index >= 0, "没有找到相关 data");
        removeIndex(index);
    }

    // Returns the first entry with this key; -1: none.
    using ScrollListBase::indexOf;
    int indexOf(const Key& wanted) const {
        const auto at = std::ranges::find(keys_, wanted);
        return at == keys_.end() ? -1 : int(at - keys_.begin());
    }
    // Also scrolls to the entry. Returns false if there is no entry with this key.
    bool select(const Key& wanted) {
        const int index = indexOf(wanted);
        if (index < 0) return false;
        selectIndex(index);
        showIndex(index);
        return true;
    }
    // The entry selected last; null: none.
    const Entry* selected() const { return selectedIndex() < 0 ? nullptr : &(*this)[selectedIndex()]; }
    std::vector<Entry> selectedData() const {
        std::vector<Entry> entries;
        for (const int index : selection()) entries.push_back(data_[std::size_t(index)]);
        return entries;
    }
    Row* rowAt(int index) const { return static_cast<Row*>(ScrollListBase::rowAt(index)); }

private:
    static Key keyOf(const Entry& entry) { return std::invoke(key, entry); }

    void replace(std::vector<Entry> data, void (ScrollListBase::*follow)(int, const IndexMap&)) {
        data_ = std::move(data);
        std::vector<Key> keys;
        for (const Entry& entry : data_) keys.push_back(keyOf(entry));
        const std::vector<Key> before = std::exchange(keys_, std::move(keys));
        (this->*follow)(int(data_.size()), [&](int index) {
            if constexpr (std::equality_comparable<Key>) {
                const auto at = std::size_t(index);
                return at < keys_.size() && keys_[at] == before[at] ? index : indexOf(before[at]);
            } else {
                return -1;
            }
        });
    }

    std::vector<Entry> data_;
    // Copies, because the records that entries point to may be destroyed before the next update.
    std::vector<Key> keys_;
};

}  // namespace korvale
