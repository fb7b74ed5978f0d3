/*
 * Builds a card with a heading and two paragraphs, and hands the paragraphs to a
 * CalcPerformanceScript on the same object as its names and times.
 */
#include "app/today/CalcPerformanceTests.h"
#include "app/today/CardParts.h"
#include "app/today/DayCards.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar {
namespace {

using namespace CardParts;
using namespace Interface;
using Alignment = SpriteText::HorizontalAlignment;

constexpr float kLineHeight = 18;
constexpr float kLines = 36;

}  // namespace

void BuildTimingsCard(Engine::SceneObject& object) {
    auto& card = object.Add<DayCard>();
    // Room for the heading and one line per test: 10 tests need 36 + 10 * 18 = 216.
    card.designSize.y = kLines + kLineHeight * static_cast<float>(Tests::CalcPerformanceTests().size());
    AddText(AddRow(card, 8, 24, 0),
            {.text = Localization::Localize("TODAY_TIMINGS"), .colorTag = "TextFaint", .sizeTag = "SizeSmall"});
    const auto addLines = [&](Alignment alignment) {
        const TextOptions options{.colorTag = "TextFaint", .sizeTag = "SizeCaption", .alignment = alignment};
        // Both paragraphs begin at the same height across the whole card; their alignment alone
        // keeps them apart.
        return AddRow(card, kLines, 0, 0).Object().Instantiate(MakeParagraph(options), "Lines").Get<SpriteText>();
    };
    auto& script = object.Add<Tests::CalcPerformanceScript>();
    script.names = addLines(Alignment::Left);
    script.times = addLines(Alignment::Right);
}

}  // namespace Tovu::Quenvar
