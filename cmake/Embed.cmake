# korvale_embed(TARGET FILE NAME): puts a text file into the program as `korvale::NAME`.
function(korvale_embed target file name)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
  file(READ ${file} text)
  file(CONFIGURE OUTPUT ${name}.cpp @ONLY CONTENT [[
#include <string_view>
namespace korvale {
extern const std::string_view @name@;
const std::string_view @name@ = R"text(@text@)text";
}
]])
  target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
endfunction()
