#pragma once

#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/FadingSurface.h"

namespace Tovu::Sky {

// What surrounds a star. It knows how large each camera sees the star.
class StarLayer : public FadingSurface {
public:
    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;
    void OnUpdate() override;

    // For a star whose radius is such a part of half the screen: how many times too large it is drawn.
    static float FakeDistance(float verticalScreenSize);
    static void WriteFakeDistance(float verticalScreenSize, Engine::Material& material);

protected:
    // For a flat layer: it always shows its front.
    void FaceCamera(const BaseBody::WillRenderInfo& info);
    // Before a camera draws the star.
    virtual void StarWillRender(const BaseBody::WillRenderInfo& info);
    // In the order of all transparent bodies, where the star itself is at 2000.
    virtual int Queue() const = 0;
    // The main colour as far as the layer shows; each call goes on by the time of a frame.
    Engine::Color Faded(const Engine::Color& color);

private:
    Engine::Subscription willRender_;
    Engine::Subscription sort_;
};

}  // namespace Tovu::Sky
