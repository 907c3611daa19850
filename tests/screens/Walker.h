#pragma once

#include "game/UILayer/LayerBase.h"
#include "names/VarnUI.h"
#include "tests/screens/RunningGame.h"
#include "tests/standins/PracticeNetwork.h"

#include <array>
#include <chrono>
#include <compare>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

// Goes through the game as a curious player without a map: taps what he can see, remembers where it led, and
// walks back to where something is left to try. He notes what does not answer, and places without a way out.
class Walker : protected RunningGame {
public:
    explicit Walker(const char* account, unsigned seed);
    ~Walker() { SceneManager::getInstance()->unInit(); } // screens still speak with the server

    // A button of a layer; those in rows count as one. A box asks for its opener.
    struct Button {
        std::string layer;
        UI::ControlId id = 0;
        std::string opener;
        auto operator<=>(const Button&) const = default;
    };

    // Until everything that came into sight was tapped.
    void walk();
    // Quickly, and never mind what answers.
    void tapAround(std::chrono::seconds time);
    // Here and there and on, with double clicks, while answers take up to three seconds.
    void hurry(unsigned taps);
    void hurry(std::chrono::seconds time);
    // From now on the server answers oddly, late and twice.
    void confuseServer();
    // From now on it is silent again and again, up to half a minute, and then answers all at once.
    void slowServer() { isSlow_ = true; }

    const std::set<Button>& silent() const { return silent_; }
    // Those that still waited when a slow server had answered everything.
    const std::set<Button>& stuck() const { return stuck_; }
    // Whether the game then knew his gold and his cards.
    bool isInStep() const { return isInStep_; }
    const std::set<std::string>& deadEnds() const { return deadEnds_; }
    // What he met in his hurry: an answer took him from where he went, he asked for a thing again before it was
    // answered or twice with one double click, paid what he had not read, or a pop-up showed somebody else than
    // he had tapped.
    const std::set<std::string>& surprises() const { return surprises_; }
    const std::set<std::string>& seen() const { return seen_; } // layers

private:
    struct Target {
        Button button;
        engine::Point point;
        bool isChoice; // a tab or a tick
    };
    using Looks = std::map<std::string, std::string>; // what each control shows

    struct Place {
        std::set<Button> buttons; // seen there
        int turns = 0; // of its tabs
    };

    std::vector<Target> targets() const;
    std::string place() const;
    Looks looks() const;
    static std::set<std::string> changed(const Looks& before, const Looks& after);
    std::set<std::string> whatMoves();
    void pass(int frames);
    void rest();
    bool answers(const Target& target);
    bool isSilent(const Target& target);
    bool hasWork(const Place& place) const;
    void giveUp(const Place& place);
    bool goToWork();
    bool leave();
    void tap(const Target& target);
    void returnHome();

    void hearLateAnswer();
    void waitForServer();

    // In a hurry.
    void hurryOn();
    Target choose(std::vector<Target> shown);
    bool isOnPage(const Target& target) const;
    bool isBack(engine::Point point) const;
    void openPage(int page);
    void goBack(engine::Point point);
    void clickTwice(engine::Point point);
    void click(engine::Point point);
    void beLed();
    void cutLine();
    void losePlace();
    void lookClosely();
    void stepInHurry();
    bool hearAnswer();
    bool isAwaited(std::size_t request) const;
    bool isSame(std::size_t request, std::size_t other) const;
    void noteRequests(bool byHand);
    void notePayments();
    void noteCards();
    void noteWhereHeIs();
    void noteStep(int page);
    void noteWhomHeSees();

    const char* account_;
    PracticeNetwork network;
    std::map<std::string, Place> places_;
    std::map<Button, std::string> ways_; // where each led to the last time
    std::set<Button> tapped_, silent_, stuck_;
    std::set<std::string> deadEnds_, seen_;
    int steps_ = 0; // since the last tap on something new
    std::string goal_; // the place that he is on his way to
    std::string opener_; // the last button outside a box
    std::vector<practice::Message> answers_; // of a confused server
    bool isSlow_ = false, isInStep_ = true, isHurried_ = false;
    float silence_ = 0; // seconds until a slow server answers

    std::set<std::string> surprises_;
    std::array<int, 2> favourites_{ UI::PageMall, UI::PageCardHouse }; // where he goes now
    std::deque<Button> habits_; // what he has tapped lately
    std::set<Button> possible_; // what he could tap then
    struct {
        Button button;
        int page = UI::NoPage;
        std::size_t request = 0;
        bool waits = false;
    } wish_; // what he has paid for last
    // Routes that change nothing, or something else for each friend, and those of the present double click.
    std::set<std::string> reads_{ "mail.read", "mail.notNewMail", "link.validate", "user.presentSpritpot",
        "user.askSpritpot", "user.gainSpritpot", "mall.comeInActivityPage", "mall.quitActivityPage",
        "user.validateOverrideExpItem" },
        clicked_;
    // By the number of a request: in which of his visits it was sent, and what he had read by then.
    std::map<std::size_t, int> asked_;
    std::map<std::size_t, std::string> prices_;
    std::size_t noted_ = 0, paid_ = 0; // requests and payments
    std::deque<std::string> read_; // before his last clicks
    std::set<unsigned> cards_; // in his bag
    engine::WeakPtr<UI::LayerBase> page_; // that he is on
    int visit_ = 0; // counts the pages that he saw
    std::vector<int> way_; // pages that led to where he is
    bool goesBack_ = false;
    engine::Picture back_; // on each back button
    std::string row_, lookedAt_;
};
