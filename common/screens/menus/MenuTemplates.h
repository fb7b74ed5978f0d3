#pragma once

namespace Tovu::Interface::Menu {

// Makes the rows of menus known, "Templates/Interface/ListItem" and others. What belongs to an application's own rows,
// as their icons and sliders, it adds itself.
void RegisterMenuTemplates();

}  // namespace Tovu::Interface::Menu
