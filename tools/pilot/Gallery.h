#pragma once

#include <memory>

namespace korvale::pilot {

// All widgets alive on one screen, in place of the game. They end with what is returned.
std::shared_ptr<void> showGallery();

}  // namespace korvale::pilot
