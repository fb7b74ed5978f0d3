#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "astronomy/Astronomy.h"
#include "mathlib/AnimatedEntity.h"
#include "mathlib/IndexedDeque.h"
#include "sky/render/lines/LineMesh.h"

namespace Tovu::Sky {

// The path of one object as one viewer sees it: where it was, up to where it is, and as dots where it will be.
//
//   Trajectory path("Mars", 0.5f);
//   path.ShowTrajectory(mars.TrajectoryObject(), viewer, jd, true);
//   path.Update(true, jd);  // once a frame
//
// Its line stands below the object "Sky/Trajectories" of the scene. It is drawn through samples, denser where the view
// is near or the path curves. They are taken once; as the date moves, only the ends change.
class Trajectory {
public:
    using Vector3D = MathLib::Vector3D;

    static constexpr float AppearingTime = 1;
    // Between samples, as a part of the view.
    static constexpr double BaseSpaceStep = 0.05;
    // Paths fade in; otherwise they grow from their past end.
    bool AppearingViaAlpha = true;
    // Whether a path that is seen from its end gets fewer samples.
    bool AngleSensitiveFrequency = false;

    // `pastTail` is the part of a period that lies behind the object.
    Trajectory(std::string name, double pastTail);
    ~Trajectory();
    Trajectory(const Trajectory&) = delete;

    const std::shared_ptr<ITrajectoryObject>& TrajectoryObject() const { return object_; }
    const IViewer* Viewer() const { return viewer_; }
    LineMesh* Line() const { return line_.Get(); }

    void ShowTrajectory(std::shared_ptr<ITrajectoryObject> object, const IViewer& viewer, double jd, bool animated);
    // Only one path in a frame should have priority: it may take all its samples anew when the view came much nearer or
    // went away.
    void Update(bool priority, double jd);
    void Hide(bool animated, std::function<void()> hidden = {});
    void HideAndDestroy(bool animated);
    void Destroy();
    bool IsDestroyed() const { return !object_; }

    void SetColors(const Engine::Color& line, const Engine::Color& dots);
    float Alpha() const { return line_ ? line_->alpha : 0; }
    // How much the view has changed since the samples were taken; 1 for not at all.
    double PriorityValue() const;

    struct Hit {
        double jd;
        double distance;  // in pixels
    };
    // The date at which the object passes a point of the screen, given from its middle.
    std::optional<Hit> HitTest(Engine::Vector2 screenPoint) const;

    double FirstVisibleJD() const { return DateAt(range_.firstVisible); }
    double LastVisibleJD() const { return DateAt(range_.lastVisible); }
    int SampleCount() const { return dates_.Count(); }
    // Whether it comes back to where it begins, so that it could be drawn as a ring.
    bool CanBeCycled() const;

    // Dates of samples are whole ticks of a day's 2^36th part, so that many steps add up exactly.
    static std::int64_t LongJD(double jd);
    // How many samples, and which part of a period, show at one side of the object, and how many are kept.
    struct Side {
        std::array<double, 2> part;
        std::array<int, 2> count;
        explicit Side(double tail);
    };

private:
    static constexpr int kPast = -1;
    static constexpr int kFuture = 1;

    Side past_;
    Side future_;
    std::string name_;
    std::shared_ptr<ITrajectoryObject> object_;
    const IViewer* viewer_ = nullptr;
    Engine::Ref<LineMesh> line_;
    MathLib::IndexedDeque<Vector3D> places_;
    MathLib::IndexedDeque<double> dates_;
    double jd_ = 0;
    double scale_ = 1;
    LineMesh::Range range_{};
    const SolarOrbit* orbit_ = nullptr;
    std::weak_ptr<Astronomy::OrbitCache> motion_;  // of that orbit, which goes when its object gets other ones
    const SolarObject* parent_ = nullptr;
    float orbitFade_ = 1;
    MathLib::AnimatedFloat fade_;
    MathLib::AnimatedFloat opening_;

    bool MakeLine();
    void Follow(const SolarOrbit* orbit);
    void Resample();
    void AddTail(int direction, int count);
    bool RefreshList(bool priority);
    bool TrimOrExtend(int direction, double period);
    void SetVisible(double period);
    void ShowLine(bool isNew, float opened);
    int LastVisible(float opened) const;
    int FindJDInList(double jd) const;
    double TimeAway(int direction, double period, double part) const;
    bool HiddenPoint(double jd) const;
    double Scale() const;
    double DateAt(int index) const;
    double LineScale() const;
};

}  // namespace Tovu::Sky
