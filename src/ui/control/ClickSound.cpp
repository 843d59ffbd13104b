#include "ui/control/ClickSound.h"

#include "runtime/skin/Library.h"
#include "runtime/sound/Sounds.h"

namespace korvale {

void playClickSound() {
    static std::weak_ptr<rt::SoundChannel> playing;
    if (!rt::Sounds::stands() || !rt::Library::stands()) return;
    if (const auto before = playing.lock()) before->stop();
    playing = rt::sounds().play(rt::library().sound("sound.BtnClick"));
}

}  // namespace korvale
