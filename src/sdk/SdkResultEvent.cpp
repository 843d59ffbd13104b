/*
 * Formats a platform result for logs: a login through its own masked text, other data only as null
 * or asterisks.
 */
#include "sdk/SdkResultEvent.h"

#include <fmt/format.h>

namespace korvale {

std::string SdkResultEvent::toString() const {
    return fmt::format("type:{} childType:{} success:{} data:{}", type, childType, success,
                       login            ? login->toString()
                       : data.is_null() ? "null"
                                        : "***");
}

}  // namespace korvale
