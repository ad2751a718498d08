#include <cstdio>

int main() {
    std::puts("nimbara");
    return 0;
}
