#pragma once

#include "runtime/sound/Sounds.h"

#include <map>

namespace korvale::tarn {

// The sounds of figures, by id:
//     figure.setPlaySound([&tree] { tree.sounds.playSound(kick); }, 6);
class BoneSoundManager {
public:
    void addSound(int id, rt::SoundPtr sound);  // ignored if the id exists
    void removeSound(int id) { sounds_.erase(id); }
    void removeSounds() { sounds_.clear(); }
    bool hasSound(int id) const { return sounds_.contains(id); }
    rt::SoundPtr getSound(int id) const;                                       // null if there is none
    std::shared_ptr<rt::SoundChannel> playSound(int id, int times = 1) const;  // null if it can't be played

private:
    std::map<int, rt::SoundPtr> sounds_;
};

}  // namespace korvale::tarn
