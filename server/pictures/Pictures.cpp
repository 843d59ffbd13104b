#include "server/pictures/Pictures.h"

#include "data/tables/squad/PlayerConfig.h"

namespace korvale::server {

Footballers footballersOfTables() {
    Footballers all;
    for (const PlayerConfigInfo& player : PlayerConfig::instance().players())
        all[player.icon] = {player.quality, player.pos, player.clubId};
    return all;
}

Picture Pictures::draw(const std::string& path, int scale) {
    {
        std::lock_guard lock(mutex_);
        if (const auto found = drawn_.find({path, scale}); found != drawn_.end()) return found->second;
    }
    const Drawing drawing = compose(path, known_);
    if (drawing.elements.empty()) return nullptr;
    const int width = drawing.width * scale, height = drawing.height * scale;
    Picture picture =
        std::make_shared<const std::string>(drawings_.draw(drawing.elements, drawing.box, width, height).png());

    std::lock_guard lock(mutex_);
    if (drawn_.size() >= 4096) drawn_.clear();  // clients choose the paths, so the cache is limited
    return drawn_.emplace(std::pair(path, scale), std::move(picture)).first->second;
}

}  // namespace korvale::server
