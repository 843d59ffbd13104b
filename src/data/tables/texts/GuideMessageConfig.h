#pragma once

#include "data/tables/reading/Table.h"
#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// A line of dialogue in the guide.
struct GuideMessageVo {
    static constexpr std::int32_t CLICK_HIDE = 1;
    static constexpr std::int32_t TIME_HIDE = 2;

    std::int32_t id = 0;
    std::string nickName;
    std::string message;             // markup; "#playername#" and "#player…#" are filled in by the view
    double overTime = 0;             // seconds until a TIME_HIDE line closes
    std::int32_t head = 0;           // 1 to 4: portrait of a guide character; above 9: a footballer's picture
    std::int32_t boxType = 0;        // 2: the compact box
    bool isPasue = false;            // pauses a running match
    std::int32_t next = 0;           // id of the next line; 0: none
    std::int32_t maskAlpha = 0;      // opacity of the background, in percent
    std::vector<std::int32_t> type;  // CLICK_HIDE, TIME_HIDE or both

    static void fields(auto field) {
        field("id", &GuideMessageVo::id);
        field("nickName", &GuideMessageVo::nickName);
        field("message", &GuideMessageVo::message);
        field("overTime", &GuideMessageVo::overTime);
        field("head", &GuideMessageVo::head);
        field("boxType", &GuideMessageVo::boxType);
        field("isPasue", &GuideMessageVo::isPasue);
        field("next", &GuideMessageVo::next);
        field("maskAlpha", &GuideMessageVo::maskAlpha);
        field("type", &GuideMessageVo::type);
    }
};

// A comment that moves across the match view.
struct GuideFightTalkVo {
    std::int32_t id = 0;
    std::string message;
    double speed = 0;            // seconds to cross the screen
    std::int32_t site = 0;       // row, in fifteenths of the height
    std::int32_t fightTime = 0;  // match minute

    static void fields(auto field) {
        field("id", &GuideFightTalkVo::id);
        field("message", &GuideFightTalkVo::message);
        field("speed", &GuideFightTalkVo::speed);
        field("site", &GuideFightTalkVo::site);
        field("fightTime", &GuideFightTalkVo::fightTime);
    }
};

// The position of a tip label beside its target. The label's text has the same id in the language table.
struct GuidePointerVo {
    std::int32_t id = 0;
    double radio = 0;  // position along the target's side, 0 to 1
    std::int32_t offX = 0, offY = 0;
    std::string type;  // the side: "left", "right", "up", "down"

    static void fields(auto field) {
        field("id", &GuidePointerVo::id);
        field("radio", &GuidePointerVo::radio);
        field("offX", &GuidePointerVo::offX);
        field("offY", &GuidePointerVo::offY);
        field("type", &GuidePointerVo::type);
    }
};

// Text ids of the guide's thirty steps, the first at index 0.
inline constexpr std::array<std::int32_t, 30> guideIds{
    2010001, 2010002, 2010003, 2010004, 2020001, 2020002, 2020003, 2020004, 2021001, 2022001,
    2022002, 2022003, 2022004, 2022005, 2023001, 2023002, 2023003, 2030001, 2030002, 2030003,
    2040001, 2040002, 2040003, 2040004, 2040005, 2040006, 2025001, 2025001, 2025001, 2025001};

class GuideMessageConfig : public TableManager<GuideMessageConfig> {
public:
    void loadTable(const XmlElement& root);

    const Table<std::int32_t, GuideMessageVo>& messages() const { return messages_; }
    const GuideMessageVo* getMessage(std::int32_t id) const { return messages_.find(id); }
    // The comments that start in this minute; null if there are none.
    const std::vector<GuideFightTalkVo>* getFightTalks(std::int32_t minute) const { return talks_.find(minute); }
    const GuidePointerVo* getPointer(std::int32_t id) const { return pointers_.find(id); }

private:
    Table<std::int32_t, GuideMessageVo> messages_;
    Table<std::int32_t, std::vector<GuideFightTalkVo>> talks_;
    Table<std::int32_t, GuidePointerVo> pointers_;
};

}  // namespace korvale
