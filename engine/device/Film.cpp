#include "engine/device/Film.h"

#include <algorithm>
#include <cstdint>

namespace Engine {
namespace {

constexpr std::size_t kMostPictures = 100000;

// Numbers have four bytes, the highest first. Beyond the end there are zeros.
std::uint32_t NumberAt(std::string_view box, std::size_t at) {
    std::uint32_t number = 0;
    for (std::size_t i = at; i < at + 4; ++i) number = number << 8 | (i < box.size() ? std::uint8_t(box[i]) : 0);
    return number;
}

// A file is made of boxes within boxes: a length, a name of four letters, the content.
std::vector<std::string_view> Boxes(std::string_view all, std::string_view name) {
    std::vector<std::string_view> found;
    while (all.size() >= 8) {
        const std::size_t length = NumberAt(all, 0);
        if (length < 8 || length > all.size()) break;
        if (all.substr(4, 4) == name) found.push_back(all.substr(8, length - 8));
        all.remove_prefix(length);
    }
    return found;
}

// "minf/stbl"; empty for none.
std::string_view Box(std::string_view all, std::string_view path) {
    for (std::size_t at = 0; at < path.size(); at += 5) {
        const std::vector<std::string_view> found = Boxes(all, path.substr(at, 4));
        if (found.empty()) return {};
        all = found.front();
    }
    return all;
}

}  // namespace

std::shared_ptr<const Film> Film::Read(std::string content) {
    const std::shared_ptr<Film> film(new Film(std::move(content)));
    film->FindPictures();
    return film->pictures_.empty() || !film->Picture(0) ? nullptr : film;
}

// Pictures lie in chunks. Four tables tell where these begin, how many pictures each holds, how large they are and how
// long they show.
void Film::FindPictures() {
    for (const std::string_view track : Boxes(Box(content_, "moov"), "trak")) {
        if (Box(track, "mdia/minf/vmhd").empty()) continue;  // a sound
        const std::string_view tables = Box(track, "mdia/minf/stbl");
        const std::string_view chunks = Box(tables, "stco");
        const std::string_view counts = Box(tables, "stsc");
        const std::string_view sizes = Box(tables, "stsz");
        const double ticks = std::max(1u, NumberAt(Box(track, "mdia/mdhd"), 12));
        const double duration = NumberAt(Box(tables, "stts"), 12) / ticks;  // all of them are equal
        std::size_t entry = 0;
        for (std::size_t chunk = 0; chunk < std::min<std::size_t>(NumberAt(chunks, 4), chunks.size() / 4); ++chunk) {
            while (entry + 1 < NumberAt(counts, 4) && NumberAt(counts, 20 + 12 * entry) <= chunk + 1) ++entry;
            std::size_t offset = NumberAt(chunks, 8 + 4 * chunk);
            for (std::uint32_t left = NumberAt(counts, 12 + 12 * entry); left > 0; --left) {
                const std::size_t same = NumberAt(sizes, 4);
                const std::size_t size = same > 0 ? same : NumberAt(sizes, 12 + 4 * pictures_.size());
                const bool isWhole = size > 0 && offset <= content_.size() && size <= content_.size() - offset;
                if (!isWhole || pictures_.size() == kMostPictures) return;
                pictures_.push_back({offset, size, duration * static_cast<double>(pictures_.size() + 1)});
                offset += size;
            }
        }
        return;
    }
}

std::size_t Film::PictureAt(double seconds) const {
    const auto picture = std::ranges::upper_bound(pictures_, seconds, {}, &Place::end);
    return std::min(static_cast<std::size_t>(picture - pictures_.begin()), pictures_.size() - 1);
}

std::optional<Image> Film::Picture(std::size_t index) const {
    return DecodeImage(std::string_view(content_).substr(pictures_[index].offset, pictures_[index].size));
}

}  // namespace Engine
