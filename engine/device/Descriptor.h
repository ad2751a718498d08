#pragma once
#include <unistd.h>
#include <utility>

namespace engine {

/// An open file, folder or socket that closes itself. Below zero when opening failed.
class Descriptor {
public:
    explicit Descriptor(int number) : number(number) {}
    Descriptor(Descriptor&& other) noexcept : number(std::exchange(other.number, -1)) {}
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
    operator int() const { return number; }

private:
    int number;
};

} // namespace engine
