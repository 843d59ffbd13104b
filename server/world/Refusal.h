#pragma once

#include "data/ErrorCodes.h"

namespace korvale::server {

// A refusal, thrown by a feature: the request is answered with this error code, changes nothing, and nobody hears of
// it.
struct Refusal {
    int code;
};

}  // namespace korvale::server
