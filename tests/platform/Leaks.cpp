// The leak checker stays on for our own code. Graphics drivers keep some memory until the process ends, and
// they are unloaded before the checker looks, so that it could name neither them nor whom to forgive. They
// stay loaded here, and are named.
extern "C" {

int dlclose(void*) {
    return 0;
}

// GCC up to 13 misreads where the software graphics driver keeps the variables of a thread, and its leak checker then
// crashes in one process of some hundred. Leaks are found without looking there.
const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}

const char* __lsan_default_suppressions() {
    return "leak:swrast_dri\nleak:libgallium\nleak:libEGL\nleak:libGLX\nleak:libLLVM\nleak:libSDL2\nleak:"
           "libdbus\n";
}
}
