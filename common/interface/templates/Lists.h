#pragma once

#include <memory>
#include <string>

#include "common/interface/control/Control.h"
#include "engine/Engine.h"

// What lists are made of.
//
//   auto& row = *Object().Instantiate(MakeListItem({.text = "Moon", .icon = "moon", .colorTag = "MoonColor"}), "Moon")
//                    .Get<ListItem>();
//   row.SetRight(row.Object().Instantiate(MakeSwitcher("MoonColor"), "Switch").Get<Control>());
namespace Tovu::Interface {

// A row as wide as its list (ListItem).
struct ListItemOptions {
    std::string text;
    std::string comment;
    std::string icon;  // on a disc; empty for none
    std::string colorTag = "IconNormal";
    std::string discColorTag = "CardBackground";
};
Engine::Template MakeListItem(const ListItemOptions& options);

// The same with a picture in place of the icon (ImageListItem).
Engine::Template MakeImageListItem(const ListItemOptions& options, std::shared_ptr<Engine::Texture> picture);

// The title of a section. It covers the rows that pass below it.
Engine::Template MakeListHeader(const std::string& text);

// What a row leads to, for its right end (ListItemDetails): perhaps a value, and a mark that stands alone as a button
// for groups that can be chosen themselves.
Engine::Template MakeListItemDetails(const std::string& value = {});

}  // namespace Tovu::Interface
