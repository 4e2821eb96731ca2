/// Some tests simulate running out of memory by requesting absurd amounts.
extern "C" const char* __asan_default_options()
{
    return "allocator_may_return_null=1";
}

/// Memory that the desktop's libraries keep until the process ends.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libQt6Gui\n";
}
