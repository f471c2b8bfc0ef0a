// The leak checker stays on for our own code. Graphics drivers keep some memory until the process ends, and
// they are unloaded before the checker looks, so that it could name neither them nor whom to forgive. They
// stay loaded here, and are named.
extern "C" {

int dlclose(void*) {
    return 0;
}

const char* __lsan_default_suppressions() {
    return "leak:swrast_dri\nleak:libgallium\nleak:libEGL\nleak:libGLX\nleak:libLLVM\nleak:libSDL2\nleak:"
           "libdbus\n";
}
}
