/*
 * Holds two plain lists about sound clips, one by event and one by player. Each row type pairs
 * column names with the members they fill in fields, and the config class hands out the finished
 * lists for reading.
 */
#pragma once

#include "data/tables/reading/TableDocument.h"
#include "data/tables/reading/TableManager.h"

#include <cstdint>
#include <string>
#include <vector>

namespace korvale {

// The number of match commentary clips for an event.
struct OtherSoundVo {
    std::string id;
    std::int32_t count = 0;

    // The quoted names have to match the data, whatever the members are called.
    static void fields(auto field) {
        field("id", &OtherSoundVo::id);
        field("count", &OtherSoundVo::count);
    }
};

// The available clips with a player's name.
struct PlayerNameSoundVo {
    std::int32_t playerId = 0;
    bool common = false;      // spoken calmly
    bool excitement = false;  // spoken excitedly

    static void fields(auto field) {
        field("playerId", &PlayerNameSoundVo::playerId);
        field("common", &PlayerNameSoundVo::common);
        field("excitement", &PlayerNameSoundVo::excitement);
    }
};

class SoundConfigData : public TableManager<SoundConfigData> {
public:
    void loadOtherSounds(const XmlElement& root);
    void loadPlayerNameSounds(const XmlElement& root);

    // The lists have no index, so finding an entry means a scan. Don't keep pointers to elements
    // across a new load, which replaces the contents.
    const std::vector<OtherSoundVo>& otherSounds() const { return other_; }
    const std::vector<PlayerNameSoundVo>& playerNameSounds() const { return names_; }

private:
    std::vector<OtherSoundVo> other_;
    std::vector<PlayerNameSoundVo> names_;
};

}  // namespace korvale
