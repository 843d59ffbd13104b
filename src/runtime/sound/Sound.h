#pragma once

#include "runtime/base/Clock.h"
#include "runtime/files/Folder.h"

#include <memory>

namespace rt {

// A recording (WAV, OGG or MP3). It stays the file's bytes and is decoded while it plays, so that long music
// costs no more memory than its file.
class Sound {
public:
    explicit Sound(Data file);  // throws std::runtime_error that says what is wrong with the file

    Nanos length() const { return length_; }
    const Data& file() const { return file_; }

private:
    Data file_;
    Nanos length_;
};

using SoundPtr = std::shared_ptr<const Sound>;

}  // namespace rt
