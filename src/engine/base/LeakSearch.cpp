#ifdef __SANITIZE_ADDRESS__
#include <cstdlib>

/// What libraries leave behind isn't ours:
/// - graphics drivers
/// - libinstpatch, which FluidSynth starts anew for each synthesizer, forgets a few of GLib's objects
///
/// All that the search knows of those is that GLib made them. It still finds a synthesizer that isn't deleted.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libglib\n";
}
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0";
}
/// The search for leaks can stumble over the threads of a software GPU.
static const int kDriverThreads = setenv("LP_NUM_THREADS", "0", 0);
#endif
