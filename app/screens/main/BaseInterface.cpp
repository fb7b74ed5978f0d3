/*
 * Creates the common base first, then lets the derived screen register its panels through a
 * virtual hook.
 */
#include "app/screens/main/BaseInterface.h"

#include "common/interface/display/UIUtils.h"

namespace Tovu::Quenvar::UI {

void BaseInterface::OnCreate() {
    Interface::BaseInterface::OnCreate();
    RegisterPanels();
}

void BaseInterface::RefreshColors() {
    Interface::UIUtils::ChangeStyleRecursively(Object());
}

}  // namespace Tovu::Quenvar::UI
