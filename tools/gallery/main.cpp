// Shows the game's screens one by one, with sample data:
//   gallery pictures FOLDER               a picture of every screen, and kit.png with all that is drawn
//   gallery pictures FOLDER LAYER...      of some; both name the texts that have no room
//   gallery overlays FOLDER               of the boxes and notices alone
//   gallery show LAYER                    one screen in a window
// Then come, if they are wanted, "english" for that language and WIDTH HEIGHT for a window of that size.
// What a screen opens with, beside its name, stands in arguments.txt: LAYER FIRST [SECOND]. What happened
// before it opens stands there, too, in as many lines as it takes:
//   LAYER push ROUTE        the server sends something
//   LAYER set PATH VALUE    the player is in another state
//   LAYER ask ROUTE [DATA]  the game asks for something; `then` instead, once the screen is open
//   LAYER equip ID          a piece of equipment was chosen
//   LAYER battle ID CHAPTER a battle of the campaign was chosen
//   LAYER tap PAGE CONTROL  the player opens it there
//   LAYER after SECONDS     is how it is best seen
// A first or second argument that begins with # is the number of a text.

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/input/Touches.h"
#include "engine/stage/Application.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/app/GameHandler.h"
#include "game/base/Database.h"
#include "game/base/GameFiles.h"
#include "game/base/ScreenPlace.h"
#include "practice/JsonText.h"
#include "practice/Language.h"
#include "tests/standins/PracticeNetwork.h"
#include "tools/gallery/overlays.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <span>
#include <sstream>
#include <vector>

namespace {

constexpr const char* scenes[] = { "LoginScene", "MainMenuScene", "FightScene" };
constexpr float frame = 1.f / 30;
constexpr int framesToOpen = 60; // until every opening has come to rest

// Only the last frame is drawn.
void pass(int frames)
{
    while (frames-- > 0)
        engine::application().step(frame, frames == 0);
}

UI::BaseScene& scene()
{
    return *SceneManager::getInstance()->currentScene();
}

void open(const std::string& layer, PracticeNetwork& network);

void tap(const UI::KsControllBase& control)
{
    constexpr int finger = 1;
    const engine::Point point = control.toStage(control.touchRect().centre());
    engine::touches().began(finger, point);
    pass(1);
    engine::touches().ended(finger, point);
    pass(2);
}

void tapOn(const std::string& page, UI::ControlId id, PracticeNetwork& network)
{
    open(page, network);
    pass(framesToOpen);
    if (const UI::KsControllBase* control = scene().getLayerByName(page)->getControllById(id))
        tap(*control);
    else
        engine::log(engine::LogLevel::Error, "%s has no control %d", page.c_str(), id);
}

struct Line {
    std::string layer, what, subject, value;
};

std::vector<Line> linesOf(const std::string& layer)
{
    std::vector<Line> lines;
    std::ifstream file(ARGUMENTS);
    for (std::string text; std::getline(file, text);) {
        std::istringstream words(text);
        Line line;
        words >> line.layer >> line.what >> line.subject >> std::ws;
        std::getline(words, line.value);
        if (line.layer == layer)
            lines.push_back(line);
    }
    return lines;
}

bool isArgument(const Line& line)
{
    static const std::set<std::string> events{ "push", "set", "ask", "then", "equip", "battle", "tap",
        "after" };
    return !events.contains(line.what);
}

void happen(const Line& line, PracticeNetwork& network)
{
    const auto number = [&] { return static_cast<unsigned>(std::stoul(line.subject)); };
    const Json::Value data = practice::parseJson('[' + line.value + ']').value_or(Json::arrayValue)[0];
    if (line.what == "equip")
        DB::handler<DB::IBagEquipHandler>()->SetCurSelectedEquipBaseId(number());
    else if (line.what == "battle") {
        DB::handler<DB::IFightHandler>()->setFightType(DB::CampaignFight);
        auto* campaign = DB::handler<DB::IDuplicationHandler>();
        campaign->visitStory({ .difficulty = 1, .story = 1 });
        campaign->SetCurChallengeBattleInfo(data.asUInt(), number(), 1);
    } else if (line.what == "tap")
        tapOn(line.subject, static_cast<UI::ControlId>(data.asUInt()), network);
    else if (line.what == "push")
        network.push(line.subject);
    else if (line.what == "set")
        network.set(line.subject, practice::translated(data));
    else
        network.sendGameMsg(line.subject.c_str(), data, false, {});
    network.deliver();
    pass(2); // fighters that arrive open their page
}

void prepare(const std::string& layer, PracticeNetwork& network, bool isOpen)
{
    for (const Line& line : linesOf(layer))
        if (!isArgument(line) && line.what != "after" && (line.what == "then") == isOpen)
            happen(line, network);
}

Base::Argument argumentOf(const std::string& word)
{
    if (word.empty())
        return {};
    return word[0] == '#' ? DB::text(static_cast<unsigned>(std::stoul(word.substr(1)))) : word;
}

std::pair<Base::Argument, Base::Argument> argumentsOf(const std::string& layer)
{
    for (const Line& line : linesOf(layer))
        if (isArgument(line))
            return { argumentOf(line.what), argumentOf(line.subject) };
    return {};
}

int framesToRest(const std::string& layer)
{
    for (const Line& line : linesOf(layer))
        if (line.what == "after")
            return static_cast<int>(std::stof(line.subject) / frame);
    return framesToOpen;
}

// What the screen before would have handed over. It ends with each page.
void chooseCards()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const unsigned card = cards->getCardInfoByIndex(0)->autoId;
    cards->SetCurSelectedFightCardPlace(1);
    cards->SetCurViewLargeCardGuid(card);
    constexpr unsigned young = 6, materials = 4, ready = 1002015;
    cards->handOver(UI::PageCardStrength, { cards->getCardInfoByIndex(young)->autoId });
    cards->handOver(UI::PageCardEvolution, { card });
    cards->handOver(
        UI::PageCardAdvance, { cards->getCardInfoByIndex(cards->getAllCardsCount() / 2)->autoId });
    cards->handOver(UI::PageTweleReborn, { cards->GetCaptainCard()->autoId });
    cards->setTargetRebornCardGuid(cards->onGetCardInfoByBaseId(ready)->autoId);
    cards->recommendRebornReplaceMaterial(0);
    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(card);
    cards->recommendFightCard();
    cards->recommendUpgradeMaterial();
    for (unsigned i = 0; i < materials; ++i)
        cards->getUpgradeMaterialList().emplace_back(cards->getRecommendUpgradeMaterial(i));
}

