#pragma once

#include "ui/list/ListView.h"

#include <vector>

namespace korvale {

// A ListView from whose rows one is chosen, or several up to a limit: then the others wait, pale, until one is given
// back. Rows show by isSelected() that they are chosen when they are filled.
class SelectView : public ListView {
public:
    explicit SelectView(rt::Point viewport, Orientation way = Orientation::Vertical);

    bool allowMultipleSelection = false;
    int maxSelectionCount = -1;  // 0 or less: as many as there are

    const std::vector<int>& selectedRows() const { return selected_; }  // in the order of their choice
    void setSelectedRows(std::vector<int> rows);
    bool isSelected(int index) const;
    bool isEnabled(int index) const;

    rt::Signal<int> selectionChanged;  // by a tap on that row

    // What is chosen stays so in its new place, or goes with its row.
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
