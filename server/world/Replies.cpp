/*
 * Creates the single Replies object at first use, so it exists when a Feature fills it.
 */
#include "server/world/Replies.h"

namespace korvale::server {
namespace {

Replies& replies() {
    static Replies all;
    return all;
}

}  // namespace

const Replies& Replies::instance() {
    return replies();
}

Feature::Feature(void (*add)(Replies&)) {
    add(replies());
}

}  // namespace korvale::server
