#pragma once

#include <deque>
#include <optional>

#include "engine/render/Material.h"
#include "engine/render/Program.h"

namespace Engine::Detail {

// What materials were drawn with until now. They stay where they are.
class Programs {
public:
    // Simple cases are compiled for themselves: a page of one colour costs a fifth.
    struct Look {
        int pass = 0;
        bool isFading = false;  // at an edge of the clip area
        bool isPlain = false;   // the main texture is white

        friend bool operator==(const Look&, const Look&) = default;
    };

    // Compiles it when it is needed first. One that can wait is null as long as no new ones are allowed.
    const Program* Get(const Material& material, const Look& look, bool canWait = false);
    std::size_t Count() const { return all_.size(); }
    // So many from now on; without a number as many as are needed.
    void AllowNew(std::optional<std::size_t> count) { most_ = count ? Count() + *count : kAll; }

private:
    struct Compiled {
        std::shared_ptr<const Shader> shader;
        std::vector<std::string> keywords;
        Look look;
        Program program;
    };

    static constexpr std::size_t kAll = ~std::size_t{0};
    std::deque<Compiled> all_;
    std::size_t most_ = kAll;
};

}  // namespace Engine::Detail
