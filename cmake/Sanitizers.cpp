// What the sanitizers are told, linked into every program of a sanitized build: it holds also for one started by hand.
extern "C" {

// The sanitizers ask for these by name, before main().
const char* __asan_default_options() {
    // Else the check for leaks guesses where libraries keep data of a thread, and now and then crashes by a wrong
    // guess.
    return "intercept_tls_get_addr=0:"
           "detect_stack_use_after_return=1:strict_string_checks=1:check_initialization_order=1";
}
const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// One line `leak:NAME` for each library that loses memory. Never a name of ours.
const char* __lsan_default_suppressions() { return ""; }

// An exception that two threads hold counts them inside the standard library, where the sanitizer can't see it.
const char* __tsan_default_suppressions() { return "race:std::__exception_ptr::exception_ptr::_M_release"; }

// Libraries stay loaded. Otherwise what a graphics driver still holds would count as lost, by a caller without a name.
int dlclose(void*) noexcept { return 0; }

}  // extern "C"
