/*
 * Opens a decoder once, which validates the file and gives its length.
 */
#include "runtime/sound/Sound.h"

#include "runtime/sound/SoundReader.h"

namespace rt {

Sound::Sound(Data file) : file_(std::move(file)), length_(SoundReader(file_).length()) {}

}  // namespace rt
