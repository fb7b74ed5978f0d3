#pragma once

#include <memory>
#include <string>
#include <vector>

#include "sky/render/bodies/BaseBody.h"
#include "sky/render/bodies/SkySceneObject.h"

namespace Tovu::Sky {

// An object of the solar system in the scene. From afar it is a point; as it grows, its full model is loaded and fades
// in, and once it is a point again that is given back.
//
//   sky.AddChild("").Add<SolarSceneObject>().Create(saturn, time, "Saturn", {"Saturn"});
class SolarSceneObject : public SkySceneObject {
public:
    // The tags name templates of its own, "Templates/Solar/Saturn"; without one it takes that of its kind.
    void Create(std::shared_ptr<const SolarObject> solarObject, const ITimeData& time, const std::string& mainTag,
                const std::vector<std::string>& tags);
    // Shows another object from now on.
    void ResetSolarObject(std::shared_ptr<const SolarObject> solarObject);

    const SkyObject* GetSkyObject() const override;
    // Null for an object that is never more than a point.
    BaseBody* BodyObject() const { return surfaceBody_; }
    BaseBody* PointObject() const { return pointBody_; }

    void OnEnable() override { SetTransform(); }
    void OnUpdate() override;

private:
    BaseBody* CreateBody(const std::string& name);
    BaseBody* LoadSurface(const std::vector<std::string>& tags);
    BaseBody* LoadPoint();
    bool IsPoint() const;
    void SetTransform();
    void Preload(bool isPoint);
    // Fades from one body to the other, over many calls.
    static void ChangeState(BaseBody* from, BaseBody* to);

    std::shared_ptr<const SolarObject> solarObject_;
    const ITimeData* time_ = nullptr;
    std::string mainTag_;
    BaseBody* surfaceBody_ = nullptr;
    BaseBody* pointBody_ = nullptr;
};

}  // namespace Tovu::Sky
