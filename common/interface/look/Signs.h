#pragma once

// The signs of the interface's font, for use in the middle of a text: Signs::Azimuth + std::string(" 64°"). The tool
// that draws the font has their shapes, tools/pictures/Icons.cpp.
namespace Tovu::Interface::Signs {

inline constexpr const char* Age = "\u0520";
inline constexpr const char* Altitude = "\u0521";
inline constexpr const char* Azimuth = "\u0522";
inline constexpr const char* Twilight = "\u0523";
inline constexpr const char* Dawn = "\u0524";
inline constexpr const char* DayLength = "\u0525";
inline constexpr const char* Duration = "\u0526";
inline constexpr const char* Dusk = "\u0527";
inline constexpr const char* End = "\u0531";
inline constexpr const char* Hour = "\u0532";
inline constexpr const char* Illumination = "\u0533";
inline constexpr const char* CoreDay = "\u0534";  // the core of the Milky Way
inline constexpr const char* CoreRise = "\u0535";
inline constexpr const char* CoreSet = "\u0536";
inline constexpr const char* Core = "\u0537";
inline constexpr const char* Moon = "\u0538";
inline constexpr const char* MoonDay = "\u0539";
inline constexpr const char* MoonRise = "\u053A";
inline constexpr const char* MoonSet = "\u053B";
inline constexpr const char* Noon = "\u053C";
inline constexpr const char* Phase = "\u053D";
inline constexpr const char* Shadow = "\u053E";
inline constexpr const char* Size = "\u053F";
inline constexpr const char* Begin = "\u0540";
inline constexpr const char* Sun = "\u0541";
inline constexpr const char* SunDay = "\u0542";
inline constexpr const char* SunRise = "\u0543";
inline constexpr const char* SunSet = "\u0544";
inline constexpr const char* Visibility = "\u0545";

}  // namespace Tovu::Interface::Signs
