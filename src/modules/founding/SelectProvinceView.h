#pragma once

#include "modules/founding/FoundingScene.h"
#include "modules/founding/Presenter.h"
#include "ui/list/ScrollList.h"

#include "account.pb.h"

#include <string>
#include <vector>

namespace korvale {

// A province in the list.
struct ProvinceData {
    std::int32_t id = 0;
    std::string name;
    std::int32_t number = 0, money = 0;  // number of clubs there, and price in diamonds

    // All provinces of the table with the server's numbers. Those with the fewest clubs come first, then the cheapest.
    static std::vector<ProvinceData> all(const wire::GetProvincesInfoRspMsg& figures);
};

// The first scene: the manager is welcomed, and chooses the province of his club.
class SelectProvinceView final : public FoundingScene {
public:
    SelectProvinceView(ClubFounding& founding, const wire::GetProvincesInfoRspMsg& figures);

private:
    enum class Step { Welcome, Task, Choice };

    void enter();
    void moveSearchlight();
    void aimSearchlight(rt::Point spot);
    void next();
    void openList();
    void choose(const ProvinceData& province);
    void light(std::int32_t provinceId, bool current);

    Presenter presenter_{*this};
    ScrollList<BaseView, ProvinceData, &ProvinceData::id> list_;
    Step step_ = Step::Welcome;
    ProvinceData current_;
    rt::Point spot_{610, 268};  // centre of the moving searchlight
    rt::Scope search_;
};

}  // namespace korvale
