#pragma once

#include <algorithm>
#include <optional>

#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

// What stands so far away that it keeps its direction: no date and no step of the observer moves it among the stars.
class StaticObject : public SkyObject {
public:
    StaticObject() = default;

    float Ra() const { return ra_; }    // hours
    float Dec() const { return dec_; }  // degrees
    void SetRaDec(float ra, float dec);
    const Vector3D& Direction() const { return direction_; }

    Vector3D GetPosition(double, const Vector3D&) const override { return direction_ * FakeDistance(); }
    Vector3D GetPosition(double, const INavigator&) const override { return direction_ * FakeDistance(); }
    Vector3D GetDirection(const Vector3D&, double, const INavigator&) const override { return direction_; }
    Vector3D GetDirection(const IViewer&, double, const INavigator&) const override { return direction_; }
    float GetRa(double, const INavigator&) const override { return ra_; }
    float GetDec(double, const INavigator&) const override { return dec_; }
    float GetMagnitude(const SkyObject&, double, const INavigator&) const override { return Magnitude(); }
    double TargetFov(const Vector3D&, double, const INavigator&) const override { return TargetFov(); }

    virtual float Magnitude() const { return magnitude_; }
    void SetMagnitude(float magnitude) { magnitude_ = magnitude; }
    // By the catalogue: parsecs, 0 when nobody knows.
    float Distance = 1;
    // Where it is drawn.
    virtual double FakeDistance() const { return 5e7; }
    virtual double TargetFov() const { return 1; }

    Vector3D DrawnFromObserver(double, const INavigator&) const override {
        constexpr double farthest = 65536;
        return direction_ * std::min(FakeDistance(), farthest);
    }

protected:
    // What all records of the catalogue say about where something stands.
    template <class Record>
    StaticObject(const Record& record, std::optional<double> distance)
        : Distance(static_cast<float>(distance.value_or(0))), magnitude_(static_cast<float>(record.Magnitude)) {
        id = record.Id;
        name = record.Name;
        SetRaDec(static_cast<float>(record.Ra), static_cast<float>(record.Dec));
    }

    Vector3D FromObserver(double, const INavigator&) const override { return direction_; }
    Vector3D FromCenter(double, const INavigator&) const override { return direction_; }

private:
    float ra_ = 0;
    float dec_ = 0;
    float magnitude_ = 0;
    Vector3D direction_;
};

}  // namespace Tovu::Sky
