// How often a step asks for memory. Only the address sanitizer tells, so first: if (!CountsAllocations())
// GTEST_SKIP();
#pragma once

#include <cstddef>
#include <functional>

// Of the sanitizer's library, whose headers aren't installed everywhere; null without it
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onMalloc)(const volatile void*, size_t), void (*onFree)(const volatile void*));

inline bool CountsAllocations() {
    return __sanitizer_install_malloc_and_free_hooks;
}

inline int AllocationsIn(const std::function<void()>& step) {
    static int allocations = 0;
    static const int installed = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
    const int before = allocations;
    step();
    return installed ? allocations - before : -1;
}
