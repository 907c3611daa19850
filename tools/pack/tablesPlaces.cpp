/*
 * Tells where a layer's controls stand by building its screen and taking the places from the
 * builder. find and isDrawn both go through of, which builds a layer at the first question and
 * answers from layers_ afterwards.
 */
#include "engine/base/Files.h"
#include "tools/pack/Tables.h"

namespace pack {

const ControlPlaces::Places& ControlPlaces::of(const std::string& layer)
{
    // The entry is made before the search, so a layer without a screen file is remembered too,
    // with no places.
    const auto [places, isNew] = layers_.try_emplace(layer);
    if (!isNew)
        return places->second;
    for (const auto& scene : fs::directory_iterator(folders_.source / "screens")) {
        const fs::path source = scene.path() / (layer + ".screen");
        if (!fs::exists(source))
            continue;
        engine::files::setDataFolder(folders_.game); // for the fonts
        const Styles styles(folders_.source / "screens/styles.txt");
        const Screen screen = readScreen(source);
        ScreenBuilder builder(folders_, styles);
        builder.build(screen);
        places->second = builder.places();
    }
    return places->second;
}

bool ControlPlaces::isDrawn(const std::string& layer)
{
    return !of(layer).empty();
}

std::optional<ControlPlaces::Place> ControlPlaces::find(const std::string& control)
{
    const auto dot = control.find('.');
    const Places& places = of(control.substr(0, dot));
    // A name without a dot is a whole layer and has no place.
    const auto found = dot == control.npos ? places.end() : places.find(control.substr(dot + 1));
    return found != places.end() ? std::optional(found->second) : std::nullopt;
}

} // namespace pack
