#pragma once

#include <string>
#include <vector>

#include "sky/render/tiles/TiledBall.h"

namespace Tovu::Sky::HiRes {

// The surface of a world in tiles, which are as fine as the viewer can see them and no finer.
//
//   auto& world = object.Add<TiledWorld>();
//   world.Init("Mars", 4, 5);
//   world.AddLayer({"_MainTex", "_BumpTex"}, "Surface/PlanetBump", "MainSurface");
//   world.solarObjectPosition = ...;  // each frame
//   world.SetCommonDrawLevel(3);
//   if (world.IsReady()) world.SetShouldRender(true);
//
// Choosing and changing tiles takes many frames, each with one face's part of the work: 21 for a layer.
class TiledWorld : public Engine::Component {
public:
    MathLib::Vector3D solarObjectPosition;  // of the body, in the axes of the sky

    // Where a body's tiles are: the folder's name with ".index" and ".data".
    static std::string TileFolder(const std::string& body);

    void Init(const std::string& body, int maxTexLevel, int maxMeshLevel);
    // With the shader's textures, each of which has tiles of its own. Gives the layer's place among all. The name of
    // one that hangs over the ground has "Clouds" in it.
    int AddLayer(std::vector<std::string> texType, const std::string& shader, const std::string& name);
    const std::vector<TiledBall*>& Layers() const { return layers_; }

    // Of the finest tiles.
    void SetCommonDrawLevel(int level) { commonDrawLevel_ = std::clamp(level, 0, drawLevelLimit_); }
    int CommonDrawLevel() const { return commonDrawLevel_; }
    // Keeps whatever level is set from now on at this one or below.
    void SetDrawLevelLimit(int level) { drawLevelLimit_ = std::clamp(level, 0, maxTexLevel_); }
    void ResetDrawLevelLimit() { drawLevelLimit_ = maxTexLevel_; }
    // What the last look at a layer has found, at most as fine as this level, at once.
    void MakeDrawTiles(TiledBall& layer, int drawLevel) const { layer.SetDrawTiles(Chosen(drawLevel)); }
    // For shaders with "_SunDirection".
    void SetLight(const Engine::Color& lightPos);

    bool IsReady() const;
    void SetShouldRender(bool shown);

    void OnUpdate() override;
    // Leaves the largest tiles, so that it can be shown again at once.
    void OnDisable() override;

private:
    Engine::Routine UpdateTiles();
    std::vector<SimpleTile> Chosen(int drawLevel) const;

    int maxTexLevel_ = 0;
    int maxMeshLevel_ = 0;
    std::string dirName_;
    std::vector<TiledBall*> layers_;
    int commonDrawLevel_ = 0;
    int drawLevelLimit_ = 0;
    TileView view_;
    Engine::RoutineHandle updating_;
};

}  // namespace Tovu::Sky::HiRes
