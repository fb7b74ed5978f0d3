/*
 * Builds a screen whose two paragraphs, names and times, cover the same safe area. Both are made
 * by one helper, and a performance script on the root receives a pointer to the text of each. The
 * styles are applied last, over the finished area.
 */
#include "gallery/app/TimingsScene.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/app/CalcPerformanceTests.h"

namespace Tovu::Quenvar {

using namespace Interface;

void BuildTimingsScene(Engine::SceneObject& root) {
    constexpr float kMargin = 16;
    Dispatcher::Instance();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    auto& area = root.AddChild("Safe area").Add<SafeZoneControl>();
    area.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Both columns stretch over the whole area less the margin, so they lie on top of each other.
    // Only the alignment, left or right, keeps a name and its time apart on a line.
    const auto addLines = [&](const char* name, SpriteText::HorizontalAlignment alignment) {
        auto& column = area.Object().AddChild(name).Add<Control>();
        column.anchor = {Anchor::BothSides, Anchor::BothSides};
        column.borderMin = column.borderMax = {kMargin, kMargin};
        return column.Object().Instantiate(MakeParagraph({.alignment = alignment}), "Lines").Get<SpriteText>();
    };
    auto& script = root.Add<Tests::CalcPerformanceScript>();
    script.names = addLines("Names", SpriteText::HorizontalAlignment::Left);
    script.times = addLines("Times", SpriteText::HorizontalAlignment::Right);
    // Has to follow both calls of addLines, since the walk starts at the area and should meet the
    // columns below it.
    UIUtils::ChangeStyleRecursively(area.Object());
}

}  // namespace Tovu::Quenvar
