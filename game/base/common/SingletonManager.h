#pragma once

#include "engine/base/RefPtr.h"

#include <vector>

namespace Base {

class SingletonDelegate : public engine::Object {
public:
    virtual void init() { }
    virtual void unInit() { }
};

// Holds a reference to every singleton. It gives them back when the program ends; the singletons themselves
// stay, so nothing that runs that late can miss one.
class SingletonManager {
public:
    SingletonManager();
    ~SingletonManager();
    SingletonManager(const SingletonManager&) = delete;
    SingletonManager& operator=(const SingletonManager&) = delete;

    static SingletonManager* sharedInstance();
    void addSingleton(SingletonDelegate* singleton);
    void destroySingleton();

private:
    std::vector<engine::RefPtr<SingletonDelegate>> singletons_;
};

} // namespace Base
