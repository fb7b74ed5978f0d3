#pragma once

#include <atomic>
#include <cstdint>

namespace Engine::Detail {

// What of an object the graphics side does not know yet, one bit for each part. With every change the object gets a
// number that nothing had before: whoever finds the old number again knows that it still looks the same.
class Changes {
public:
    Changes& operator|=(unsigned parts) {
        unknown_ |= parts;
        number_ = Next();
        return *this;
    }
    bool operator&(unsigned parts) const { return (unknown_ & parts) != 0; }
    std::uint64_t Number() const { return number_; }

    void NothingIsKnown() { unknown_ = ~0u; }
    void AllIsKnown() { unknown_ = 0; }

private:
    static std::uint64_t Next() {
        static std::atomic<std::uint64_t> last = 0;
        return ++last;
    }

    unsigned unknown_ = 0;
    std::uint64_t number_ = Next();
};

}  // namespace Engine::Detail
