/*
 * Checks what a mask hands to the materials of the objects it covers. The mask component sits on a
 * sprite and writes that sprite's rectangle, its part of the texture and the channel weights into
 * the materials of a masked sprite and a text while frames run. Parameters offers the mask for
 * sampling in code, without a shader.
 */
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteMask.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/test/SpriteFixture.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {
namespace {

using Engine::Material;
using Engine::Vector4;

using SpriteMaskTest = SpriteFixture;

TEST_F(SpriteMaskTest, TellsMaterialsWhereTheMaskIsAndWhatItShows) {
    // The right upper quarter covers, the rest does not.
    Engine::Image image{4, 4, 4, std::vector<std::uint8_t>(64, 0)};
    // With four pixels a row, counted from below, these are the right two of the upper two rows.
    // The last byte of a pixel is its alpha.
    for (const int pixel : {10, 11, 14, 15}) image.pixels[static_cast<std::size_t>(pixel) * 4 + 3] = 255;
    auto& mask = Make<Sprite>(*root, "mask", {100, 50}, {20, 10});
    mask.optionalTexture = std::make_shared<Engine::Texture>(image);
    mask.uv_left = 2;
    mask.uv_width = 2;
    mask.uv_height = 4;
    auto& masked = Make<Sprite>(*root, "masked", {10, 10});
    masked.material = std::make_shared<Material>("SoftMask");
    auto& text = Make<SpriteText>(*root, "text", {100, 20});
    text.SetText("masked");
    const auto textMaterial = std::make_shared<Material>("SoftMask");
    text.TextMesh().Renderer().SetMaterial(textMaterial);
    auto& component = mask.Object().Add<SpriteMask>();
    component.maskedObjects = {&masked.Object(), &text.Object(), nullptr};
    Frame(2);

    for (const auto& material : {masked.ActualMaterial(), textMaterial}) {
        // The mask is 100 x 50 around (20, 10), so it reaches from -30 to 70 and from -15 to 35.
        EXPECT_EQ(material->GetVector("_TovuMask_Rect"), Vector4(-30, -15, 70, 35));
        EXPECT_EQ(material->GetVector("_TovuMask_UVRect"), Vector4(0.5f, 0, 1, 1));
        EXPECT_EQ(material->GetTexture("_TovuMask"), mask.optionalTexture);
        EXPECT_EQ(material->GetColor("_TovuMask_ChannelWeights"), Engine::Color(0, 0, 0, 1));
    }
    const MaterialParameters parameters = component.Parameters();
    // (20, 30) is 0.5 across the mask and 0.9 up. The window begins at u = 0.5, so this samples
    // (0.75, 0.9), in the covering quarter, while (20, -10) lands at v = 0.1.
    EXPECT_EQ(parameters.SampleMask({20, 30}), 1);
    EXPECT_EQ(parameters.SampleMask({20, -10}), 0);
    // The colour channels are 0 in the whole image, for just alpha was set above.
    component.channelWeights = MaskChannel::gray;
    EXPECT_EQ(component.Parameters().SampleMask({20, 30}), 0);

    masked.Object().SetActive(false);
    mask.designSize = {200, 50};
    Frame(2);
    // An inactive object keeps the rectangle it had, while the text follows the new width.
    EXPECT_EQ(masked.ActualMaterial()->GetVector("_TovuMask_Rect"), Vector4(-30, -15, 70, 35));
    EXPECT_EQ(textMaterial->GetVector("_TovuMask_Rect"), Vector4(-80, -15, 120, 35));
}

}  // namespace
}  // namespace Tovu::Interface
