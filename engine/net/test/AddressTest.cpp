#include "engine/net/Address.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Address, ValuesAreEscapedWhole) {
    EXPECT_EQ(Address::EscapeValue("aZ09-._~"), "aZ09-._~");
    EXPECT_EQ(Address::EscapeValue("{\"q\":\"Я&=+#\"}"), "%7B%22q%22%3A%22%D0%AF%26%3D%2B%23%22%7D");
}

TEST(Address, OnlyUnsafeCharactersOfAnAddressAreEscaped) {
    const std::pair<const char*, const char*> cases[] = {
        {"https://a.org/x y?q=ü&r=[1]#f", "https://a.org/x%20y?q=%C3%BC&r=%5B1%5D#f"},
        {"https://a.org/a%20b%2", "https://a.org/a%20b%252"},
        {"https://bücher.org", "https://bücher.org"},
        {"https://a.org/\r\nHost: b", "https://a.org/%0D%0AHost:%20b"},
        {"file:///tmp/a b", "file:///tmp/a%20b"},
    };
    for (const auto& [address, escaped] : cases) EXPECT_EQ(Address::EscapeUnsafe(address), escaped);
}

TEST(Address, FilesMayHaveAnyName) {
    const std::pair<const char*, const char*> cases[] = {
        {"/tmp/a b.png", "file:///tmp/a b.png"},
        {"/tmp/a%20b?c#d", "file:///tmp/a%2520b%3Fc%23d"},
        {"file:///tmp/a%20b", "file:///tmp/a%20b"},
        {"jar:file:///app!/a%20b", "jar:file:///app!/a%20b"},
    };
    for (const auto& [path, address] : cases) EXPECT_EQ(Address::AddFileScheme(path), address);
}

TEST(Address, AuthorityIsTheHostWithAnUnusualPort) {
    const std::pair<const char*, const char*> cases[] = {
        {"https://user:secret@a.org/x", "a.org"},
        {"https://a.org:443/x", "a.org"},
        {"http://a.org:443/x", "a.org:443"},
        {"http://127.0.0.1:8080", "127.0.0.1:8080"},
        {"no address", ""},
        {"", ""},
    };
    for (const auto& [address, authority] : cases) EXPECT_EQ(Address::Authority(address), authority) << address;
}

}  // namespace
}  // namespace Engine
