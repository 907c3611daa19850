// Shows the game's screens one by one, with sample data:
//   gallery pictures FOLDER               a picture of every screen, and kit.png with all that is drawn
//   gallery pictures FOLDER LAYER         of one; both name the texts that have no room
//   gallery overlays FOLDER               of the boxes and notices alone
//   gallery show LAYER                    one screen in a window
// WIDTH HEIGHT at the end: as a window of that size shows it.
// What a screen opens with, beside its name, stands in arguments.txt: LAYER FIRST [SECOND]. What happened
// before it opens stands there, too, in as many lines as it takes:
//   LAYER push ROUTE        the server sends something
//   LAYER set PATH VALUE    the player is in another state
//   LAYER ask ROUTE [DATA]  the game asks for something; `then` instead, once the screen is open
//   LAYER equip ID          a piece of equipment was chosen

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Window.h"
#include "engine/stage/Application.h"
#include "game/DBManager/dbHandlers/CardEnchantHandler.h"
#include "game/DBManager/dbHandlers/OtherPlayerInfoHandler.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IConsortiaHandler.h"
#include "game/DBManager/interface/IEscortHandler.h"
#include "game/DBManager/interface/IMailHandler.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/SceneManager/SceneManager.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/app/GameHandler.h"
#include "game/base/ScreenPlace.h"
#include "practice/JsonText.h"
#include "tests/standins/PracticeNetwork.h"
#include "tools/gallery/overlays.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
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

bool isEvent(const std::string& word)
{
    return word == "push" || word == "set" || word == "ask" || word == "then" || word == "equip";
}

void prepare(const std::string& layer, PracticeNetwork& network, bool isOpen)
{
    std::ifstream file(ARGUMENTS);
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string name, event, subject, value;
        words >> name >> event >> subject >> std::ws;
        std::getline(words, value);
        if (name != layer || !isEvent(event) || (event == "then") != isOpen)
            continue;
        const Json::Value data = practice::parseJson('[' + value + ']').value_or(Json::arrayValue)[0];
        if (event == "equip")
            DB::handler<DB::IBagEquipHandler>()->SetCurSelectedEquipBaseId(
                static_cast<unsigned>(std::stoul(subject)));
        else if (event == "push")
            network.push(subject);
        else if (event == "set")
            network.set(subject, data);
        else
            network.sendGameMsg(subject.c_str(), data, false, {});
        network.deliver();
    }
}

std::pair<Base::Argument, Base::Argument> argumentsOf(const std::string& layer)
{
    std::ifstream file(ARGUMENTS);
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        std::string name, first, second;
        words >> name >> first >> second;
        if (name == layer && !isEvent(first))
            return { first, second.empty() ? Base::Argument() : Base::Argument(second) };
    }
    return {};
}

// What the screens before would have handed over.
void chooseCards()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const unsigned card = cards->getCardInfoByIndex(0)->autoId;
    cards->SetCurSelectedFightCardPlace(1);
    cards->SetCurViewLargeCardGuid(card);
    constexpr unsigned young = 6, materials = 4;
    cards->setCurStrengthCardInfo(static_cast<int>(cards->getCardInfoByIndex(young)->autoId));
    cards->setCurEvolutionCardInfo(static_cast<int>(card));
    cards->setCurAdvanceCardInfo(cards->getCardInfoByIndex(cards->getAllCardsCount() / 2)->autoId);
    cards->setCurPraryCard(cards->getCardInfoByIndex(0));
    DB::handler<DB::CardEnchantHandler>()->viewCardEnchantAttr(card);
    constexpr unsigned somebody = 9001;
    DB::handler<DB::OtherPlayerInfoHandler>()->viewPlayerInfo(somebody);
    DB::handler<DB::IEscortHandler>()->SetEscortUser(somebody, "独孤求败");
    cards->recommendFightCard();
    cards->recommendUpgradeMaterial();
    for (unsigned i = 0; i < materials; ++i)
        cards->getUpgradeMaterialList().emplace_back(cards->getRecommendUpgradeMaterial(i));
}

// One card may be reborn; the best one was, and holds others.
void chooseRebirths()
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    constexpr unsigned ready = 1002015;
    cards->setTargetRebornCardGuid(cards->onGetCardInfoByBaseId(ready)->autoId);
    cards->recommendRebornReplaceMaterial(0);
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

void chooseEquipment()
{
    auto* equips = DB::handler<DB::IBagEquipHandler>();
    const DB::EquipPlace place{ 1, 3 };
    equips->setChosenEquipBaseId(equips->getFightEquipByPlace(place.place, place.slot)->getBaseId());
    equips->setCardTicoPlace(place.place);
    equips->setEquipTicoPlace(place.slot);
    equips->setIsCanShowBtn(true);
    equips->recommendEquipByPlace(place);
    const DB::BagEquip* formula = equips->getBagFormluaByIndex(1);
    equips->setChosenEquipGuid(formula->id);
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
    const auto [first, second] = argumentsOf(layer);
    for (const std::string& shown : scene().getLayerShowed())
        UI::LayerBase::destroyLayer(shown);
    pass(2);
    prepare(layer, network, false);
    if (const int page = UI::UIMapInstance::shareInstance()->getPageOf(layer))
        UI::LayerBase::showUI(page, first, second);
    else
        UI::LayerBase::showLayer(layer, first, second);
    pass(2);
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
    pass(framesToOpen);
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

void enter(PracticeNetwork& network)
{
    network.enter("emperor");
    chooseCards();
    chooseRebirths();
    chooseEquipment();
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
    const engine::Size size = Base::getStandardWinSize();
    int width = static_cast<int>(size.width);
    int height = static_cast<int>(size.height);
    if (count > 4 && std::atoi(arguments[count - 1]) > 0) {
        height = std::atoi(arguments[--count]);
        width = std::atoi(arguments[--count]);
    }
    const std::string what = count > 2 ? arguments[1] : "";
    engine::Application application("gallery", width, height, { GameHandler::onGameStart, {}, {} });
    PracticeNetwork network;
    engine::Timer serving;
    serving.everyFrame([&network](float) { network.deliver(); });
    pass(framesToOpen); // the login begins with nobody
    enter(network);
    if (what == "pictures" && count > 3) {
        open(arguments[3], network);
        savePicture(arguments[2], arguments[3]);
    } else if (what == "pictures")
        savePictures(arguments[2], network);
    else if (what == "overlays")
        saveOverlays(arguments[2], network);
    else if (what == "show") {
        open(arguments[2], network);
        application.run();
    } else
        std::puts("gallery pictures FOLDER [LAYER] | gallery overlays FOLDER | gallery show LAYER, then "
                  "[WIDTH HEIGHT]");
    GameHandler::onGameTerminate();
}
