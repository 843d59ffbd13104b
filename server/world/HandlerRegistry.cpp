#include "server/world/HandlerRegistry.h"

namespace korvale::server {
namespace {

HandlerRegistry& replies() {
    static HandlerRegistry all;
    return all;
}

}  // namespace

const HandlerRegistry& HandlerRegistry::instance() {
    return replies();
}

Feature::Feature(void (*add)(HandlerRegistry&)) {
    add(replies());
}

}  // namespace korvale::server
