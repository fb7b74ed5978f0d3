#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "sky/render/lines/Trajectory.h"

namespace Tovu::Sky {

// The paths that all viewers see: Global<TrajectoryManager>(). One for each object and viewer.
class TrajectoryManager {
public:
    using Object = std::shared_ptr<ITrajectoryObject>;

    struct Colors {
        Engine::Color line;
        Engine::Color dots;
    };

    // Nothing for an object that does not come round.
    void ShowTrajectory(const Object& object, const IViewer& viewer, double jd, const std::string& name,
                        double pastTail, const Colors& colors, bool animated = true);
    // Once a frame. While things move fast no path takes all its samples anew for a better look.
    void Update(bool fast, double jd);
    void HideTrajectory(const Object& object, const IViewer& viewer, bool animated = true);
    void HideTrajectories(bool animated = true);
    // From now on around another body.
    void SetParent(const Object& object, const SolarObject* parent, double jd, bool animated);

    Trajectory* GetTrajectory(const Object& object, const IViewer& viewer) const;
    std::vector<Object> GetTrajectoryObjects(const IViewer& viewer) const;
    void SetColors(const Object& object, const IViewer& viewer, const Colors& colors);
    // One path stands out.
    void RefreshColors(const Colors& colors, const Colors& selectedColors, const Object& selected,
                       const IViewer& selectedViewer);

    struct Hit {
        double jd;
        Trajectory* trajectory;
    };
    // The path that passes nearest to a point of the screen, given from its middle, and no farther than so many pixels.
    std::optional<Hit> HitTest(Engine::Vector2 screenPoint, double pixelRadius) const;

    static bool BadObject(const Object& object, double jd);

private:
    using Paths = std::map<Object, std::unique_ptr<Trajectory>>;

    template <class F>
    void ForAll(const F& visit) const {
        for (const auto& [viewer, paths] : trajectories_) {
            for (const auto& [object, path] : paths) visit(*path);
        }
    }

    std::map<const IViewer*, Paths> trajectories_;
};

}  // namespace Tovu::Sky
