#pragma once

namespace rt::gpu {

// Logs the messages of the current context's driver, such as invalid calls, as warnings. Does nothing if the driver has
// no messages.
void logDriverMessages(bool on);

}  // namespace rt::gpu
