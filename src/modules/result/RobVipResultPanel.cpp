/*
 * Shows the outcome of several fights in one pop-up, with a row for each attempt. The panel
 * creates its View on first use and keeps it; the View fits its height to the number of attempts
 * and hands them to a scroll list, which fills each row from an attempt and its index. A row shows
 * the first two goods as plain sums and the others as item cells.
 */
#include "modules/result/RobVipResultPanel.h"

#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopUpPanel.h"
#include "ui/view/PanelHeight.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace korvale {
namespace {

constexpr rt::Point firstGoods{200, 20};
constexpr float nextGoods = 130;

// The index starts at 0. The words cover 0 to 4; index 5 gives "第6次".
std::string ordinal(int index) {
    static constexpr std::array<const char*, 5> words{"第一次", "第二次", "第三次", "第四次", "第五次"};
    return index < int(words.size()) ? words[std::size_t(index)] : fmt::format("第{}次", index + 1);
}

// A place beyond the end counts as 0, so an attempt without goods still shows two sums.
std::string sumAt(const RobVipResultPanel::Attempt& attempt, std::size_t place) {
    return std::to_string(place < attempt.obtains.size() ? attempt.obtains[place].num : 0);
}

class RobResultItem : public BaseView {
public:
    RobResultItem() : BaseView("com.app.pvp.robresultitem") {}

    void show(const RobVipResultPanel::Attempt& attempt, int index) {
        text("txtTime").setText(ordinal(index));
        text("txtExp").setText(sumAt(attempt, 0));
        text("txtEuro").setText(sumAt(attempt, 1));
        // Removes the cells of the attempt shown before, otherwise the new ones would be added to
        // them.
        cells_.clear();
        // Places 0 and 1 are already shown as sums, so place 2 gets the first cell at x = 200 and
        // place 3 the next at x = 330.
        for (std::size_t i = 2; i < attempt.obtains.size(); ++i) {
            ItemCell& cell = *cells_.emplace_back(std::make_unique<ItemCell>());
            cell.show(awardLook(attempt.obtains[i]));
            cell.setPosition(firstGoods.x + nextGoods * float(i - 2), firstGoods.y);
            addChild(cell);
        }
    }

private:
    std::vector<std::unique_ptr<ItemCell>> cells_;
};

}  // namespace

class RobVipResultPanel::View : public PopUpPanel {
public:
    View() : PopUpPanel("com.app.pvp.robvipresult") {
        text("txtTitle").setText("结算结果");
        btnConfirm_.setLabel("确定");
        btnConfirm_.clicked.connect(scope_, [this] { close(); });
    }

    void show(std::vector<Attempt> attempts) {
        constexpr int visibleRows = 3;
        constexpr float rowHeight = 168;
        // One attempt shortens the panel by two rows, 336. From three attempts on the value stays
        // 0, and the list scrolls.
        height_.shortenBy(rowHeight * float(std::max(0, visibleRows - int(attempts.size()))));
        attempts_.setData(std::move(attempts));
        open();
    }

private:
    void onClose() override { attempts_.clean(); }

    HButton btnConfirm_{clip("btnConfirm")};
    PanelHeight height_{part("ground"), btnConfirm_.content()};
    ScrollList<RobResultItem, Attempt> attempts_{
        clip("container"), {.selectable = false}, [](RobResultItem& row, const Attempt& attempt, ListRowState place) {
            row.show(attempt, place.index);
        }};
};

RobVipResultPanel::RobVipResultPanel() = default;
RobVipResultPanel::~RobVipResultPanel() = default;

void RobVipResultPanel::show(std::vector<Attempt> attempts) {
    if (!view_) view_ = std::make_unique<View>();
    view_->show(std::move(attempts));
}

}  // namespace korvale
