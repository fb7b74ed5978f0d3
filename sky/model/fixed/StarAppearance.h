#pragma once

#include <cstdint>

#include "engine/math/Color.h"

// How stars and discs look on a screen.
namespace Tovu::Sky::SkyUtils {

// The classes of the stars, with their temperatures in kelvin.
enum class SpectralType { O = 60000, B = 30000, A = 10000, F = 7500, G = 6000, K = 5000, M = 3500 };

// By the colour index B-V, from blue (-0.5) over white to orange (3.5): a place in a table of 128 colours.
std::uint8_t ColorIndexFromBV(float bv);
const Engine::Color& ColorFromBV(float bv);
float TemperatureFromBV(float bv);  // kelvin, after Ballesteros (2012)
// Hue in degrees. Without saturation all four components are the value, the alpha too.
Engine::Color HSV2Color(float hue, float saturation, float value);

// How much of the stars is left under a light pollution from 0 to 1, the steps of the Bortle scale; 1 under a dark sky.
float BortleInScale(float lightPollution);

// How far away a star is drawn, Earth radii; parsecs, 0 when nobody knows.
double Star3DDistance(double distanceInParsec);

// How far a view is zoomed in, from 0 to 1: up to the scale of 4, and from there to 6.
float GetSmallScaleKoef(float scale);
float GetBigScaleKoef(float scale);

// Between the radius of a disc and its size on a screen of so many pixels from bottom to top.
float PixelSizeByRadius(double cameraHeight, double cameraTan, double radius, double distance);
float RadiusByPixelSize(float cameraHeight, double cameraTan, double distance, double pixelSize);

}  // namespace Tovu::Sky::SkyUtils
