/*
 * Finds the compiled program for a shader, its keywords and a look by linear search, and compiles
 * one at the first request for that combination.
 */
#include "engine/render/Programs.h"

#include <algorithm>

namespace Engine::Detail {

const Program* Programs::Get(const Material& material, const Look& look, bool canWait) {
    const auto& shader = material.GetShader();
    const auto known = std::ranges::find_if(all_, [&](const Compiled& other) {
        return other.shader == shader && other.look == look && other.keywords == material.Keywords();
    });
    if (known != all_.end()) return &known->program;
    if (canWait && Count() >= most_) return nullptr;
    std::vector<std::string> keywords = material.Keywords();
    if (look.isFading) keywords.emplace_back("FADING");
    if (look.isPlain) keywords.emplace_back("PLAIN");
    // Stored are the material's own keywords, without the two added above, because the search
    // compares them with the material's again.
    return &all_.emplace_back(shader, material.Keywords(), look, Program(*shader, look.pass, keywords)).program;
}

}  // namespace Engine::Detail
