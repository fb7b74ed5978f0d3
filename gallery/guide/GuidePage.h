#pragma once

#include "common/interface/panels/Panel.h"
#include "common/interface/templates/Bars.h"
#include "gallery/guide/GuideSky.h"

namespace Tovu::Quenvar {

// What the field guide tells about one object, below a bar.
class GuidePage : public Interface::Panel {
public:
    // Set by the template.
    Engine::Ref<GuideCard> card;
    Engine::Ref<Interface::NavigationBar> bar;

    // To share; empty where the page shows none.
    std::string passList;

    void Show(const GuideSky& sky, const Sky::SkyObject& object);
    // The same object as it is now. Once all is there again, ShowInPlace lets its reader go on.
    void Fill(const GuideSky& sky, const Sky::SkyObject& object);

    std::string ClassName() const override { return "GuidePage"; }
    void OnUpdate() override;
};

// It comes in from the right. Who makes it gives the buttons of its bar their work.
Engine::Template MakeGuidePage(const Interface::TitleBarOptions& bar);

}  // namespace Tovu::Quenvar
