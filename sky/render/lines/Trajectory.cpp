/*
 * Samples the positions of a moving object at chosen dates and feeds them to a LineMesh, so that
 * its path can be drawn and hit by a screen point. ShowTrajectory() comes first: it gets the line,
 * takes the samples and starts the animation. Update() then advances the fades, lets RefreshList()
 * trim, extend or retake the samples, and hands the result to the mesh. places_ and dates_ run in
 * parallel with dates ascending, and range_ holds indices into both. jd_, scale_ and orbit_ must
 * be set before sampling, since step lengths and tail limits come from them.
 */
#include "sky/render/lines/Trajectory.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/frames/IViewer.h"

namespace Tovu::Sky {

using Engine::Global;
using MathLib::Curve;
using MathLib::Vector3D;

namespace {

constexpr double kTicks = 68719476736.0;  // 2^36 a day
// Keeps a step from rounding to zero ticks, which would leave AddTail() standing at the same date.
constexpr std::int64_t kLeastStep = 6;
// About 1e-8 day, or 0.86 milliseconds.
constexpr std::int64_t kFineStep = 687;  // theories are not smooth over shorter times
constexpr double kSharpestTurn = 10 * MathLib::MathEx::Deg2Rad;
// Bounds Scale() on both sides, so that it can be divided by and compared as a ratio.
constexpr double kScaleLimit = 268435456;  // 2^28

// Around JD 2451545 neighbouring doubles lie 2^-31 day, or 32 ticks, apart, so the result can be
// coarser than the ticks. AddTail() therefore carries the tick count from step to step, not the
// date.
double ToJD(std::int64_t ticks) {
    return static_cast<double>(ticks) / kTicks;
}

// The time over which a speed is measured.
double SpeedTime(double period) {
    // A period of 365 days gives 0.00365 day, a period of 1 day is raised to 0.0001, and 100000
    // days or more give 1.
    return std::clamp(period / 100000, 0.0001, 1.0);
}

// Where between two points something is nearest to a third one, from 0 to 1.
double NearestOffsetInSegment(const Vector3D& point, const Vector3D& a, const Vector3D& b) {
    const Vector3D way = b - a;
    // Equal ends make this 0, so the next line returns before it would divide by a zero length.
    const double along = Vector3D::Dot(point - a, way);
    return along <= 0 ? 0 : std::min(along / way.SqrMagnitude(), 1.0);
}

}  // namespace

// Rounds the magnitude to the nearest tick and puts the sign back last, so 1.5 gives 103079215104
// and -1.5 its exact negative. Also used for lengths of time. From 2^27 days on the result no
// longer fits 64 bits.
std::int64_t Trajectory::LongJD(double jd) {
    const double days = std::floor(std::abs(jd));
    const auto ticks = static_cast<std::int64_t>(days) * static_cast<std::int64_t>(kTicks) +
                       static_cast<std::int64_t>((std::abs(jd) - days) * kTicks + 0.5);
    return jd < 0 ? -ticks : ticks;
}

// Index 0 is what is shown, index 1 what is kept. A tail of 0.5 gives parts 0.5 and 0.6 and counts
// 500 and 600. count is computed from part, so part has to stay declared before it.
Trajectory::Side::Side(double tail)
    : part{tail, tail + 0.1}, count{static_cast<int>(part[0] * 1000), static_cast<int>(part[1] * 1000)} {}

// The future gets the rest, so the shown parts of both sides add up to one period.
Trajectory::Trajectory(std::string name, double pastTail)
    : past_(pastTail), future_(1 - pastTail), name_(std::move(name)) {}

Trajectory::~Trajectory() {
    Destroy();
}

// --- Showing and hiding

bool Trajectory::MakeLine() {
    if (line_) return true;
    const Engine::SceneObject* sky = Global<Engine::Scene>().FindByName("Sky");
    Engine::SceneObject* folder = sky ? sky->Find("Trajectories") : nullptr;
    if (!folder) return false;
    // A line that already bears this name is taken over, so paths that exist side by side need
    // different names.
    Engine::SceneObject* object = folder->Find(name_);
    if (!object) object = Global<Engine::Templates>().Instantiate("Templates/Trajectory", *folder);
    if (!object) return false;
    object->SetName(name_);
    line_ = object->Get<LineMesh>();
    return true;
}

// The viewer is kept as a plain pointer and must outlive its use here, while the object is shared.
// Calling this on a path that is still hiding brings it back.
void Trajectory::ShowTrajectory(std::shared_ptr<ITrajectoryObject> object, const IViewer& viewer, double jd,
                                bool animated) {
    object_ = std::move(object);
    viewer_ = &viewer;
    if (!object_ || !MakeLine()) return;
    line_->trajectoryObject = object_.get();
    line_->viewer = viewer_;
    jd_ = jd;
    orbitFade_ = 1;
    Resample();

    // A callback left over from Hide() would otherwise run when the new fade finishes, and might
    // destroy the path just shown.
    fade_.OnFinish.Clear();
    opening_.OnFinish.Clear();
    // When animated, just one of the two animations gets the time and the other gets zero.
    const float fadeTime = animated && AppearingViaAlpha ? AppearingTime : 0;
    const float openingTime = animated && !AppearingViaAlpha ? AppearingTime : 0;
    fade_.StartAnimation(1, 0, Curve::NonLinear, fadeTime);
    opening_.StartAnimation(1, 0, Curve::NonLinear, openingTime);
    line_->alpha = fade_.Current() * viewer.TrajectoryAlpha(*object_);
    ShowLine(true, opening_.Current());
    line_->Object().SetActive(true);
}

void Trajectory::Hide(bool animated, std::function<void()> hidden) {
    fade_.OnFinish.Assign(std::move(hidden));
    // Starts from the alpha now on the line, not from 1, since the path may still be appearing.
    fade_.StartAnimation(0, Alpha(), Curve::NonLinear, animated ? AppearingTime : 0);
    if (!animated && line_) line_->alpha = 0;
}

void Trajectory::HideAndDestroy(bool animated) {
    // Frees the name at once, so that a new path with the same name does not find this line in
    // MakeLine() while it fades out.
    if (line_) line_->Object().SetName("toDestroy");
    Hide(animated, [this] { Destroy(); });
}

// May run from inside the fade's callback. Dropping object_ is what makes IsDestroyed() true,
// after which the manager erases the path. A second call finds nothing left to do.
void Trajectory::Destroy() {
    if (line_) line_->Object().Destroy();
    line_ = {};
    object_.reset();
    places_.Clear();
    dates_.Clear();
    range_ = {};
}

void Trajectory::SetColors(const Engine::Color& line, const Engine::Color& dots) {
    // The colors live in the line alone, so they must be set after ShowTrajectory() has made it.
    if (!line_) return;
    line_->lineColor = line;
    line_->dotColor = dots;
}

// --- Each frame

void Trajectory::Update(bool priority, double jd) {
    const float seconds = Global<Engine::Clock>().FrameTime();
    float fade = fade_.Current();
    if (fade_.Processing()) fade = fade_.Update(seconds);  // may destroy the line
    // Tested after the fade, because its callback may just have run Destroy().
    if (!object_ || !line_) return;
    jd_ = jd;
    // Takes one second from full to none while the object's present place is hidden, and as long
    // to come back.
    orbitFade_ = std::clamp(orbitFade_ + (HiddenPoint(jd_) ? -seconds : seconds), 0.0f, 1.0f);
    line_->alpha = fade * orbitFade_ * viewer_->TrajectoryAlpha(*object_);
    const float opened = opening_.Processing() ? opening_.Update(seconds) : 1;
    // An invisible path takes no samples. If the date has left the sampled span in the meantime,
    // RefreshList() starts over when the path shows again.
    const bool isShown = line_->alpha > 0 && LineScale() > 0;
    line_->Object().SetActive(isShown);
    if (isShown) ShowLine(RefreshList(priority), opened);
}

void Trajectory::ShowLine(bool isNew, float opened) {
    const bool isInside = dates_.FirstIndex() <= range_.from && range_.from <= dates_.LastIndex();
    // While the present place is hidden, the line ends at the sample found for now instead of
    // following the object.
    const Vector3D present =
        HiddenPoint(jd_) && isInside && dates_.Count() > 0 ? places_[range_.from] : object_->TrajectoryPosition(jd_);
    const Vector3D focus = object_->TrajectoryFocus(jd_, *viewer_);
    // A copy, so that the shortened end of a path still opening does not get into range_.
    LineMesh::Range shown = range_;
    shown.lastVisible = LastVisible(opened);
    if (isNew) {
        line_->GenerateMesh(jd_, places_, shown, present, focus);
    } else {
        line_->RefreshParameters(jd_, shown, present, focus);
    }
}

// The first twentieth of the opening is for the past.
int Trajectory::LastVisible(float opened) const {
    // With firstVisible 100, from 500 and lastVisible 1000, an opening of 0.025 is half of the
    // past part and ends at sample 300, while 0.525 is half of the rest and ends near 750.
    constexpr float kPastPart = 0.05f;
    const auto between = [](int from, int to, float part) {
        return from + static_cast<int>(static_cast<float>(to - from) * part);
    };
    if (opened == 1) return range_.lastVisible;
    if (opened < kPastPart) return between(range_.firstVisible, range_.from, opened / kPastPart);
    return between(range_.from, range_.lastVisible, (opened - kPastPart) / (1 - kPastPart));
}

bool Trajectory::RefreshList(bool priority) {
    const double period = object_->TrajectoryPeriod(jd_);
    const SolarOrbit* orbit = object_->TrajectoryOrbit(jd_);
    // orbit_ is a plain pointer, and motion_ expiring tells that its orbit is gone. This must be
    // known before the next line reads orbit_->parent. A null orbit_ has an empty motion_ too,
    // hence the first test.
    const bool hasNewOrbits = orbit_ && motion_.expired();
    const bool hasOtherCenter = !hasNewOrbits && orbit && orbit_ && orbit->parent != orbit_->parent;
    const double scale = Scale();
    // True once the view scale has at least doubled or halved since sampling, which matches a
    // PriorityValue() of 2 or more.
    const bool isFarOff = priority && (scale_ <= scale / 2 || scale_ >= 2 * scale);
    const bool isOutside = dates_.Count() < 2 || jd_ < dates_.First() || jd_ > dates_.Last();
    if (hasNewOrbits || hasOtherCenter || isFarOff || isOutside || object_->TrajectoryParent(jd_) != parent_) {
        Resample();
        return true;
    }
    // TimeAway() reads orbit_, and the trimming counts samples from range_.from, so both must be
    // current before the ends are touched.
    Follow(orbit);
    range_.from = FindJDInList(jd_);
    // Kept in two variables because an || between the calls would skip the future side whenever
    // the past one grew.
    const bool isLongerBefore = TrimOrExtend(kPast, period);
    const bool isLongerAfter = TrimOrExtend(kFuture, period);
    SetVisible(period);
    return isLongerBefore || isLongerAfter;
}

void Trajectory::Follow(const SolarOrbit* orbit) {
    orbit_ = orbit;
    motion_ = orbit ? orbit->orbit : nullptr;
}

void Trajectory::Resample() {
    places_.Clear();
    dates_.Clear();
    // Before AddTail(), which divides by it to get the step. Later changes of the view are
    // measured against this value.
    scale_ = Scale();
    Follow(object_->TrajectoryOrbit(jd_));
    parent_ = object_->TrajectoryParent(jd_);
    AddTail(kPast, past_.count[1]);
    AddTail(kFuture, future_.count[1]);
    SetVisible(object_->TrajectoryPeriod(jd_));
}

// Drops what has become too old or lies too far ahead; otherwise adds samples where they run short.
bool Trajectory::TrimOrExtend(int direction, double period) {
    // Trimming goes by the larger limits and extending by the smaller ones, so samples are not
    // taken in each frame. With a period of 365 days and a part of 0.5, the future is filled up to
    // 219 days ahead and not extended before less than 182.5 remain.
    const Side& side = direction == kPast ? past_ : future_;
    const double kept = TimeAway(direction, period, side.part[1]);
    const auto end = [&] { return direction == kPast ? dates_.First() : dates_.Last(); };
    const auto samples = [&] {
        return direction == kPast ? range_.from - dates_.FirstIndex() : dates_.LastIndex() - range_.from;
    };
    bool isTrimmed = false;
    // Multiplying by the direction lets one comparison serve both ends. range_.from stays put
    // while the first or last index moves, and one sample is always left.
    while (dates_.Count() > 1 && (samples() > side.count[1] || (end() - kept) * direction > 0)) {
        if (direction == kPast) {
            dates_.RemoveFirst();
            places_.RemoveFirst();
        } else {
            dates_.RemoveLast();
            places_.RemoveLast();
        }
        isTrimmed = true;
    }
    const double visible = TimeAway(direction, period, side.part[0]);
    if (isTrimmed || samples() >= side.count[0] || (visible - end()) * direction <= 0) return false;
    const int before = dates_.Count();
    AddTail(direction, side.count[1]);
    // Nothing may have been added, for instance beyond a hidden stretch, and then the mesh need
    // not be built again.
    return dates_.Count() > before;
}

void Trajectory::SetVisible(double period) {
    range_.from = FindJDInList(jd_);
    // Finds the sample at or before the limit. The 1 added below moves on to the first one after
    // it.
    const int first = FindJDInList(TimeAway(kPast, period, past_.part[0]));
    const int last = FindJDInList(TimeAway(kFuture, period, future_.part[0]));
    range_.firstVisible = std::max(range_.from - past_.count[0], first) + 1;
    range_.lastVisible = std::min(range_.from + future_.count[0], last);
}

// --- Samples

void Trajectory::AddTail(int direction, int count) {
    if (LineScale() == 0) return;
    const auto placeAt = [this](double jd) { return object_->TrajectoryPosition(jd); };
    const auto add = [&](double jd, const Vector3D& place) {
        if (direction == kPast) {
            dates_.AddFirst(jd);
            places_.AddFirst(place);
        } else {
            dates_.AddLast(jd);
            places_.AddLast(place);
        }
    };
    // Both tails start from this sample. When the present is hidden, the walk starts at jd_
    // without storing it.
    if (dates_.Count() == 0 && !HiddenPoint(jd_)) add(jd_, placeAt(jd_));

    double period = object_->TrajectoryPeriod(jd_);
    // Reads period by reference, so in the loop it judges a date by the period that holds there.
    const auto isTooFar = [&](double jd) {
        return jd - jd_ > period * future_.part[1] || jd_ - jd > period * past_.part[1];
    };
    const double start = dates_.Count() == 0 ? jd_ : direction == kPast ? dates_.First() : dates_.Last();
    if (isTooFar(start)) return;
    std::int64_t ticks = LongJD(start);
    double date = ToJD(ticks);
    Vector3D last = placeAt(date);
    const Vector3D eye = viewer_->Position() - object_->TrajectoryFocus(jd_, *viewer_);
    const double size = LineScale();
    if ((last * size - eye).Magnitude() > viewer_->Far()) return;

    const SolarOrbit* orbit = object_->TrajectoryOrbit(date);
    const auto curvature = [&] { return orbit ? viewer_->UniversalTan() * orbit->bodyMath->Curvature() : 1; };
    double reach = curvature();
    for (int i = 0; i < count; ++i) {
        const double dt = SpeedTime(period);
        const double ahead = dt * direction;
        const Vector3D next = placeAt(date + ahead);
        const double speed = (next - last).Magnitude() / dt;
        if (speed == 0) return;
        // scale_ turns a length into a part of the view. With scale_ 0.001 and speed 2 the first
        // term is 0.05 / 0.001 / 2 = 25 days, but a period of 360 days allows no more than 12.
        double step = std::min(BaseSpaceStep / scale_ / speed, period / 30);
        // Where an irregular path turns sharply near the viewer, it needs more.
        if (orbit && !orbit->regularOrbit && (last * size).Magnitude() < reach * (last * size - eye).Magnitude()) {
            // Compares the direction of motion one step earlier, now and one step later, and the
            // angle the step covers as seen by the viewer. A largest turn of 40 degrees cuts the
            // step to a quarter.
            const Vector3D way = next - last;
            const Vector3D wayBefore = placeAt(date - step + ahead) - placeAt(date - step);
            const Vector3D wayAfter = placeAt(date + step + ahead) - placeAt(date + step);
            const double turn =
                std::max({Vector3D::Angle(wayBefore, wayAfter), Vector3D::Angle(way, wayAfter),
                          Vector3D::Angle(way, wayBefore), Vector3D::Angle(last - eye, placeAt(date + step) - eye)});
            if (turn > kSharpestTurn) step *= kSharpestTurn / turn;
        }
        std::int64_t length = std::max(LongJD(step), kLeastStep);
        std::int64_t nextTicks = ticks + length * direction;
        date = ToJD(nextTicks);
        if (const SolarOrbit* other = object_->TrajectoryOrbit(date); orbit && other != orbit) {
            // Stops at the border of the segment first.
            date = std::clamp(date, orbit->startJD - 0.0001, orbit->finishJD);
            nextTicks = LongJD(date);
            length = std::abs(nextTicks - ticks);
            orbit = object_->TrajectoryOrbit(date);
            reach = curvature();
        }
        period = object_->TrajectoryPeriod(date);
        if (isTooFar(date)) return;
        if (!HiddenPoint(date)) {
            if (length <= kFineStep) {
                // Goes a part of the way towards the place 687 ticks on: a length of 229 moves by
                // a third of it.
                const Vector3D far = placeAt(ToJD(ticks + kFineStep * direction));
                last += (far - last) * (static_cast<double>(length) / kFineStep);
            } else {
                last = placeAt(date);
            }
            add(date, last);
        } else if (dates_.Count() > 0) {
            // Ends the tail at a hidden stretch, so that the line does not bridge it. With no
            // samples yet, the walk goes on to find the first place that can be drawn.
            return;
        }
        ticks = nextTicks;
    }
}

// Gives the last sample not after the date, or the nearest end when it lies outside: for dates 10,
// 20, 30 and 40, a date of 25 gives the second. With no samples it gives 0, which is then no valid
// index.
int Trajectory::FindJDInList(double jd) const {
    if (dates_.Count() == 0) return 0;
    int low = dates_.FirstIndex();
    int high = dates_.LastIndex();
    if (jd <= dates_.First()) return low;
    if (jd >= dates_.Last()) return high;
    while (high - low > 1) {
        const int middle = low + (high - low) / 2;
        (jd < dates_[middle] ? high : low) = middle;
    }
    return low;
}

// A part of the period away, but within what belongs to the present segment.
double Trajectory::TimeAway(int direction, double period, double part) const {
    const double date = jd_ + period * part * direction;
    if (!orbit_) return date;
    if (direction == kPast) {
        if (jd_ < orbit_->startJD) return date;
        // Beyond the segment's border its neighbour's period counts. At day 1000 with period 400
        // and part 0.5 the limit would be 800, but if the segment began at 990 after one of period
        // 20, it is 980.
        return std::max(date, orbit_->startJD - object_->TrajectoryPeriod(orbit_->startJD - 0.0001) * part);
    }
    if (jd_ >= orbit_->finishJD) return date;
    return std::min(date, orbit_->finishJD + object_->TrajectoryPeriod(orbit_->finishJD) * part);
}

// Where the path is not drawn: on the ground, around another body's moon, outside what its theory knows.
bool Trajectory::HiddenPoint(double jd) const {
    const SolarOrbit* orbit = object_->TrajectoryOrbit(jd);
    if (!orbit) return false;
    if (orbit->orbitType == SolarOrbit::OrbitType::Stationary) return true;
    const SolarObject* center = object_->TrajectoryParent(jd);
    // The segment that holds now is exempt, so a path around a moon is drawn while the object is
    // there.
    if (orbit != object_->TrajectoryOrbit(jd_) && orbit->parent && orbit->parent->Parent(jd) == center) return true;
    return !orbit->bodyMath->Validate(jd);
}

// --- The view

double Trajectory::LineScale() const {
    return line_ ? line_->Object().LocalScale().x : 0;
}

double Trajectory::Scale() const {
    const auto rotation = object_->TrajectoryRotation(jd_);
    const Vector3D focus = object_->TrajectoryFocus(jd_, *viewer_);
    const auto fromEye = [&](double jd) {
        return rotation * object_->TrajectoryPosition(jd) + focus - viewer_->Position();
    };
    const Vector3D here = fromEye(jd_);
    // With a line scale of 1, a distance of 1000 and a tangent of 0.5 this is 0.002, so a length
    // of 25 fills 0.05 of the view.
    double scale = LineScale() / (here.Magnitude() * viewer_->UniversalTan());
    if (AngleSensitiveFrequency) {
        const Vector3D way = fromEye(jd_ + SpeedTime(object_->TrajectoryPeriod(jd_))) - here;
        scale *= std::max(std::abs(std::sin(Vector3D::Angle(here, way))), 0.3);
    }
    return std::clamp(scale, 1 / kScaleLimit, kScaleLimit);
}

double Trajectory::PriorityValue() const {
    if (!object_ || Alpha() == 0 || LineScale() == 0) return 1;
    const double scale = Scale();
    return std::max(scale / scale_, scale_ / scale);
}

double Trajectory::DateAt(int index) const {
    if (dates_.Count() == 0) return 0;
    // The clamp is needed because visible indices can lie one beyond the samples.
    return dates_[std::clamp(index, dates_.FirstIndex(), dates_.LastIndex())];
}

bool Trajectory::CanBeCycled() const {
    constexpr double kGap = 0.01;  // of the path's size
    const int count = dates_.Count();
    // A full set of samples may have been cut by its count instead of by time.
    if (!object_ || count < 2 || count >= past_.count[1] + future_.count[1]) return false;
    const double period = object_->TrajectoryPeriod(jd_);
    const int first = range_.firstVisible;
    if (dates_.Last() - dates_.First() < period || first < dates_.FirstIndex() || first > dates_.LastIndex()) {
        return false;
    }
    const double later = dates_[first] + period;
    const double size = std::min(object_->TrajectorySize(dates_[first]), object_->TrajectorySize(later));
    return Vector3D::Distance(places_[first], object_->TrajectoryPosition(later)) < kGap * size;
}

std::optional<Trajectory::Hit> Trajectory::HitTest(Engine::Vector2 screenPoint) const {
    if (!object_ || Alpha() < 0.25f || LineScale() == 0) return std::nullopt;
    const Vector3D focus = object_->TrajectoryFocus(jd_, *viewer_) - viewer_->Position();
    const auto rotation = object_->TrajectoryRotation(jd_);
    const auto onScreen = [&](int index) {
        return viewer_->WorldToScreenCenteredPoint(viewer_->Position() + focus + rotation * places_[index]);
    };
    const Vector3D point{screenPoint.x, screenPoint.y, 0};
    const auto flat = [](const Vector3D& seen) { return Vector3D{seen.x, seen.y, 0}; };

    int nearest = 0;
    double least = std::numeric_limits<double>::infinity();
    // Every second sample is enough here, as both neighbours of the best one are looked at below.
    for (int i = dates_.FirstIndex(); i <= dates_.LastIndex(); i += 2) {
        if (i < range_.firstVisible || i > range_.lastVisible) continue;
        const Vector3D seen = onScreen(i);
        const double distance = Vector3D::SqrDistance(flat(seen), point);
        if (seen.z <= 0 || distance >= least) continue;
        least = distance;
        nearest = i;
    }
    // Where the line fades out at its ends nobody aims at it.
    const auto part = [&](int end) { return range_.from + 0.8 * (end - range_.from); };
    if (std::isinf(least) || nearest < part(range_.firstVisible) || nearest > part(range_.lastVisible)) {
        return std::nullopt;
    }

    const Vector3D here = flat(onScreen(nearest));
    Hit best{dates_[nearest], std::sqrt(least)};
    for (const int neighbor : {nearest - 1, nearest + 1}) {
        if (neighbor < dates_.FirstIndex() || neighbor > dates_.LastIndex()) continue;
        const Vector3D seen = onScreen(neighbor);
        if (seen.z <= 0) continue;
        const double offset = NearestOffsetInSegment(point, here, flat(seen));
        const double distance = Vector3D::Distance(here + (flat(seen) - here) * offset, point);
        if (distance >= best.distance) continue;
        // The date is interpolated along with the place: a quarter of the way from day 100 to day
        // 104 is day 101.
        best = {dates_[nearest] + offset * (dates_[neighbor] - dates_[nearest]), distance};
    }
    best.distance = std::hypot(best.distance, 1);  // a line is a pixel deep
    return best;
}

}  // namespace Tovu::Sky
