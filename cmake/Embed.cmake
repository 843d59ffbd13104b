# korvale_embed(TARGET NAMESPACE FILE…): embeds text files in the program. Ground.glsl becomes the std::string_view
# NAMESPACE::groundText, which has to be declared where it is used. To be called once per target.
function(korvale_embed target namespace)
  set(texts)
  foreach(file ${ARGN})
    cmake_path(ABSOLUTE_PATH file)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
    cmake_path(GET file STEM name)
    string(SUBSTRING ${name} 0 1 first)
    string(SUBSTRING ${name} 1 -1 rest)
    string(TOLOWER ${first} first)
    file(READ ${file} text)
    string(APPEND texts "extern const std::string_view ${first}${rest}Text;\n"
                        "const std::string_view ${first}${rest}Text = R\"text(${text})text\";\n")
  endforeach()
  file(CONFIGURE OUTPUT ${target}_texts.cpp @ONLY CONTENT [[
#include <string_view>
namespace @namespace@ {
@texts@}
]])
  target_sources(${target} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${target}_texts.cpp)
endfunction()
