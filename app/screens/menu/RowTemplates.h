#pragma once

namespace Tovu::Quenvar::UI::Menu {

// Above the rows of a section: a gap of 24, its title, and a little air.
inline constexpr float kSectionHeader = 56;

// Makes known what the application's menus are built from: the rows that all menus have, and its own with their icons.
void RegisterRowTemplates();

}  // namespace Tovu::Quenvar::UI::Menu
