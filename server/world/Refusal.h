#pragma once

#include "data/ErrorCodes.h"

namespace korvale::server {

// Thrown to refuse a request: its changes are rolled back, and the answer contains this error code.
struct Refusal {
    int code;
};

}  // namespace korvale::server
