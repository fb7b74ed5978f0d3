/*
 * Fills the card with what the legend says now, takes its picture and passes it on for sharing.
 * OnStart prepares what a capture needs: the scales, the render texture and the list of cameras.
 * Save, called directly or through doSave in the next update, writes the texts at once and starts
 * Send, which waits for the large textures, sets the Moon's phase and lays the card out before it
 * captures.
 */
#include "app/screens/share/ShareControl.h"

#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/services/links/ShareProvider.h"
#include "common/services/links/Sharing.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/render/RenderTexture.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar::UI {
namespace {

// Reads a large picture beside the frames, and shows it as sharp as it is.
Engine::Routine Show(Engine::Ref<Interface::SpriteBase> sprite, const char* path) {
    const auto picture = Engine::Global<Engine::Assets>().Load<Engine::Texture>(path);
    co_await Engine::Until([&] { return picture.IsDone(); });
    // Without the picture the sprite keeps what it shows, and the card is sent all the same.
    if (!picture.Get()) co_return;
    picture.Get()->SetFilter(Engine::TextureFilter::Bilinear);
    sprite->SetTexture(picture.Get());
}

}  // namespace

void ShareControl::OnStart() {
    Interface::UIUtils::ChangeStyleRecursively(Object());
    // Has to come before the Moon's own scale, which it would otherwise overwrite.
    SetForcedScaleRecursive(1);
    // Its picture is the sharpest there is.
    moon->SetForcedScaleRecursive(kMoonScale);
    rt_ = std::make_shared<Engine::RenderTexture>(kPixels, kPixels, Engine::RenderTexture::DepthBuffer::Bits24);
    shareCamera->SetTarget(rt_);
    // Replaces the whole list, so this camera alone takes the screenshots.
    Sharing::Instance()->screenshotCameras = {shareCamera};
}

void ShareControl::OnUpdate() {
    if (!doSave) return;
    // Cleared first, so one request leads to one call, even if Save turns it down.
    doSave = false;
    Save();
}

void ShareControl::Save() {
    // A new call would change the texts while Send still waits to take their picture.
    if (sending_.IsRunning()) return;
    const auto& legend = Legend::GeneralLegendDataProvider::Shared();
    for (const AttachedValueKind* value : Object().GetAllBelow<AttachedValueKind>()) {
        value->Object().Get<Interface::SpriteText>()->SetText(legend.GetDataString(value->columnKind));
    }
    viewParametersText->SetText(legend.ViewParameters());
    appText->SetText(Localization::Localize("ShareImage_MadeWithApp", "main"));
    const auto phase = legend.GetMoonPhaseParameters();
    // The angles are read together with the texts and passed by value. Send draws the disc some
    // frames later, and it must still fit the words beside it.
    sending_ = StartRoutine(Send(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle)));
}

Engine::Routine ShareControl::Send(float phaseAngle, float moonAngle) {
    co_await Show(ground, "Textures/Interface/shareGround@1");
    co_await Show(moon->sprite, "Textures/Interface/moonDisc@4");
    moon->UpdateState(phaseAngle, moonAngle);
    // Lays out now, so that the capture does not meet new texts in old places.
    Layout(nullptr);

    Sharing& sharing = *Sharing::Instance();
    Engine::Routine capturing = sharing.CaptureScreenshot({.width = kPixels, .height = kPixels});
    co_await capturing;
    // Begins only after the capture has ended. The lambda captures nothing and asks for its
    // services when it runs.
    StartRoutine(sharing.ActionWithScreenshot([](const std::string& picture) {
        const auto& provider = Engine::Global<Interface::ShareProvider>();
        Sharing::Instance()->ShareActivity({.message = Localization::Localize("ShareMessage", "main"),
                                            .subject = Localization::Localize("ShareSubject", "main"),
                                            .link = provider.SharingMessageLink(),
                                            .tag = provider.SharingMessageTag(),
                                            .attachment = picture,
                                            .contentType = "image/png"});
    }));
}

}  // namespace Tovu::Quenvar::UI
