#include "sdk/SdkRecords.h"

namespace korvale {

std::string toJsonString(const nlohmann::json& value) {
    // A name with broken bytes must not stop a payment.
    return value.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

}  // namespace korvale
