/*
 * Keeps the single registry in a function-local static, so it exists as soon as the first Feature
 * registers.
 */
#include "server/world/HandlerRegistry.h"

namespace korvale::server {
namespace {

HandlerRegistry& registry() {
    static HandlerRegistry all;
    return all;
}

}  // namespace

const HandlerRegistry& HandlerRegistry::instance() {
    return registry();
}

Feature::Feature(void (*add)(HandlerRegistry&)) {
    add(registry());
}

}  // namespace korvale::server
