#pragma once

#include "ui/module/PopUpPanel.h"

namespace wire {
class PVPLeagueMatchResult;
class PVPLeagueResultInfoRspMsg;
}  // namespace wire

namespace korvale {

// The panel for a cup that the club has won in the super league.
class CupReportPopup : public PopUpPanel {
public:
    CupReportPopup();

    void open(const wire::PVPLeagueMatchResult& result);

private:
    rt::Clip& trophy_ = clip("mc");
};

// The panel that tells how the super league's season went: a card for the place, the best scorer and the best helper,
// confirmed one by one.
class LeagueReportPopup : public PopUpPanel {
public:
    LeagueReportPopup();

    void open(const wire::PVPLeagueResultInfoRspMsg& season);

private:
    void confirm();

    HButton confirm_{clip("confirm")};
};

}  // namespace korvale