void chooseOthers()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    cards->setCurPraryCard(cards->getCardInfoByIndex(0));
    constexpr unsigned somebody = 9001;
    DB::handler<DB::OtherPlayerInfoHandler>()->viewPlayerInfo(somebody);
    DB::handler<DB::IEscortHandler>()->SetEscortUser(somebody, practice::say("独孤求败"));
    DB::handler<DB::ICombinationNoticeHandler>()->setCardInfo(*cards->GetCaptainCard());
}

// The best card was reborn, and holds others.
void mergeCards()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const unsigned card = cards->GetCaptainCard()->autoId;
    cards->setTweleMainId(card);
    cards->requestRefreshRebornSkill();
    cards->requestSaveRebornSkill();
    cards->requestRefreshRebornSkill();
    for (const unsigned char slot : { 1, 2, 5 }) {
        cards->rebornReplaceMaterial(slot);
        cards->requestTweleRebornMaterial(card,
            cards->getRecommendHeroCardByIndex(cards->getRecommendHeroCardCount() - slot)->autoId, slot);
    }
}

void chooseEquipment(const std::string& layer)
{
    auto* equips = DB::handler<DB::IBagEquipHandler>();
    const DB::EquipPlace place{ 1, 3 };
    equips->recommendEquipByPlace(place);
    const DB::BagEquip* formula = equips->getBagFormluaByIndex(1);
    equips->viewEquip(
        layer == "Formula" ? *formula : *equips->getFightEquipByPlace(place.place, place.slot), true);
    equips->setComposeTargetEquipGuid(formula->id);
}

void chooseLetter()
{
    auto* mails = DB::handler<DB::IMailHandler>();
    const std::vector<DB::MailData>& letters = *mails->getMailList(DB::ReceivedMails);
    const auto things = [](const DB::MailData& mail) { return mail.attachments.size(); };
    mails->setCurViewMail(DB::ReceivedMails, std::ranges::max_element(letters, {}, things)->id);
}

void chooseHeir(PracticeNetwork& network)
{
    auto* guild = DB::handler<DB::IConsortiaHandler>();
    guild->requestConsortiaMembers();
    network.deliver();
    guild->setTransferChairmanData(&guild->getConsortiaMembersDataExceptSelf().front());
}

// A page comes with its bars, a pop-up alone.
void open(const std::string& layer, PracticeNetwork& network)
{
    for (const std::string& shown : scene().getLayerShowed())
        UI::LayerBase::destroyLayer(shown);
    pass(2);
    chooseCards();
    chooseEquipment(layer);
    prepare(layer, network, false);
    const auto [first, second] = argumentsOf(layer);
    if (const int page = UI::UIMapInstance::shareInstance()->getPageOf(layer))
        UI::LayerBase::showUI(page, first, second);
    else if (!scene().layerIsShow(layer))
        UI::LayerBase::showLayer(layer, first, second);
    pass(2);
    if (!scene().layerIsShow(layer))
        engine::log(engine::LogLevel::Error, "%s does not open", layer.c_str());
    prepare(layer, network, true);
}

// Lines that a label has no room for are not drawn.
void nameCutTexts(const std::string& layer, const engine::Node& place)
{
    for (const auto& child : place.children()) {
        if (!child->visible())
            continue;
        const auto* label = dynamic_cast<const UI::KsLabelControll*>(child.get());
        if (label && !label->canShowCompleteText(label->getContent()))
            engine::log(engine::LogLevel::Error, "%s: control %d is too small for \"%s\"", layer.c_str(),
                label->getControlId(), label->getContent().c_str());
        nameCutTexts(layer, *child);
    }
}

