#pragma once

// Names of the interface kit, for headers that only point to them.

namespace Tovu::Interface {

class AnimatedTabControl;
class Button;
class Colored;
class CoordinateSection;
class CoordinateValidator;
class EditText;
class HrefAnalyzer;
class MaskedSprite;
class NavigationBar;
class Panel;
class PanelAnimator;
class SpriteBase;
class SpriteText;
struct TextRoom;

}  // namespace Tovu::Interface
