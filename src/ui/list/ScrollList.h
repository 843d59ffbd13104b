#pragma once

#include "ui/list/ScrollListBase.h"

#include <algorithm>
#include <concepts>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace korvale {

// A list of entries that scrolls, each shown by a row that a function fills.
//
//     ScrollList<ItemCell, GoodsInfo> goods_{clip("listHolder"), {.colNum = 4, .padding = 15},
//                                            [](ItemCell& cell, const GoodsInfo& goods) { cell.show(awardLook(goods));
//                                            }};
//     …
//     goods_.setData(bag.goods());
//     goods_.clicked.connect(scope_, [this](int i) { showTips(goods_.data()[i]); });
//
// Rows over a plain skin are BaseViews, made from the skin's class name:
//
//     ScrollList<BaseView, MailInfo> mails_{clip("listHolder"), {}, rowSkin, [](BaseView& row, …) { … }};
template <std::derived_from<BaseView> Row, class Entry>
class ScrollList final : public ScrollListBase {
public:
    using Make = std::function<std::unique_ptr<Row>()>;

    // `fill` takes a row, its entry and, if it wants, a ListPlace.
    template <class Fill>
    ScrollList(Skin holder, ListLook look, Make make, Fill fill) : ScrollListBase(std::move(holder), look) {
        makeRow_ = [make = std::move(make)]() -> std::unique_ptr<BaseView> { return make(); };
        fillRow_ = [this, fill = std::move(fill)](BaseView& row, ListPlace place) {
            const Entry& entry = data_[std::size_t(place.index)];
            if constexpr (std::is_invocable_v<Fill, Row&, const Entry&, ListPlace>)
                fill(static_cast<Row&>(row), entry, place);
            else
                fill(static_cast<Row&>(row), entry);
        };
    }
    template <class Fill>
    ScrollList(Skin holder, ListLook look, const char* rowSkin, Fill fill)
        : ScrollList(std::move(holder), look, Make([rowSkin] { return std::make_unique<Row>(rowSkin); }),
                     std::move(fill)) {}
    template <class Fill>
    ScrollList(Skin holder, ListLook look, Fill fill)
        : ScrollList(std::move(holder), look, Make([] { return std::make_unique<Row>(); }), std::move(fill)) {}

    const std::vector<Entry>& data() const { return data_; }
    // Begins anew: at the first entry, which is selected where only one can be.
    void setData(std::vector<Entry> data) {
        data_ = std::move(data);
        reset(int(data_.size()));
    }
    void clean() { setData({}); }
    void setEntry(int index, Entry entry) {
        data_.at(std::size_t(index)) = std::move(entry);
        refreshIndex(index);
    }

    void add(Entry entry, int index = -1, bool scrollToEnd = true) {
        if (index < 0) index = int(data_.size());
        data_.insert(data_.begin() + index, std::move(entry));
        inserted(index, scrollToEnd);
    }
    void removeIndex(int index) {
        data_.erase(data_.begin() + index);
        removed(index);
    }
    // Its first one.
    void remove(const Entry& entry) {
        const auto at = std::ranges::find(data_, entry);
        if (at == data_.end()) throw std::logic_error("没有找到相关 data");
        removeIndex(int(at - data_.begin()));
    }

    std::vector<Entry> selectedData() const {
        std::vector<Entry> entries;
        for (const int index : selection()) entries.push_back(data_[std::size_t(index)]);
        return entries;
    }
    Row* rowAt(int index) const { return static_cast<Row*>(ScrollListBase::rowAt(index)); }

private:
    std::vector<Entry> data_;
};

}  // namespace korvale