void savePicture(const std::filesystem::path& folder, const std::string& layer)
{
    pass(framesToRest(layer));
    if (const UI::LayerBase* shown = scene().getLayerByName(layer))
        nameCutTexts(layer, *shown);
    std::filesystem::create_directories(folder);
    engine::writePng(folder / (layer + ".png"), engine::window().read());
}

void saveOverlays(const std::filesystem::path& folder, PracticeNetwork& network)
{
    std::filesystem::create_directories(folder);
    open("CopyMain", network);
    pass(framesToOpen);
    UI::LayerBase::destroyLayer("Levelup"); // the pictures before may have earned it
    for (const Overlay& overlay : overlays()) {
        overlay.show();
        pass(static_cast<int>(overlay.seconds / frame));
        engine::writePng(folder / (std::string(overlay.name) + ".png"), engine::window().read());
        endOverlays();
    }
}

// All sheets below each other on one page: every picture as large as the game shows it.
void saveKit(const std::filesystem::path& folder)
{
    constexpr std::array<std::uint8_t, 3> paper{ 200, 180, 138 };
    std::set<std::filesystem::path> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(GAME_DATA "game_data/sprite"))
        if (file.path().extension() == ".png")
            files.insert(file.path());
    std::vector<engine::Pixels> sheets;
    engine::Pixels page;
    for (const auto& file : files) {
        sheets.push_back(engine::readPicture(file));
        page.width = std::max(page.width, sheets.back().width);
        page.height += sheets.back().height;
    }
    page.rgba.assign(static_cast<std::size_t>(page.width) * page.height * 4, 255);
    int top = 0;
    for (const engine::Pixels& sheet : sheets) {
        for (int y = 0; y < sheet.height; ++y)
            for (int x = 0; x < page.width; ++x)
                for (int part = 0; part < 3; ++part) {
                    const std::uint8_t* drawn = x < sheet.width ? sheet.at(x, y) : nullptr;
                    const int opacity = drawn ? drawn[3] : 0;
                    page.at(x, top + y)[part] = static_cast<std::uint8_t>(
                        ((drawn ? drawn[part] * opacity : 0) + paper[part] * (255 - opacity)) / 255);
                }
        top += sheet.height;
    }
    engine::writePng(folder / "kit.png", page);
}

void speakEnglish()
{
    constexpr int english = 2;
    const Base::Database database(Base::getGameSqliteDBReadPath());
    Base::Query(database, "update clientversion set language = ?", english).run();
    DB::DBHandlerManager::getInstance()->loadLanguageStringTable();
}

void enter(PracticeNetwork& network)
{
    network.enter("emperor");
    chooseOthers();
    mergeCards();
    chooseLetter();
    chooseHeir(network);
    pass(framesToOpen);
}

void savePictures(const std::filesystem::path& folder, PracticeNetwork& network)
{
    std::filesystem::create_directories(folder);
    for (const char* name : scenes) {
        for (const auto& layer : SceneManager::getInstance()->getSceneControlData(name)->children) {
            open(layer->name, network);
            savePicture(folder, layer->name);
        }
        // Whoever sees the login screen has left the game.
        if (name == scenes[0])
            enter(network);
    }
    saveOverlays(folder, network);
    saveKit(folder);
}

} // namespace

int main(int count, char** arguments)
{
    engine::files::setDataFolder(GAME_DATA);
    // The player's own chats and settings are not for practice.
    engine::files::setWritableFolder(std::filesystem::temp_directory_path() / "varn-gallery");
    const engine::Size size = Base::getStandardWinSize();
    int width = static_cast<int>(size.width);
    int height = static_cast<int>(size.height);
    if (count > 4 && std::atoi(arguments[count - 1]) > 0) {
        height = std::atoi(arguments[--count]);
        width = std::atoi(arguments[--count]);
    }
    const bool isEnglish = std::string_view(arguments[count - 1]) == "english";
    count -= isEnglish;
    const std::string what = count > 2 ? arguments[1] : "";
    engine::Application application("gallery", width, height, { GameHandler::onGameStart, {}, {} });
    if (isEnglish)
        practice::speakEnglish();
    PracticeNetwork network;
    engine::Timer serving;
    serving.everyFrame([&network](float) { network.deliver(); });
    if (isEnglish)
        speakEnglish();
    pass(framesToOpen); // the login begins with nobody
    enter(network);
    if (what == "pictures" && count > 3)
        for (const std::string layer : std::span(arguments + 3, arguments + count)) {
            open(layer, network);
            savePicture(arguments[2], layer);
        }
    else if (what == "pictures")
        savePictures(arguments[2], network);
    else if (what == "overlays")
        saveOverlays(arguments[2], network);
    else if (what == "show") {
        open(arguments[2], network);
        application.run();
    } else
        std::puts("gallery pictures FOLDER [LAYER...] | gallery overlays FOLDER | gallery show LAYER, then "
                  "[english] [WIDTH HEIGHT]");
    GameHandler::onGameTerminate();
}
