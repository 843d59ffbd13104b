#include "engine/ErrorManager.h"

#include "engine/LogManager.h"

#include <stdexcept>

namespace korvale {

void ErrorManager::throwErrorMsg(const std::string& text) {
    if (LogManager::exists()) LogManager::instance().writeLog(LogManager::Level::Error, "ErrorManager", text);
    throw std::runtime_error(text);
}

}  // namespace korvale
