// Suppresses leaks of libraries in the sanitizer build: those of the graphics driver, and of the sound library for OGG
// files with a truncated header. dlclose() does nothing, because suppressions only work while the library is loaded.
extern "C" {
int dlclose(void*) {
    return 0;
}
const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL_mesa\nleak:libLLVM\nleak:vorbis_info_init\n";
}
}
