#pragma once

#include "game/base/common/SingletonManager.h"

namespace Base {

// A service that is made on first use and lives to the end of the program:
//
//     class SceneManager : public Base::Singleton<SceneManager> { void init() override; ... };
//     SceneManager::getInstance()->startGame();
template <class T> class Singleton : public SingletonDelegate {
public:
    static T* getInstance()
    {
        if (s_instance_)
            return s_instance_;
        // Known before init runs, which may ask for the instance itself.
        s_instance_ = new T;
        static_cast<SingletonDelegate*>(s_instance_)->init();
        if (SingletonManager* manager = SingletonManager::sharedInstance())
            manager->addSingleton(s_instance_);
        return s_instance_;
    }

private:
    static inline T* s_instance_ = nullptr;
};

} // namespace Base
