#include "ui/tips/CountPanel.h"

#include "data/ThemeColour.h"
#include "data/bags/BagData.h"
#include "data/tables/goods/PropConfigUtil.h"
#include "ui/cells/BenchGoods.h"
#include "ui/control/HNumberStepper.h"
#include "ui/control/TextFieldTool.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpPanel.h"
#include "ui/tips/ItemTips.h"

namespace korvale {

class CountPanel::View : public PopUpPanel {
public:
    rt::Signal<int> confirmed;

    View() : PopUpPanel("assets.CountPanelSkin") {
        count_.changed.connect(scope_, [this](int) { refresh(); });
        confirm_.clicked.connect(scope_, [this] { confirmed.emit(count_.num()); });
    }

    void show(Offer offer) {
        offer_ = std::move(offer);
        const auto portion = std::uint32_t(std::max(1, offer_.portion));
        const bool hasCell = goods_.show(GoodsInfo(offer_.goods, portion));
        text("portionTxt").setText(hasCell ? "" : countText(portion));
        text("titleTxt").setText(offer_.action);
        text("nameTxt").setText(ItemTips::fullName(offer_.goods));
        text("noteTxt").setMarkup(offer_.note);
        text("descTxt").setMarkup(ItemTips::about(offer_.goods));
        money_.show(offer_.price ? PropConfigUtil::getIconUrl(offer_.currency) : "");
        const bool counts = offer_.most > 1;
        constexpr float twoLines = 60, threeLines = 90;  // a third line would touch the stepper
        TextFieldTool::fitLetters(text("descTxt"), counts ? twoLines : threeLines, {{24, 28}, {20, 26}});
        part("price").setVisible(bool(offer_.price));
        confirm_.setLabel(offer_.action);
        confirm_.setEnabled(offer_.most > 0);
        count_.setVisible(counts);
        count_.setRange(std::min(1, offer_.most), std::max(0, offer_.most));
        count_.setNum(1);
        refresh();
    }
    void refresh() override {
        if (!offer_.price) return;
        const std::int64_t price = offer_.price(count_.num());
        const bool isTooDear = offer_.isPaid && BagData::instance().getItemNum(offer_.currency) < price;
        text("price/priceTxt").setText(std::to_string(price));
        text("price/priceTxt").setTextColour(isTooDear ? themeColour("bad") : themeColour("hi"));
    }

private:
    void onOpened() override { triggerGuide(offer_.guide, content()); }

    Offer offer_;
    BenchGoods goods_{*this};
    HNumberStepper count_{clip("stepper")};
    PictureSlot money_{picture("price/mcMoney")};
    HButton confirm_{clip("confirmBtn")};
};

CountPanel::CountPanel() = default;
CountPanel::~CountPanel() = default;

void CountPanel::ask(rt::Scope& scope, Offer offer, std::function<bool(int count)> confirm) {
    auto& view = current().view_;
    if (!view) view = std::make_unique<View>();
    view->confirmed.disconnectAll();
    view->confirmed.connect(scope, [confirm = std::move(confirm)](int count) {
        if (confirm(count)) close();
    });
    view->show(std::move(offer));
    view->open();
    scope.atEnd([asked = ++current().asked_] {
        if (exists() && current().asked_ == asked) close();
    });
}

void CountPanel::close() {
    if (auto& view = current().view_) view->close();
}

}  // namespace korvale
