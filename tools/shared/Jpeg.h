#pragma once

#include <string>

#include "engine/render/Image.h"

enum class JpegColors {
    Half,  // at half the width and height, which eyes don't notice
    Full,  // for pictures that are data
};
std::string EncodeJpeg(const Engine::Image& image, int quality = 90, JpegColors colors = JpegColors::Half);
