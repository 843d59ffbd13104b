#pragma once

#include "data/squad/LineupInfo.h"
#include "ui/list/ScrollView.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <span>
#include <string>

namespace korvale {

struct FetterVo;

// The colours of a bond's line. Of one that isn't complete, the members who are there stand out.
struct FetterColours {
    std::uint32_t active, inactive, present;
};

// "【name】 members  what it gives" as markup; `present` are the line-up's players, by the player table.
std::string fetterLine(const FetterVo& fetter, std::span<const std::int32_t> present, const FetterColours& colours);

// The bonds that a player gains by, over a skin with the text "fetterDescTxt"; they scroll in its place.
class PlayerFetterDescView final : public BaseView {
public:
    explicit PlayerFetterDescView(Skin skin);

    void show(const PlayerInfo& player, const LineupInfo& lineup);

private:
    rt::TextField& lines_ = text("fetterDescTxt");
    ScrollView scroll_;
};

// The same for one of a list of players, under his name; as high as its text.
class FetterTargetDescView final : public BaseView {
public:
    FetterTargetDescView();

    void show(const PlayerInfo& player, const LineupInfo& lineup);
    float textEnd();
};

}  // namespace korvale
