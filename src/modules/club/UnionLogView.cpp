/*
 * Shows the club's log in a pop-up that follows new entries while it is open and closes when the
 * player leaves the club. onOpen() connects the signals and requests the logs; both paths end in
 * refresh(), which reads them from UnionData.
 */
#include "modules/club/UnionLogView.h"

#include "data/Notifiers.h"
#include "data/club/UnionData.h"

namespace korvale {

UnionLogView::UnionLogView()
    : PopUpPanel("assets.union.LogSkin"),
      logs_(clip("listHolder"), {.padding = 2, .selectable = false}, "assest.union.unionLogItem",
            [](BaseView& row, const UnionLogInfo& entry, ListRowState place) {
                row.text("txtTime").setText(timeAgoText(entry.time));
                row.text("txtLog").setMarkup(entry.text);
                row.clip("mark").gotoAndStop(entry.type);
                row.part("bg").setVisible(place.index % 2 == 1);
            }) {}

void UnionLogView::onOpen() {
    UnionNotifier::e().onAddLog.connect(openScope_, [this] { refresh(); });
    UnionNotifier::e().onSelfExitUnionSuccess.connect(openScope_, [this] { close(); });
    // The outcome is ignored: even after a failed request, the entries already held are shown.
    UnionData::instance().requestLogs(rt::bound(openScope_, [this](Outcome) { refresh(); }));
}

void UnionLogView::refresh() {
    logs_.update(UnionData::instance().logs());
}

}  // namespace korvale
