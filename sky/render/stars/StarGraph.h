#pragma once

#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/render/stars/StarFigure.h"

namespace Tovu::Sky {

// Shows one constellation in space, among faint stars: the template "Templates/StarGraph".
//
//   auto& graph = *Global<Templates>().Instantiate("Templates/StarGraph", sky)->Get<StarGraph>();
//   graph.Set(orion, time);
//   graph.UpdateParameters(true, false, 0);  // each frame
//
// Once it shows whole, its lines grow from star to star; once it is selected, the stars light up in the same order,
// each with a sound.
class StarGraph : public Engine::Component {
public:
    // Children of the template.
    Engine::MeshRenderer* vertices = nullptr;
    Engine::MeshRenderer* lines = nullptr;
    Engine::MeshRenderer* fakeStars = nullptr;

    float animationTime = 1.5f;  // at most, seconds
    float longestStep = 0.15f;
    int fakeStarCount = 100;

    // Another one from now on. Nothing changes for a constellation without lines.
    void Set(std::shared_ptr<const Constellation> constellation, const ITimeData& time);
    // Magnitude is the setting of how much is seen.
    void UpdateParameters(bool visible, bool isImageVisible, float magnitude);

    float Alpha() const { return alpha_; }
    const StarFigure& Figure() const { return figure_; }
    bool Contains(const Star& star) const { return Find(star) != nullptr; }
    // The zero vector for a star of another constellation.
    MathLib::Vector3D GetStarPos(const Star& star) const;
    float StepTime() const { return stepTime_; }

    void OnUpdate() override;

private:
    // Seconds since something began; 0 when it has not.
    struct StopWatch {
        double start = 0;
        void Run(bool starts, bool ends);
        float Passed(float delay) const;
    };
    struct Fades {
        float stars;
        float lines;
        float fakeStars;
    };

    const StarFigure::Vertex* Find(const Star& star) const;
    void CreateVerticesMesh();
    void CreateLinesMesh();
    void CreateFakeStarsMesh();
    double CameraDistance(const MathLib::Vector3D& ray) const;
    float TimeOf(int step) const { return stepTime_ * static_cast<float>(step + 1); }
    Fades FadesNow(float viewFov) const;
    void SetMaterials(float visibleTime, float selectedTime) const;
    void PlaySteps(float selectedTime);

    std::shared_ptr<const Constellation> constellation_;
    const ITimeData* time_ = nullptr;
    StarFigure figure_;
    float stepTime_ = 0;
    float alpha_ = 0;
    float delay_ = 0;
    float magnitudeScale_ = 1;
    StopWatch visible_;
    StopWatch selected_;
    int sounded_ = 0;  // steps
    Engine::Random random_;
};

void RegisterStarGraphTemplate();

}  // namespace Tovu::Sky
