#include "game/base/common/SingletonManager.h"

#include "engine/base/Log.h"

#include <utility>

namespace Base {

static SingletonManager* shared;
static SingletonManager theManager;

SingletonManager::SingletonManager()
{
    if (!shared)
        shared = this;
}

SingletonManager::~SingletonManager()
{
    destroySingleton();
    if (shared == this)
        shared = nullptr;
}

SingletonManager* SingletonManager::sharedInstance()
{
    ENGINE_CHECK(shared);
    return shared;
}

void SingletonManager::addSingleton(SingletonDelegate* singleton)
{
    if (singleton)
        singletons_.push_back(singleton);
}

void SingletonManager::destroySingleton()
{
    // In the order in which they were first asked for.
    for (auto& singleton : std::exchange(singletons_, {}))
        singleton.reset();
}

} // namespace Base
