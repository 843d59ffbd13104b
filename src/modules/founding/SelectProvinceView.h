#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/ScrollList.h"

#include "account.pb.h"

#include <string>
#include <vector>

namespace korvale {

// A province as the list of the scene shows it.
struct ProvinceData {
    std::int32_t id = 0;
    std::string name;
    std::int32_t number = 0, money = 0;  // clubs that play there, and what it costs to found another one

    // Those of the table with the server's figures; quiet and cheap ones first.
    static std::vector<ProvinceData> all(const wire::GetProvincesInfoRspMsg& figures);
};

// The first scene: the manager is welcomed, and looks on the map for the home of his club.
class SelectProvinceView final : public FoundingScene {
public:
    SelectProvinceView(ClubFounding& founding, const wire::GetProvincesInfoRspMsg& figures);

private:
    enum class Step { Welcome, Task, Choice };

    void enter();
    void wander();
    void shineOn(rt::Point spot);
    void next();
    void openList();
    void choose(const ProvinceData& province);
    void light(std::int32_t provinceId, bool current);

    Presenter presenter_{*this};
    ScrollList<BaseView, ProvinceData, &ProvinceData::id> list_;
    Step step_ = Step::Welcome;
    ProvinceData current_;
    rt::Point spot_{610, 268};  // where the searching light is
    rt::Scope search_;
};

}  // namespace korvale
