/*
 * Keeps which layer or function a message opens, filled by the constructors of OpensOn objects;
 * the first entry for a message stays.
 */
#include "game/UILayer/OpeningMessages.h"

#include <map>

namespace UI {

// Created on first use, so that static OpensOn objects can register whatever the order of
// initialisation.
static std::map<int, std::string>& layers()
{
    static std::map<int, std::string> layers;
    return layers;
}

static std::map<int, void (*)()>& openers()
{
    static std::map<int, void (*)()> openers;
    return openers;
}

OpensOn::OpensOn(int message, const char* layer)
{
    layers().emplace(message, layer);
}

OpensOn::OpensOn(int message, void (*open)())
{
    openers().emplace(message, open);
}

const std::string& layerOpenedBy(int message)
{
    static const std::string none;
    const auto found = layers().find(message);
    return found == layers().end() ? none : found->second;
}

void openFromMenus(int message)
{
    if (const auto found = openers().find(message); found != openers().end())
        found->second();
}

} // namespace UI
