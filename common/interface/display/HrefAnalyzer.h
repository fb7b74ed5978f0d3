#pragma once

#include <string>
#include <vector>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "common/interface/display/TagProcessing.h"

namespace Tovu::Interface {

// Makes the links of a rich text touchable. Add it to the object of a SpriteText with `richText`, and listen there:
//
//   text.richText = true;
//   object.Add<HrefAnalyzer>();
//   text.OpenHref.Add([](SpriteText&, const OpenHrefEventsArg& link) { OpenPage(link.href); });
//   text.SetText("See <a href=\"moon\">the Moon</a>");
class HrefAnalyzer : public Engine::Component {
public:
    using HrefInfo = TagProcessing::HrefInfo;

    // Styles of a link in each state; a long press selects it and the next one releases it.
    std::string normal = "HrefColor";
    std::string normalPressed = "HrefPressed";
    std::string selected = "HrefSelected";
    std::string selectedPressed = "HrefSelectedPressed";
    float pressTimeLimit = 1.5f;  // seconds until a touch becomes a long press

    const std::vector<HrefInfo>& Hrefs() const { return hrefs_; }

    // --- For the text, each time that it is arranged

    void SetHrefs(std::vector<HrefInfo> hrefs);
    void ClearHrefs() { SetHrefs({}); }
    // One character came into the text.
    void FixHrefsForSymbolInsert(int indexWithSceneTags, int indexWithNoTags);
    // Covers each link with touch areas, one a line. The boxes are those of all characters that show, in pixels from
    // the text's upper left corner, y down.
    void PrepareHrefs(const std::vector<Engine::Rect>& characters);
    void ColorizeAllHrefs();

    // "#3366FF"
    std::string GetColorString(const HrefInfo& href) const;

    void OnUpdate() override;
    void OnDisable() override;

private:
    class HrefButton;

    SpriteText& Text() const;
    void AddButton(std::size_t href, const Engine::Rect& frame);
    void HrefDown(std::size_t href);
    void HrefClicked(std::size_t href);
    void HrefUp(std::size_t href);

    std::vector<HrefInfo> hrefs_;
    std::vector<Engine::Ref<Control>> buttons_;
};

}  // namespace Tovu::Interface
