#pragma once

#include "data/Outcome.h"

#include <ostream>

namespace korvale {

// Lets failed assertions show an outcome as text.
inline void PrintTo(Outcome outcome, std::ostream* out) {
    if (outcome.isRefusal())
        *out << "refusal " << outcome.errCode();
    else
        *out << (outcome.hasNoAnswer() ? "no answer" : "success");
}

}  // namespace korvale
