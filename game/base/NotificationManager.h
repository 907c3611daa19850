#pragma once

#include "engine/base/Scheduler.h"
#include "game/base/Argument.h"
#include "game/base/Singleton.h"

#include <array>
#include <deque>
#include <mutex>
#include <utility>

struct NotificationMsg {
    int id;
    void* data; // chosen by the poster, often the posting handler itself
    bool broadcast; // everybody hears it; else it ends at the first receiver that takes it
    engine::RefPtr<engine::Object> obj1, obj2;
    unsigned cause = 0; // the request that it came of (see Cause)
};

// The request whose answer is being dealt with, by its number: later ones have higher numbers. All that is
// posted and asked meanwhile came of it. 0 is none.
class Cause {
public:
    explicit Cause(unsigned request)
        : before_(std::exchange(present_, request))
    {
    }
    ~Cause() { present_ = before_; }
    Cause(const Cause&) = delete;
    Cause& operator=(const Cause&) = delete;

    static unsigned present() { return present_; }

private:
    static inline unsigned present_ = 0;
    const unsigned before_;
};

class ObserverProtocol {
public:
    virtual ~ObserverProtocol() = default;
    // Returns whether the message is taken.
    virtual bool onReceiveNotifyMsg(NotificationMsg* msg) = 0;
};

// The event bus. What is posted in one frame is delivered in the next, in the order of posting, along a fixed
// chain of receivers. What a receiver posts while it is called still arrives in the same frame.
//
//     notifyMsg(MailRead);                       // id alone
//     notifyMsg(CardSold, this, cardId, "3");    // with the poster, and numbers or texts as arguments
class NotificationManager : public Base::Singleton<NotificationManager> {
public:
    // In the order in which they hear a message.
    enum class Receiver { SceneManager, Handlers, Scene, Overlay, Network };

    NotificationManager();

    // The receiver is an engine::Object and is forgotten when it is gone; null takes it out.
    void setReceiver(Receiver place, ObserverProtocol* receiver);

    void notifyMsg(int id, void* data = nullptr, Base::Argument obj1 = {}, Base::Argument obj2 = {},
        bool broadcast = true);
    // For other threads, which may make no objects: the number arrives as the first one.
    void notifyFromThread(int id, unsigned number, bool broadcast);

    // One pass of delivery; the frame makes it.
    void notifyObservers();
    void doNotifyObservers(NotificationMsg* msg);

private:
    struct ThreadMsg {
        int id;
        unsigned number;
        bool broadcast;
    };
    void takeFromThreads();

    std::array<engine::WeakPtr<ObserverProtocol>, 5> chain_;
    std::deque<NotificationMsg> queue_;
    bool delivering_ = false;
    std::mutex lock_; // guards fromThreads_
    std::vector<ThreadMsg> fromThreads_;
    engine::Timer timer_;
};

// A broadcast message.
void notifyMsg(int id, void* data = nullptr, Base::Argument obj1 = {}, Base::Argument obj2 = {});
