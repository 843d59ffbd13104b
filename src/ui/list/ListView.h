#pragma once

#include "ui/list/ScrollView.h"
#include "ui/view/BaseView.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace korvale {

// A scrolling list whose rows may differ in kind and length. Only visible rows exist. For rows of equal size or for
// selections, use ScrollList.
//
//     ListView news_{part("holder"), {918, 530}};
//     news_.registerRow<MatchRow>("match", [this](MatchRow& row, int i) { row.show(entries_[i]); });
//     news_.setRows({{.length = 133, .kind = "match"}, …});
class ListView : public ScrollView {
public:
    struct Row {
        float length = 0;  // in the scroll direction
        std::string kind = "__Default";
        std::string key = {};  // identifies the row, so that it stays selected after setRows(); empty: its index does
    };

    using ScrollView::ScrollView;

    // `made` is called once for each new row object, which then shows different rows in turn.
    template <class View>
    void registerRow(const std::string& kind, std::function<void(View&, int index)> fill,
                     std::function<void(View&)> made = {}) {
        kinds_[kind] = {[made = std::move(made)] {
                            auto row = std::make_unique<View>();
                            if (made) made(*row);
                            return row;
                        },
                        [fill = std::move(fill)](BaseView& row, int index) { fill(static_cast<View&>(row), index); }};
    }

    // Objects before the first row and after the last one; null: none.
    void setHeader(std::shared_ptr<rt::DisplayObject> header, float length);
    void setFooter(std::shared_ptr<rt::DisplayObject> footer, float length);

    virtual void setRows(std::vector<Row> rows);  // also scrolls to the start
    const std::vector<Row>& rows() const { return rows_; }
    virtual void insertRow(int index, Row row);
    virtual void removeRow(int index);
    void setRowLength(int index, float length);
    void refreshRow(int index);
    void refreshRows();

    BaseView* rowAt(int index) const;                   // null: not visible
    int rowUnder(const rt::DisplayObject& part) const;  // the row that contains `part`; -1: none
    float rowOffset(int index) const { return starts_.at(std::size_t(index)); }
    int indexAt(float position) const;  // the row at this position, or the nearest one; -1: no rows
    void scrollToRow(int index, bool animated = false);

protected:
    void positionChanged() override { layOut(); }
    virtual void filled(BaseView&, int) {}  // called after a row has been filled

private:
    using RowPtr = std::unique_ptr<BaseView>;
    struct Kind {
        std::function<RowPtr()> make;
        std::function<void(BaseView&, int)> fill;
        std::vector<RowPtr> spare{};
    };

    struct Shown {
        RowPtr row;
        Kind* kind;
    };

    float along(rt::Point p) const { return orientation() == Orientation::Horizontal ? p.x : p.y; }
    rt::Point at(float offset) const {
        return orientation() == Orientation::Horizontal ? rt::Point{offset, 0} : rt::Point{0, offset};
    }
    void fill(Shown& shown, int index);
    void measure();
    void layOut();
    void takeAway(int index);
    void put(std::shared_ptr<rt::DisplayObject>& place, std::shared_ptr<rt::DisplayObject> object);

    std::map<std::string, Kind> kinds_;
    std::vector<Row> rows_;
    std::vector<float> starts_{0};  // the start of each row, and the end of the last one
    std::map<int, Shown> visible_;  // by index
    std::shared_ptr<rt::DisplayObject> header_, footer_;
    float headerLength_ = 0, footerLength_ = 0;
};

}  // namespace korvale
