#pragma once

#include <json/value.h>

#include <initializer_list>
#include <map>
#include <string>

namespace practice {

// The server speaks the language of the game that was built with it: Chinese, as its files and its code are
// written, or English, where english.tsv has a line for the text.

// Before any file is read: English, whatever the game was built with.
void speakEnglish();
// For each "%s" the next of the values.
std::string say(std::string text, std::initializer_list<std::string> values = {});
// One that the game has, by its name in data/texts.tsv.
std::string gameText(const std::string& name);
// Every text in a document, and the way back.
Json::Value translated(Json::Value document);
Json::Value inChinese(Json::Value document);
// By the Chinese text.
std::map<std::string, std::string> englishTexts();

} // namespace practice
