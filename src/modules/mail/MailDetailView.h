/*
 * Shows one mail as a panel with scrollable text, a horizontal list of goods and a confirm button.
 * A mail comes in through open, isRead_ decides how its goods look, and the read signal tells
 * listeners that they have been taken. Whatever is tied to moving_ ends when the panel closes.
 */
#pragma once

#include "data/social/MailData.h"
#include "ui/cells/ItemCell.h"
#include "ui/list/ScrollList.h"
#include "ui/list/ScrollView.h"
#include "ui/module/PopUpPanel.h"

namespace korvale {

// An opened mail, with its goods in the pocket of the envelope.
class MailDetailView final : public PopUpPanel {
public:
    MailDetailView();

    void open(const MailInfo& mail);
    rt::Signal<> read;  // the goods have been taken

private:
    void onOpened() override;
    void onClose() override { moving_.end(); }
    void write(const std::string& content);
    void confirm();

    static constexpr rt::Point page{616, 232};

    std::int32_t mailId_ = 0;
    bool isRead_ = false;
    rt::TextField& content_ = text("letter/contentHolder/contentTxt");
    ScrollView page_{content_, page};
    HButton okBtn_{clip("pocket/okBtn")}, corner_{clip("letter/closeBtn")};
    // The resting heights are read while the members are constructed, in declaration order, so
    // okBtn_ has to stay above buttonY_.
    const float letterY_ = part("letter").y(), pocketY_ = part("pocket").y(), buttonY_ = okBtn_.y();
    ScrollList<ItemCell, GoodsInfo, &GoodsInfo::id> goods_{clip("pocket/goodsList"),
                                                           {.orientation = ListOptions::Orientation::Horizontal,
                                                            .padding = 8,  // shows the edge of a fourth cell
                                                            .selectable = false,
                                                            .showScrollBar = false},
                                                           [this](ItemCell& cell, const GoodsInfo& goods) {
                                                               cell.show(awardLook(goods));
                                                               // isRead_ is looked up when a cell is filled, so it
                                                               // has to be set before the goods go into the list.
                                                               cell.content().setAlpha(isRead_ ? 0.5f : 1);
                                                           }};
    rt::Scope moving_;
};

}  // namespace korvale
