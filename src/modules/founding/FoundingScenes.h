#pragma once

#include "modules/founding/FoundingScene.h"

#include "account.pb.h"

#include <functional>
#include <memory>
#include <string>

namespace korvale {

// Leads a new manager from his welcome to a club of his own, and calls `done` when he has seen it. The last scene stays
// until this goes.
class FoundingScenes {
public:
    FoundingScenes(std::int32_t newbieStep, std::function<void()> done);
    ~FoundingScenes();

private:
    void load();
    void askProvinces();
    void tryAgain(const std::string& message, void (FoundingScenes::*step)());
    void show();
    std::unique_ptr<FoundingScene> make();
    void showNext();

    ClubFounding founding_;
    wire::GetProvincesInfoRspMsg provinces_;
    std::function<void()> done_;
    std::unique_ptr<FoundingScene> scene_, former_;
    rt::Scope scope_;
};

}  // namespace korvale
