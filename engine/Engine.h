#pragma once

// Names of the engine, for headers that only point to them.

namespace Engine {

class Camera;
class CameraPicture;
class Cameras;
class ClipArea;
struct Color;
class Component;
struct DeviceFacts;
class Film;
class Font;
class FontFace;
class Input;
struct LocationFix;
class LocationSensor;
class Material;
class Mesh;
class MeshRenderer;
class Network;
class NotificationCenter;
class OrientationSensors;
class Permissions;
class Random;
class RenderTexture;
class Scene;
class SceneObject;
class ServiceKits;
class ShareSheet;
class SimulatedDevice;
class SpeechRecognizer;
class SpeechSynthesizer;
class SystemActions;
class SystemScreen;
class TextMesh;
class Texture;
class Window;

}  // namespace Engine

namespace Engine::Detail {

class GpuMesh;
class GpuTexture;

}  // namespace Engine::Detail
