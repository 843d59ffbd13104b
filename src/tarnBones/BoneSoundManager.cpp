/*
 * Stores sounds by id and plays them through the runtime's sound system; an unknown id gives null.
 */
#include "tarnBones/BoneSoundManager.h"

namespace korvale::tarn {

void BoneSoundManager::addSound(int id, rt::SoundPtr sound) {
    // Null is never stored, so an id that hasSound() reports has a sound behind it.
    if (sound) sounds_.try_emplace(id, std::move(sound));
}

rt::SoundPtr BoneSoundManager::getSound(int id) const {
    const auto at = sounds_.find(id);
    return at == sounds_.end() ? nullptr : at->second;
}

std::shared_ptr<rt::SoundChannel> BoneSoundManager::playSound(int id, int times) const {
    const rt::SoundPtr sound = getSound(id);
    return sound ? rt::sounds().play(sound, times) : nullptr;
}

}  // namespace korvale::tarn
