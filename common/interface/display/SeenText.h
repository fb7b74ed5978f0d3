#pragma once

#include <string>
#include <vector>

namespace Tovu::Interface {

// A text with tags in the order in which it is seen, for what draws strictly from left to right. Each character keeps
// the look that its tags give it: "<b>אב</b> ג" becomes "ג <b>בא</b>".
struct SeenText {
    explicit SeenText(const std::string& stored);

    std::string text;
    // Where each character of the stored text stands in this one; tags are counted, and stand where the next character
    // does.
    std::vector<int> places;
};

}  // namespace Tovu::Interface
