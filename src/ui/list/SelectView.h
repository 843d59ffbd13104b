#pragma once

#include "ui/list/ListView.h"

#include <vector>

namespace korvale {

// A ListView with single or multiple selection. When the maximum is reached, all other rows are pale and disabled. Rows
// query isSelected() when they are filled.
class SelectView : public ListView {
public:
    explicit SelectView(rt::Point viewport, Orientation way = Orientation::Vertical);

    bool allowMultipleSelection = false;
    int maxSelectionCount = -1;  // 0 or less: unlimited

    const std::vector<int>& selectedRows() const { return selected_; }  // in the order of selection
    void setSelectedRows(std::vector<int> rows);
    bool isSelected(int index) const;
    bool isEnabled(int index) const;

    rt::Signal<int> selectionChanged;  // by a tap on that row

    // Selected rows stay selected when their index changes.
    void setRows(std::vector<Row> rows) override;
    void insertRow(int index, Row row) override;
    void removeRow(int index) override;

protected:
    void filled(BaseView& row, int index) override;
    void positionChanged() override;

private:
    void press(rt::DisplayObject& row);
    void choose(int index);

    std::vector<int> selected_;
    rt::Scope pressing_;
};

}  // namespace korvale
