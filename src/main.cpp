#include <cstdio>

int main() {
    std::puts("Coralvina");
    return 0;
}
