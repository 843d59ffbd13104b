#include "sdk/SdkRecords.h"

namespace korvale {

std::string toJsonString(const nlohmann::json& value) {
    // Invalid UTF-8 in a name must not prevent a payment.
    return value.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace korvale
