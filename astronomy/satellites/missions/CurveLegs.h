#pragma once

#include <functional>
#include <span>
#include <vector>

#include "astronomy/satellites/missions/Leg.h"

// Ways along smooth curves, for where no law of motion is needed.
namespace Tovu::Astronomy::Missions {

// Where a spacecraft is and where it goes, in Earth radii a day.
struct State {
    MathLib::Vector3D position;
    MathLib::Vector3D velocity;

    // How a body arrives at a date, and how it goes on from one.
    static State Leaving(const IBodyMath& body, const IBodyMath& parent, double jd);
    static State Joining(const IBodyMath& body, const IBodyMath& parent, double jd);
};

// The cubic that has both states at its ends. Its time begins at 0.
struct Cubic {
    MathLib::Vector3D a, b, velocity, position;

    Cubic() = default;
    Cubic(const State& from, const State& to, double duration);
    MathLib::Vector3D At(double t) const { return ((a * t + b) * t + velocity) * t + position; }
};

class TwoPointSplineBodyMath : public BaseBodyMath {
public:
    TwoPointSplineBodyMath(const State& from, const State& to, double startJd, double finishJd);
    // In place of the distance from the parent, when it is set.
    std::function<double(double jd)> GetAltitude;

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    double startJd_;
    Cubic cubic_;
};

// The same curve, run along fast near its ends and slowly in between, as ships go between a planet and its moon.
class ApolloTwoPointBodyMath : public BaseBodyMath {
public:
    // A geometry below 1 takes more of the speed away from the curve: it is straighter.
    ApolloTwoPointBodyMath(const State& from, const State& to, double startJd, double finishJd, double geometry);
    // The speeds that the curve itself has at its ends.
    ApolloTwoPointBodyMath(const State& from, const State& to, double startJd, double finishJd, double startCurve,
                           double finishCurve);

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    double startJd_, duration_;
    double startFactor_, cruiseFactor_, change_;  // of the speed; how fast it changes
    double cruiseBegin_, cruiseEnd_;
    Cubic cubic_;
};

// A Bézier curve whose inner points lie along the velocities at its ends.
class BezierBodyMath : public BaseBodyMath {
public:
    BezierBodyMath(const State& from, const State& to, double startJd, double finishJd, double startCoef,
                   double finishCoef);
    // Comes in more steeply, by so much speed toward the parent.
    void SetLanding(double coef);

    MathLib::Vector3D GetPosition(double jd) const override;

private:
    double Reach() const;

    double startJd_, duration_;
    State from_, to_;
    MathLib::Vector3D afterStart_, beforeEnd_;
};

// A curve through many states.
class SplineBodyMath : public BaseBodyMath {
public:
    // Little-endian doubles: for each state its date, a period and the four vectors of a cubic, then the whole angle of
    // the way and its size. Throws std::invalid_argument for anything else.
    explicit SplineBodyMath(std::span<const std::byte> bytes);
    SplineBodyMath(const std::vector<State>& states, const std::vector<double>& dates);

    MathLib::Vector3D GetPosition(double jd) const override;
    double OrbitPeriod(double jd) const override;
    double FirstJd() const { return pieces_.front().jd; }
    double LastJd() const { return pieces_.back().jd; }

    // Moves the beginning or the end of the way to where another body is, and lets that fade within a duration. The leg
    // needs its own cache.
    void StartCorrection(const MathLib::Vector3D& realPosition, double jd, double duration);
    void FinishCorrection(const MathLib::Vector3D& realPosition, double jd, double duration);

private:
    struct Piece {
        double jd;
        double period;
        Cubic cubic;
    };
    struct Correction {
        MathLib::Vector3D offset;
        double jd = 0;  // where it is whole
        double duration = 0;
    };
    void Finish(double angle, double size);
    std::size_t IndexAt(double jd) const;
    void Correct(Correction& correction, const MathLib::Vector3D& realPosition, double jd, double duration);

    std::vector<Piece> pieces_;
    Correction start_, finish_;
};

}  // namespace Tovu::Astronomy::Missions
