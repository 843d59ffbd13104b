#include "ui/tips/BoxLookPanel.h"

#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollView.h"
#include "ui/module/PopUpPanel.h"
#include "ui/util/UIUtil.h"

#include <algorithm>
#include <vector>

namespace korvale {
namespace {
constexpr float gap = 12, middle = 640, maxWidth = 460, rowHeight = 135;
}

class BoxLookPanel::View : public PopUpPanel {
public:
    View() : PopUpPanel("assest.boxLookPanel") {
        closeBtn1_.clicked.connect(scope_, [this] { close(); });
        if (HButton* corner = closeBtn()) UIUtil::enlargeButton(*corner, {3, 3});
    }

    void show(std::span<const GoodsInfo> items, std::string_view markup) {
        text("txtDesc").setMarkup(markup);
        cells_.clear();
        float x = 0;
        for (const GoodsInfo& item : items) {
            ItemCell& cell = *cells_.emplace_back(std::make_unique<ItemCell>());
            cell.show(awardLook(item));
            cell.setPosition(x, 4);
            awards_.content().add(cell.content().shared_from_this());
            x += IconBitmap::fullWidth + gap;
        }
        // A few goods are centred, more of them scroll.
        const float seen = std::clamp(x - gap, 0.f, maxWidth);
        awards_.setViewport({seen, rowHeight});
        awards_.scrollTo({0, 0}, false);
        awards_.view().setX(middle - seen / 2);
    }

private:
    HButton closeBtn1_{clip("closeBtn1")};
    ScrollView awards_{clip("mcContents"), {maxWidth, rowHeight}, ScrollView::Orientation::Horizontal};
    std::vector<std::unique_ptr<ItemCell>> cells_;
};

BoxLookPanel::BoxLookPanel() = default;
BoxLookPanel::~BoxLookPanel() = default;

void BoxLookPanel::showAwards(std::span<const GoodsInfo> items, std::string_view markup) {
    auto& view = current().view_;
    if (!view) view = std::make_unique<View>();
    view->show(items, markup);
    view->open();
}

void BoxLookPanel::closeAwards() {
    if (auto& view = current().view_) view->close();
}

}  // namespace korvale
