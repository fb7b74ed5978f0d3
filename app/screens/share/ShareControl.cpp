#include "app/screens/share/ShareControl.h"

#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/services/links/ShareProvider.h"
#include "common/services/links/Sharing.h"
#include "engine/base/Global.h"
#include "engine/render/RenderTexture.h"

namespace Tovu::Quenvar::UI {

void ShareControl::OnStart() {
    Interface::UIUtils::ChangeStyleRecursively(Object());
    SetForcedScaleRecursive(1);
    // Its picture is the sharpest there is.
    if (auto* moon = Object().GetBelow<Interface::MoonPhaseControl>()) moon->SetForcedScaleRecursive(kMoonScale);
    rt_ = std::make_shared<Engine::RenderTexture>(kPixels, kPixels, Engine::RenderTexture::DepthBuffer::Bits24);
    shareCamera->SetTarget(rt_);
    Sharing::Instance()->screenshotCameras = {shareCamera};
}

void ShareControl::OnUpdate() {
    if (!doSave) return;
    doSave = false;
    Save();
}

void ShareControl::Fill() {
    const auto& legend = Legend::GeneralLegendDataProvider::Shared();
    for (const AttachedValueKind* value : Object().GetAllBelow<AttachedValueKind>()) {
        value->Object().Get<Interface::SpriteText>()->SetText(legend.GetDataString(value->columnKind));
    }
    if (auto* moon = Object().GetBelow<Interface::MoonPhaseControl>()) {
        const auto phase = legend.GetMoonPhaseParameters();
        moon->UpdateState(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle));
    }
    viewParametersText->SetText(legend.ViewParameters());
    appText->SetText(Localization::Localize("ShareImage_MadeWithApp", "main"));
    Layout(nullptr);
}

void ShareControl::Save() {
    Fill();
    Sharing& sharing = *Sharing::Instance();
    StartRoutine(sharing.CaptureScreenshot({.width = kPixels, .height = kPixels}));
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
