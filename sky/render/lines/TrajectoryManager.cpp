/*
 * Keeps one Trajectory for each pair of viewer and object, and passes showing, hiding, coloring
 * and hit tests on to them. ShowTrajectory() creates a path on first use. Hiding leaves it in the
 * map while it fades, and Update() erases it once it reports itself destroyed, so Update() has to
 * keep running after a hide. Viewers are held as plain pointers and must outlive their paths.
 */
#include "sky/render/lines/TrajectoryManager.h"

#include <algorithm>

#include "sky/model/frames/ITrajectoryObject.h"

namespace Tovu::Sky {

bool TrajectoryManager::BadObject(const Object& object, double jd) {
    return !object || object->TrajectoryPeriod(jd) == 0;
}

void TrajectoryManager::ShowTrajectory(const Object& object, const IViewer& viewer, double jd, const std::string& name,
                                       double pastTail, const Colors& colors, bool animated) {
    if (BadObject(object, jd)) return;
    std::unique_ptr<Trajectory>& path = trajectories_[&viewer][object];
    if (!path) {
        // This viewer's entry was already created by the lookup above, so it must not be counted.
        // A second viewer of the same object gets a name ending in " 1", because Trajectory takes
        // over a line it finds under its own name.
        const auto shows = [&](const auto& entry) { return entry.second.contains(object) && entry.first != &viewer; };
        const auto others = std::ranges::count_if(trajectories_, shows);
        const std::string number = others > 0 ? " " + std::to_string(others) : "";
        path = std::make_unique<Trajectory>("Trajectory " + name + number, pastTail);
    }
    path->ShowTrajectory(object, viewer, jd, animated);
    // After showing, since the colors are stored in the line.
    path->SetColors(colors.line, colors.dots);
}

void TrajectoryManager::Update(bool fast, double jd) {
    // Stays null when fast, so that no path gets priority. Otherwise the path whose view changed
    // most since its sampling gets it.
    const Trajectory* first = nullptr;
    double most = 0;
    if (!fast) {
        ForAll([&](const Trajectory& path) {
            const double priority = path.PriorityValue();
            if (priority <= most) return;
            most = priority;
            first = &path;
        });
    }
    ForAll([&](Trajectory& path) { path.Update(&path == first, jd); });
    // Erasing waits until all paths are updated, because removing one during ForAll() would break
    // its loop.
    for (auto& [viewer, paths] : trajectories_) {
        std::erase_if(paths, [](const auto& entry) { return entry.second->IsDestroyed(); });
    }
}

void TrajectoryManager::HideTrajectory(const Object& object, const IViewer& viewer, bool animated) {
    if (Trajectory* path = GetTrajectory(object, viewer)) path->HideAndDestroy(animated);
}

void TrajectoryManager::HideTrajectories(bool animated) {
    ForAll([&](Trajectory& path) { path.HideAndDestroy(animated); });
}

void TrajectoryManager::SetParent(const Object& object, const SolarObject* parent, double jd, bool animated) {
    // The next update of a visible path notices the new parent and takes its samples anew.
    if (!animated) return object->SetTrajectoryParent(parent);
    for (const auto& [viewer, paths] : trajectories_) {
        Trajectory* path = GetTrajectory(object, *viewer);
        if (!path) continue;
        // The callback is stored in the path it points to. It samples for the date of this call,
        // and Trajectory::Update() sets the current date right after it.
        path->Hide(true, [=, viewer = viewer] {
            object->SetTrajectoryParent(parent);
            path->ShowTrajectory(object, *viewer, jd, true);
        });
    }
}

// The pointer is valid until Update() erases the path. One that is fading out is still found.
Trajectory* TrajectoryManager::GetTrajectory(const Object& object, const IViewer& viewer) const {
    const auto paths = trajectories_.find(&viewer);
    if (paths == trajectories_.end()) return nullptr;
    const auto found = paths->second.find(object);
    return found == paths->second.end() ? nullptr : found->second.get();
}

std::vector<TrajectoryManager::Object> TrajectoryManager::GetTrajectoryObjects(const IViewer& viewer) const {
    std::vector<Object> objects;
    const auto paths = trajectories_.find(&viewer);
    if (paths == trajectories_.end()) return objects;
    for (const auto& [object, path] : paths->second) objects.push_back(object);
    return objects;
}

void TrajectoryManager::SetColors(const Object& object, const IViewer& viewer, const Colors& colors) {
    if (Trajectory* path = GetTrajectory(object, viewer)) path->SetColors(colors.line, colors.dots);
}

void TrajectoryManager::RefreshColors(const Colors& colors, const Colors& selectedColors, const Object& selected,
                                      const IViewer& selectedViewer) {
    ForAll([&](Trajectory& path) {
        // Both must match, so the same object seen by another viewer keeps the ordinary colors.
        const bool isSelected = path.TrajectoryObject() == selected && path.Viewer() == &selectedViewer;
        const Colors& own = isSelected ? selectedColors : colors;
        path.SetColors(own.line, own.dots);
    });
}

std::optional<TrajectoryManager::Hit> TrajectoryManager::HitTest(Engine::Vector2 screenPoint,
                                                                 double pixelRadius) const {
    std::optional<Hit> best;
    ForAll([&](Trajectory& path) {
        const auto hit = path.HitTest(screenPoint);
        if (!hit || hit->distance >= pixelRadius) return;
        // The radius shrinks to the best hit so far, and at equal distance the first path stays.
        // Trajectory::HitTest() reports at least 1, so a radius of 1 or less finds nothing.
        pixelRadius = hit->distance;
        best = Hit{hit->jd, &path};
    });
    return best;
}

}  // namespace Tovu::Sky
