// For the leak check of the sanitizer build. The graphics driver keeps some memory to the end and is unloaded
// before that is looked at, so that nobody could tell whose it was. It stays loaded, and isn't asked. Nor is the sound
// library, which forgets a little of every OGG file that is cut off in its head.
extern "C" {
int dlclose(void*) {
    return 0;
}
const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libEGL_mesa\nleak:libLLVM\nleak:vorbis_info_init\n";
}
}
