#pragma once

#include "common/interface/Interface.h"
#include "common/interface/templates/Bars.h"

namespace Tovu::Interface {

// What a page that covers the screen is made of. Its panel hands its progress to the animator.
//
//   const FullPage page = MakeFullPage(panel, {.title = "Reminders"});
//   page.content.Object().Instantiate(...);
struct FullPage {
    PanelAnimator& animator;
    NavigationBar& bar;
    Control& content;  // below the bar and inside the safe area
};
FullPage MakeFullPage(Panel& panel, TitleBarOptions bar);

}  // namespace Tovu::Interface
