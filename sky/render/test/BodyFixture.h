/*
 * Builds the small sky in which the body tests run. Planet makes an object from a made-up record,
 * and BodyTest owns the viewer, the navigator, the host callbacks and the date that bodies read. A
 * test sets the date and the viewer's place first, then calls AddBody, which works out the scene
 * position once from them, and lets frames pass until the body is ready.
 */
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/render/test/RenderFixture.h"
#include "engine/scene/test/Frames.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/surfaces/SolarBody.h"
#include "sky/render/templates/BodyTemplates.h"
#include "sky/render/test/GlobeViewer.h"

namespace Tovu::Sky {

// The lookup has an answer for whatever id is asked, and the chain of parents ends: for Planet(31,
// "Moon", 3), record 31 has parent 3, record 3 has parent 0 and record 0 has none.
inline std::shared_ptr<PlanetSolarObject> Planet(int id, const char* name, int parent = 0) {
    return SolarConstructor::CreatePlanetObject(id, [&](int wanted) {
        Data::Planet record;
        record.Id = wanted;
        record.Radius = 6371;
        record.Selectable = true;
        record.HasModel = false;
        record.Name = wanted == id ? name : "";
        if (wanted != 0) record.ParentId = wanted == id ? parent : 0;
        return std::optional(record);
    });
}

class BodyTest : public Engine::RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        RegisterBodyTemplates();
        viewer.tan = 0.5;
        viewer.near = 0.1;
        viewer.farMNear = 1e6;
        host.GetViewer = [this] { return &viewer; };
        host.GetNavigator = [this] { return &navigator; };
        host.GetProjectionHighQuality = [] { return true; };
    }
    static void RunFrames(int count) {
        // Set anew on each call, so a test that changed the step gets 0.1 s back here.
        Engine::Global<Engine::Clock>().SetFixedStep(0.1);
        Engine::RunFrames(count);
    }
    template <class Ready>
    static void RunUntil(const Ready& ready) {
        // A failed ASSERT leaves only this function; the calling test goes on.
        ASSERT_TRUE(Engine::WaitFor(ready, [] { RunFrames(1); }));
    }
    // Whose first frames are dark.
    void AddDarkroom() {
        camera->Object().Add<Darkroom>();
        for (int i = 0; i < 5; ++i) Draw();
    }
    BaseBody& AddBody(const PlanetSolarObject& object, std::vector<std::string> surfaces) {
        Engine::SceneObject& child = Root().AddChild("body");
        child.SetLocalPosition(viewer.AstroToScene(object.GetPosition(time.Jd(), navigator), true, false));
        auto& body = child.Add<SolarBody>();
        body.surfaceNames = std::move(surfaces);
        body.Init(object, time, object.name);
        body.SetVisible(true);
        return body;
    }
    // Of the last part of a surface that has several.
    static const Engine::Material& MaterialOf(const BaseBody& body, const char* surface) {
        return *body.GetSurface(surface)->Object().GetAllBelow<Engine::MeshRenderer>().back()->SharedMaterial();
    }

    GlobeViewer viewer;
    SunNavigator navigator;
    SkyHost host;
    TimeManager time;
};

}  // namespace Tovu::Sky
