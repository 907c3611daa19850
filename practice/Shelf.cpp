#include "practice/Shelf.h"

#include "practice/JsonText.h"
#include "practice/Language.h"

#include <filesystem>
#include <fstream>
#include <iostream>

namespace practice {

Shelf::Shelf(std::string folder)
    : folder_(std::move(folder))
{
    if (keeps())
        std::filesystem::create_directories(folder_);
}

Json::Value Shelf::take(const std::string& name, const std::function<void(const Json::Value&)>& check) const
{
    const std::string file = folder_ + '/' + name + ".json";
    if (!keeps() || !std::filesystem::exists(file))
        return {};
    try {
        Json::Value document = readJson(file);
        check(document);
        return document;
    } catch (const std::exception& fault) {
        std::error_code error;
        std::filesystem::rename(file, file + ".damaged", error);
        std::cerr << file << " was damaged. A new one begins. " << fault.what() << '\n';
        return {};
    }
}

// A document is whole or the old one: it is written beside its place first. It stays Chinese, as all files are,
// since the next game may speak another language.
void Shelf::put(const std::string& name, const Json::Value& document) const
{
    if (!keeps())
        return;
    const std::string file = folder_ + '/' + name + ".json";
    const std::string beside = file + ".new";
    std::ofstream stream(beside);
    stream << writeJson(inChinese(document)) << '\n';
    stream.close();
    std::error_code error;
    if (stream)
        std::filesystem::rename(beside, file, error);
    if (!stream || error)
        std::cerr << "cannot write " << file << '\n'; // the game goes on
}

} // namespace practice
