/// Part of every test program that is built with the sanitizers. The software graphics driver keeps some
/// memory until the process ends, and so does the text library that draws the sandbox's pictures: neither is
/// our leak. Leaks are forgiven by their library's name, which is only known as long as that library stays
/// loaded.

extern "C" int dlclose(void* /*library*/)
{
    return 0;
}

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:swrast_dri.so\nleak:libEGL_mesa.so\nleak:libLLVM\nleak:libfontconfig\n";
}
