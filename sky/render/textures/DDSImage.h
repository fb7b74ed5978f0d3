#pragma once

#include "sky/render/textures/RawReader.h"

namespace Tovu::ManagedLoader {

// "DirectDraw Surface" files, ".dds", with blocks of the kinds DXT1 and DXT5.
class DDSImage : public RawReader {
public:
    enum class Blocks { Unknown, DXT1, DXT3, DXT5 };

    void Parse(std::istream& file) override;
    Blocks PixelFormat() const { return blocks_; }

    // The whole largest level of a file without blocks, as it is; empty when the file ends before.
    std::vector<std::uint8_t> ReadData(std::istream& file) const;

protected:
    std::uint64_t LevelSize(std::uint64_t width, std::uint64_t height) const override;

private:
    bool hasFourCC_ = false;
    Blocks blocks_ = Blocks::Unknown;
    std::uint64_t dataSize_ = 0;
};

}  // namespace Tovu::ManagedLoader
