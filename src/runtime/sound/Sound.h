#pragma once

#include "runtime/base/Clock.h"
#include "runtime/files/Folder.h"

#include <memory>

namespace rt {

// A recording (WAV, OGG or MP3). It is decoded while playing, so that long music needs only the memory of its file.
class Sound {
public:
    explicit Sound(Data file);  // throws std::runtime_error with the reason if the file is invalid

    Nanos length() const { return length_; }
    const Data& file() const { return file_; }

private:
    Data file_;
    Nanos length_;
};

using SoundPtr = std::shared_ptr<const Sound>;

}  // namespace rt
