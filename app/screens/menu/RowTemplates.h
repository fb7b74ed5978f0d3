#pragma once

namespace Tovu::Quenvar::UI::Menu {

// Makes known what the application's menus are built from: the rows that all menus have, and its own with their icons.
void RegisterRowTemplates();

}  // namespace Tovu::Quenvar::UI::Menu
