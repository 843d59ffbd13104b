# The compiler cache, the fast linker, and the flags for all of our own code.
find_program(CCACHE ccache)
if(CCACHE)
  # Checkouts in different folders share the cache.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
  # Without --no-fork mold's child process may still have a program open when the build runs it to list its tests.
  add_link_options(-fuse-ld=mold -Wl,--no-fork)
endif()

# Releases leave out unused functions and data.
add_compile_options($<$<CONFIG:Release>:-ffunction-sections> $<$<CONFIG:Release>:-fdata-sections>)
add_link_options($<$<CONFIG:Release>:-Wl,--gc-sections>)

if(KORVALE_SANITIZERS)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

# korvale_library(NAME [DEPENDS…]): builds all sources below this folder as one library.
function(korvale_library name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  add_library(${name} STATIC ${sources})
  korvale_target(${name})
endfunction()

function(korvale_target name)
  # Warnings are only errors in the builds of ./test. With another compiler, new warnings must not break ./run.
  target_compile_options(${name} PRIVATE -Wall -Wextra $<$<CONFIG:Debug>:-Werror> -Wnon-virtual-dtor
    -Woverloaded-virtual)
  if(KORVALE_SANITIZERS)
    # False alarms in the instrumented standard library.
    target_compile_options(${name} PRIVATE -Wno-maybe-uninitialized)
  endif()
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  if(KORVALE_COMPILE_TOGETHER)
    korvale_compile_together(${name})
  endif()
endfunction()

# For code that runs in every frame, or for every second of a match. The rest is optimised for size, which saves 4 MB.
function(korvale_fast)
  foreach(name ${ARGN})
    target_compile_options(${name} PRIVATE $<$<CONFIG:Release>:-O2>)
  endforeach()
endfunction()

# Compiles the sources of a folder in groups of about six, because compilers spend most of their time on headers.
# Names in anonymous namespaces must therefore be unique within a folder. The hash of the file name selects the group.
# The number of groups is a power of two: when a folder grows, groups are split, but never merged.
function(korvale_compile_together name)
  get_target_property(sources ${name} SOURCES)
  list(FILTER sources INCLUDE REGEX "\\.cpp$")
  set(groups)
  foreach(source ${sources})
    cmake_path(ABSOLUTE_PATH source)
    get_source_file_property(own_definitions ${source} COMPILE_DEFINITIONS)
    if(own_definitions)
      continue()
    endif()
    cmake_path(GET source PARENT_PATH folder)
    cmake_path(GET source FILENAME file)
    file(GLOB neighbours ${folder}/*.cpp)
    if(name MATCHES "-tests$")  # their folders contain only one or two files
      set(folder ${CMAKE_CURRENT_SOURCE_DIR})
      set(neighbours ${sources})
    endif()
    list(LENGTH neighbours count)
    set(parts 1)
    while(count GREATER 9)
      math(EXPR parts "${parts} * 2")
      math(EXPR count "(${count} + 1) / 2")
    endwhile()
    string(MD5 hash ${file})
    string(SUBSTRING ${hash} 0 4 hash)
    math(EXPR part "0x${hash} % ${parts}")
    file(RELATIVE_PATH group ${CMAKE_CURRENT_SOURCE_DIR} ${folder})
    string(MAKE_C_IDENTIFIER "${name}_${group}_${part}" group)
    # Relative paths, so that checkouts can share the compiler cache.
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR} OUTPUT_VARIABLE relative)
    string(APPEND ${group} "#include \"${relative}\"\n")
    list(APPEND groups ${group})
    set_source_files_properties(${source} PROPERTIES HEADER_FILE_ONLY ON)
  endforeach()
  list(REMOVE_DUPLICATES groups)
  foreach(group ${groups})
    file(CONFIGURE OUTPUT ${group}.cpp CONTENT "${${group}}")
    # The included .cpp files aren't headers, so their anonymous types are no problem.
    set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/${group}.cpp PROPERTIES
      COMPILE_OPTIONS -Wno-subobject-linkage)
    target_sources(${name} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/${group}.cpp)
  endforeach()
endfunction()
