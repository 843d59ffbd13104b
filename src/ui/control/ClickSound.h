#pragma once

namespace korvale {

void playClickSound();

}  // namespace korvale
