#pragma once

#include "sky/render/textures/RawReader.h"

namespace Tovu::ManagedLoader {

// The texture files of phones, ".pvr", in their second version.
class PVRImage : public RawReader {
public:
    void Parse(std::istream& file) override;

protected:
    std::uint64_t LevelSize(std::uint64_t width, std::uint64_t height) const override;

private:
    std::uint64_t bitsPerPixel_ = 1;
};

}  // namespace Tovu::ManagedLoader
