#include "sdk/BasePlatformSDK.h"

#include "sdk/SdkResultEvent.h"

namespace korvale {

void BasePlatformSDK::initSDK(const SdkInitInfo&) {
    results.emit({SdkResultEvent::INIT_RESULT, SdkResultEvent::INIT_RESULT});
}

}  // namespace korvale
