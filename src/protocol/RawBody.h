#pragma once

#include "protocol/Package.h"

#include <chrono>
#include <string>

namespace pugi {
class xml_document;
}

// Bodies in a binary format of their own instead of protobuf. The current server sends none.
namespace korvale {

using LocalTime = std::chrono::local_seconds;

// A date takes seven bytes: a 16-bit year, then month, day, hour, minute and second.
void writeDate(PackageOut& out, LocalTime date);
LocalTime readDate(PackageIn& in);
std::string readDateString(PackageIn& in);  // "2016-3-5 9:7:42"

pugi::xml_document readXml(PackageIn& in);  // a text with a 16-bit length
rt::Bytes readByteArray(PackageIn& in);     // the rest of the frame
double readLong(PackageIn& in);             // two 32-bit halves; a negative high one counts as 0

// Replaces the compressed body by the decompressed one.
void deCompress(PackageIn& in);

}  // namespace korvale
