#pragma once

#include "engine/base/Text.h"

#include <string>

// Between numbers, texts and text objects. What ends in ToChar lives to the end of the frame.
namespace Base {

std::string intToString(int number);
std::string uint32ToString(unsigned number);
std::string floatToString(float number);
std::string floatToPercent(float share); // 0.256 is "25%"

engine::RefPtr<engine::Text> intToEngineString(int number);
engine::RefPtr<engine::Text> uint32ToEngineString(unsigned number);
engine::RefPtr<engine::Text> floatToEngineString(float number);
engine::RefPtr<engine::Text> boolToEngineString(bool value);
engine::RefPtr<engine::Text> stringToEngineString(std::string text);
engine::RefPtr<engine::Text> charToEngineString(const char* text);

const char* intToChar(int number);
const char* uint32ToChar(unsigned number);
const char* floatToChar(float number);
const char* floatToPercentChar(float share);

// A null object is 0, false or the empty text.
int EngineStringToInt(const engine::Object* text);
float EngineStringToFloat(const engine::Object* text);
unsigned EngineStringToUInt32(const engine::Object* text);
bool EngineStringToBool(const engine::Object* text);
const std::string& EngineStringToString(const engine::Object* text);
const char* EngineStringToChar(const engine::Object* text); // null for null

bool isAllNumber(const std::string& text);
int stringToInt(const std::string& text);
float stringToFloat(const std::string& text);

} // namespace Base
