/*
 * Collects messages and delivers them once a frame to the receivers in chain_. Posts of other
 * threads wait in fromThreads_ under the lock; takeFromThreads moves them to queue_ and only there
 * makes their number into an object. Each message of notifyMsg keeps the Cause of its posting,
 * which doNotifyObservers makes present again for the receivers, so that what they post in turn
 * carries it on.
 */
#include "game/base/NotificationManager.h"

NotificationManager::NotificationManager()
{
    timer_.everyFrame([this](float) { notifyObservers(); });
}

void NotificationManager::setReceiver(Receiver place, ObserverProtocol* receiver)
{
    chain_[static_cast<std::size_t>(place)] = receiver;
}

void NotificationManager::notifyMsg(
    int id, void* data, Base::Argument obj1, Base::Argument obj2, bool broadcast)
{
    // What other threads posted earlier goes into the queue first, which keeps the order of
    // posting.
    takeFromThreads();
    queue_.push_back({ id, data, broadcast, std::move(obj1), std::move(obj2), Cause::present() });
}

void NotificationManager::notifyFromThread(int id, unsigned number, bool broadcast)
{
    const std::lock_guard guard(lock_);
    fromThreads_.push_back({ id, number, broadcast });
}

void NotificationManager::takeFromThreads()
{
    const std::lock_guard guard(lock_);
    for (const ThreadMsg& msg : fromThreads_)
        queue_.push_back({ msg.id, nullptr, msg.broadcast, Base::Argument(msg.number), nullptr });
    fromThreads_.clear();
}

void NotificationManager::notifyObservers()
{
    // A receiver may call this during delivery; the loop that is already running brings its
    // messages too.
    if (delivering_)
        return;
    delivering_ = true;
    // A deque: what receivers post in the meantime does not move the message that is being delivered.
    for (std::size_t i = 0; takeFromThreads(), i < queue_.size(); ++i)
        doNotifyObservers(&queue_[i]);
    delivering_ = false;
    // Taken out first: an object that dies with its message may post another one.
    std::exchange(queue_, {}).clear();
}

void NotificationManager::doNotifyObservers(NotificationMsg* msg)
{
    if (!msg)
        return;
    const Cause cause(msg->cause);
    for (std::size_t place = 0; place < chain_.size(); ++place) {
        // The strong reference keeps the receiver alive through its own call, even if handling the
        // message releases it elsewhere.
        const engine::RefPtr<ObserverProtocol> receiver = chain_[place].get();
        if (receiver && receiver->onReceiveNotifyMsg(msg) && !msg->broadcast)
            return;
    }
}

void notifyMsg(int id, void* data, Base::Argument obj1, Base::Argument obj2)
{
    NotificationManager::getInstance()->notifyMsg(id, data, std::move(obj1), std::move(obj2));
}
