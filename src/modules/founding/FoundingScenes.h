#pragma once

#include "modules/founding/FoundingScene.h"

#include "account.pb.h"

#include <functional>
#include <memory>
#include <string>

namespace korvale {

// Leads a new manager through the scenes in which he founds his club, then calls `done`. The last scene stays visible
// until this object is destroyed.
class FoundingScenes {
public:
    FoundingScenes(std::int32_t newbieStep, std::function<void()> done);
    ~FoundingScenes();

private:
    void load();
    void askProvinces();
    void retry(const std::string& message, void (FoundingScenes::*step)());
    void show();
    std::unique_ptr<FoundingScene> make();
    void showNext();

    ClubFounding founding_;
    wire::GetProvincesInfoRspMsg provinces_;
    std::function<void()> done_;
    std::unique_ptr<FoundingScene> scene_, previous_;
    rt::Scope scope_;
};

}  // namespace korvale
