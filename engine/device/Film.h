#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/render/Image.h"

namespace Engine {

// An MP4 file whose pictures are whole JPEG pictures ("Motion JPEG"), in memory.
class Film {
public:
    // Null for any other content.
    static std::shared_ptr<const Film> Read(std::string content);

    double Seconds() const { return pictures_.back().end; }
    // Which one shows at that time; the last one stays.
    std::size_t PictureAt(double seconds) const;
    std::optional<Image> Picture(std::size_t index) const;

private:
    struct Place {
        std::size_t offset;
        std::size_t size;
        double end;  // seconds
    };

    explicit Film(std::string content) : content_(std::move(content)) {}
    void FindPictures();

    std::string content_;
    std::vector<Place> pictures_;
};

}  // namespace Engine
