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
/// Else the checker notes where each thread's own variables of a graphics driver lie. Once in some 250 games they begin
/// 16 bytes behind the start of a page: it then guesses wrongly how many there are, and the search for leaks crashes
/// ("Tracer caught signal 11"). What they point to isn't taken for a leak without that note, either.
extern "C" const char* __lsan_default_options() {
    return "print_suppressions=0:intercept_tls_get_addr=0";
}
/// The search for leaks can stumble over the threads of a software GPU.
static const int kDriverThreads = setenv("LP_NUM_THREADS", "0", 0);
#endif
