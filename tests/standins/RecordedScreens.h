/*
 * Replaces both the screens and the request spinner, and writes each request to show something
 * into lists of plain text, questions or sound ids. It installs itself when made and withdraws
 * when destroyed. Pages and layers pass through one helper that appends their arguments, and
 * spinner calls that carry a connection number pass mostly through another. Only message boxes
 * need a reply, which a test gives with answer().
 */
#pragma once

#include "game/base/Screens.h"

#include <string>
#include <vector>

// Takes the place of the screens in a test and writes down what they are asked to show.
class RecordedScreens : public UI::Screens, public UI::RequestSpinner {
public:
    RecordedScreens() { UI::setScreens(this); }
    ~RecordedScreens() override { UI::setScreens(nullptr); }

    // The pressed button comes back to whoever asked last.
    void answer(unsigned short button)
    {
        // Needs at least one recorded box. It is a copy because the callback may ask the next
        // question, and growing the list could move the entry. The answered box stays in the list.
        const UI::Question question = boxes.back();
        question.answered(button);
        if (!question.delegate)
            return;
        // Held here until the delegate returns, as it is handed over only as a raw pointer.
        const auto data =
            engine::make<UI::NotifyData>(question.msgId, button, question.param1, question.param2);
        question.delegate->notifyBoxMsg(data.get());
    }

    std::vector<std::string> lines; // floating lines and news
    std::vector<UI::Question> boxes;
    std::vector<std::string> opened; // pages and layers, such as "page 33 3" and "layer Gain"
    std::vector<unsigned> sounds;
    std::vector<std::string> spinnerCalls; // such as "watch 1 varn.login" and "answered varn.login"

    void showMovingText(const std::string& text) override { lines.push_back(text); }
    void showParadeMessageText(const std::string& text) override { lines.push_back(text); }
    void ShowMessageBox(const UI::Question& question) override { boxes.push_back(question); }
    // Shares the list with ordinary boxes, so answer() treats both alike and a test sees them in
    // the order they were asked.
    void ShowFullBagBox(const UI::Question& question) override { boxes.push_back(question); }
    // The ways to open a page leave the same kind of entry; which one was used can't be told from
    // the list.
    void showUI(int page, Base::Argument obj1, Base::Argument obj2) override { openPage(page, obj1, obj2); }
    void showStaticUI(int page, Base::Argument obj1, Base::Argument obj2) override
    {
        openPage(page, obj1, obj2);
    }
    void showGotoMallChongZhiUI(int page, Base::Argument obj1, Base::Argument obj2) override
    {
        openPage(page, obj1, obj2);
    }
    void showStaticLayer(const char* layer, Base::Argument obj1, Base::Argument obj2) override
    {
        open(std::string("layer ") + layer, obj1, obj2);
    }
    void showLoadingSceneLayer() override { opened.push_back("loading"); }
    int getSceneTypeByLayer(const char*) const override { return 0; }
    void playCommonMusic(unsigned id) override { sounds.push_back(id); }
    // The spinner is this same object, so what is reported to it lands in spinnerCalls.
    UI::RequestSpinner& getLoadingLayer() override { return *this; }

    void waitingToReturn(
        unsigned connection, const char* route, const char*, const UI::LoadingConfig&) override
    {
        // The third argument and the loading settings are dropped; only connection and route are
        // kept.
        note("watch", connection, route);
    }
    void waitingToReturn(unsigned connection, const UI::LoadingConfig&) override
    {
        note("connecting", connection);
    }
    void cancelWaitingToReturn() override { spinnerCalls.push_back("cancel"); }
    void onRecvNetMessage(const char* route) override
    {
        spinnerCalls.push_back(std::string("answered ") + route);
    }
    void onConnectSuccess(unsigned connection) override { note("success", connection); }
    void onConnectFail(unsigned connection) override { note("fail", connection); }
    void onConnectBroken(unsigned connection) override { note("broken", connection); }
    void clearListenNetMessage(unsigned connection) override { note("forget requests", connection); }
    void removeConnectionListen(unsigned connection) override { note("forget connection", connection); }
    void sendCachedMsgAgain(unsigned connection) override { note("resend", connection); }

private:
    void openPage(int page, const Base::Argument& obj1, const Base::Argument& obj2)
    {
        open("page " + std::to_string(page), obj1, obj2);
    }
    void open(std::string what, const Base::Argument& obj1, const Base::Argument& obj2)
    {
        // Empty arguments leave no gap: page 33 with just a first or just a second argument of 3
        // gives "page 33 3" either way.
        for (const Base::Argument& argument : { obj1, obj2 })
            if (argument)
                what += " " + engine::textOf(argument.get());
        opened.push_back(what);
    }
    void note(const char* what, unsigned connection, const char* route = "")
    {
        std::string call = std::string(what) + " " + std::to_string(connection);
        // The route is added only if there is one: "watch 1 varn.login", but "fail 2" without a
        // trailing space.
        spinnerCalls.push_back(*route ? call + " " + route : call);
    }
};
