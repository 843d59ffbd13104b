#pragma once

namespace rt {
class Library;
}

namespace korvale {

// Makes the screens that are built known to the module manager, by the entry classes of the module table.
void defineModules(rt::Library& library);

}  // namespace korvale
