#pragma once

#include "ui/celebration/CelebrationStage.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/PopUpPanel.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace wire {
class PVPLeagueMatchPlayerRank;
class PVPLeagueMatchResult;
class PVPLeagueResultInfoRspMsg;
}  // namespace wire

namespace korvale {

// Front pages of the town's paper that lie on the stage of joy in one pile. A tap throws away the one on top, and with
// the last one the panel closes.
class FrontPages : public PopUpPanel {
public:
    std::function<void()> onRead;  // all pages, and the panel has gone

protected:
    using PopUpPanel::PopUpPanel;

    struct Ribbon {
        std::string_view left, right;
    };
    void lay(const std::string& page, const CelebrationLight& light, const Ribbon& ribbon);  // below the others
    void layPlace(std::int32_t place, const std::string& headline);
    void turn();

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    void onOpen() override;
    void onOpened() override;
    void onClose() override;
    void say();

    struct Page {
        std::string name;
        CelebrationLight light;
        Ribbon ribbon;
    };
    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    std::deque<Page> pages_;  // the top one first
    bool read_ = false;
};

// The panel for a cup's final that the club has played in the super league.
class CupReportPopup : public FrontPages {
public:
    CupReportPopup();

    void open(const wire::PVPLeagueMatchResult& result);

private:
    void onCloseClick() override { turn(); }

    rt::Clip& trophy_ = clip("camp/mc");
};

// The panel that tells how the super league's season went: a page for the place, the best scorer and the best helper,
// confirmed one by one.
class LeagueReportPopup : public FrontPages {
public:
    LeagueReportPopup();

    void open(const wire::PVPLeagueResultInfoRspMsg& season);

private:
    void layBest(const std::string& page, std::int32_t words, const wire::PVPLeagueMatchPlayerRank& player,
                 const Ribbon& ribbon);

    HButton confirm_{clip("confirm")};
    PictureSlot scorer_{picture("shoot/icon")}, helper_{picture("assist/icon")};
};

}  // namespace korvale
