#pragma once

#include <vector>

namespace UI {

struct SceneLayers {
    int scene; // a Base::SceneType
    std::vector<const char*> layers;
};

// All screens, by the scene whose layout describes them.
extern const std::vector<SceneLayers> layersOfScenes;

} // namespace UI
