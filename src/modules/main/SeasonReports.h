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

// Newspaper pages in a pile, on the celebration stage. A tap removes the top page; after the last one the panel closes.
class FrontPages : public PopUpPanel {
public:
    std::function<void()> onRead;  // called after all pages have been read and the panel has closed

protected:
    using PopUpPanel::PopUpPanel;

    struct Ribbon {
        std::string_view left, right;
    };
    void addPage(const std::string& page, const CelebrationLight& light, const Ribbon& ribbon);  // below the others
    void addRankingPage(std::int32_t place, std::int32_t division, const std::string& headline);
    void removeTopPage();

private:
    rt::DisplayObject* backdrop() override { return &stage_->content(); }
    void onOpen() override;
    void onOpened() override;
    void onClose() override;
    void showRibbonText();

    struct Page {
        std::string name;
        CelebrationLight light;
        Ribbon ribbon;
    };
    std::shared_ptr<CelebrationStage> stage_ = CelebrationStage::shared();
    std::deque<Page> pages_;  // top page first
    bool read_ = false;
};

// The report of a cup final that the club has played in the super league.
class CupReportPopup : public FrontPages {
public:
    CupReportPopup();

    void open(const wire::PVPLeagueMatchResult& result);

private:
    void onCloseClick() override { removeTopPage(); }
};

// The report of a super league season: pages for the final position, the top scorer and the player with most assists.
class LeagueReportPopup : public FrontPages {
public:
    LeagueReportPopup();

    void open(const wire::PVPLeagueResultInfoRspMsg& season);

private:
    void addScorerPage(const std::string& page, std::int32_t words, const wire::PVPLeagueMatchPlayerRank& player,
                       const Ribbon& ribbon);

    HButton confirm_{clip("confirm")};
    PictureSlot scorer_{picture("shoot/icon")}, helper_{picture("assist/icon")};
};

}  // namespace korvale
