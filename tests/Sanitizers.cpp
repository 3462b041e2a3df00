/// Part of every test program that is built with the sanitizers. The software graphics driver keeps some
/// memory until the process ends, and so does the text library that draws the sandbox's pictures: neither is
/// our leak. Leaks are forgiven by their library's name, which is only known as long as that library stays
/// loaded.

#include <sys/mman.h>

#include <cstddef>
#include <cstdint>

extern "C" int dlclose(void* /*library*/)
{
    return 0;
}

extern "C" const char* __lsan_default_suppressions()
{
    return "leak:swrast_dri.so\nleak:libEGL_mesa.so\nleak:libLLVM\nleak:libfontconfig\n";
}

/// Called for each new block. Clearing the memory of pictures in small pages would take a third of all tests'
/// time.
extern "C" void __sanitizer_malloc_hook(const volatile void* block, std::size_t size)
{
    constexpr std::size_t LargePage = 2 << 20;
    if (size < LargePage / 2)
        return;
    const std::uintptr_t offset = reinterpret_cast<std::uintptr_t>(block) % LargePage;
    ::madvise(const_cast<char*>(static_cast<const volatile char*>(block)) - offset, offset + size,
              MADV_HUGEPAGE);
}
