/*
 * Lets shared code ask the application for cameras, links and texts through hooks that the
 * application fills in, without depending on it.
 */
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/render/Camera.h"

namespace Tovu::Interface {

// What only the application knows about what it shares: Global<ShareProvider>(). A hook that nobody sets gives nothing.
struct ShareProvider {
    std::function<std::vector<Engine::Ref<Engine::Camera>>()> getScreenshotCameras;
    std::function<std::string()> getSharingMessageLink;
    std::function<std::string()> getSharingMessageTag;
    std::function<std::string()> getPromoTwitterMessage;
    std::function<std::string()> getPromoFacebookMessage;

    // The hooks are called anew at each question and nothing is kept, so an answer may change
    // between two shares.
    std::vector<Engine::Ref<Engine::Camera>> ScreenshotCameras() const { return Ask(getScreenshotCameras); }
    std::string SharingMessageLink() const { return Ask(getSharingMessageLink); }
    std::string SharingMessageTag() const { return Ask(getSharingMessageTag); }
    std::string PromoTwitter() const { return Ask(getPromoTwitterMessage); }
    std::string PromoFacebook() const { return Ask(getPromoFacebookMessage); }

private:
    template <class T>
    static T Ask(const std::function<T()>& hook) {
        // Calling an empty std::function throws, so it is tested first; T() is then an empty list
        // or an empty string.
        return hook ? hook() : T();
    }
};

}  // namespace Tovu::Interface
