#pragma once

#include "data/tables/squad/FetterConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// A bond of a player, and the members missing from it.
struct FetterInfo {
    enum Status { Inactive, Possible, Active };  // Possible: the club owns all members

    // In the table's order. `present`: ids that count as present, e.g. those of a line-up with its bench, or of all
    // owned players.
    static std::vector<FetterInfo> of(std::int32_t playerId, std::span<const std::int32_t> present);

    std::int32_t id() const { return fetter->id; }
    bool isActive() const { return missing.empty(); }
    std::string wants() const;  // "已激活", "还差2人"

    const FetterVo* fetter = nullptr;
    Status status = Inactive;
    std::vector<std::int32_t> missing{};

    friend bool operator==(const FetterInfo&, const FetterInfo&) = default;
};

// A bond, drawn as a line between its members. When complete, the line is gold and a ball runs along it. The skin has
// slots for three members ("man0" to "man2"). Names are in the slots or in separate texts ("member0"…), bonuses in one
// line ("addtionTxt") or in two columns.
class FetterView : public BaseView {
public:
    enum class Pair { Apart, Close };  // slots of a bond with two members: first and last, or the first two
    explicit FetterView(Skin skin = "assets.player.FetterRowSkin", Pair pair = Pair::Apart);

    // If the bond has become complete since the last call, its line is filled gradually first.
    void show(const FetterInfo& info);

private:
    static constexpr std::size_t maxPlayers = 3;
    struct Member {
        explicit Member(rt::Clip& place) : view(place) {}
        BaseView view;
        PictureSlot face{view.picture("icon")};
        bool there = false;
    };
    void showMember(std::size_t place, std::int32_t playerId, bool there);
    void showBonuses(const FetterInfo& info);
    void drawLine(float filled);
    void start();
    void pass(std::size_t from, int way);
    void receive(Member& man);

    const Pair pair_;
    FetterInfo info_;
    std::array<Member, maxPlayers> slots_{Member{clip("man0")}, Member{clip("man1")}, Member{clip("man2")}};
    std::vector<Member*> members_;
    rt::DisplayObject& ball_ = part("ball");
    rt::Shape& line_ = shape("line");
    float filled_ = 1;
    rt::Scope running_;
};

}  // namespace korvale
