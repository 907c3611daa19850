/*
 * Converts numbers and flags to strings, text objects and C strings, and back. For numbers, the
 * forms for text objects and C strings build on the string ones, so a number reads the same in all
 * three. Texts that hold no number are not reported as errors when they are read back.
 */
#include "game/base/Convert.h"

#include "engine/base/FrameEnd.h"

#include <algorithm>
#include <cstdlib>

namespace Base {

using engine::RefPtr;
using engine::Text;

static const char* kept(std::string text)
{
    const RefPtr<Text> object = Text::of(std::move(text));
    // The local reference ends with this function; the one handed over here keeps the pointer
    // valid until the frame ends. Copy the text to hold it longer.
    engine::keepToEndOfFrame(object);
    return object->c_str();
}

std::string intToString(int number)
{
    return std::to_string(number);
}

// As "%i": a number above 2,147,483,647 is negative.
std::string uint32ToString(unsigned number)
{
    return std::to_string(static_cast<int>(number));
}

std::string floatToString(float number)
{
    return std::to_string(number);
}

std::string floatToPercent(float share)
{
    // The cast cuts towards zero, so 0.999 is "99%".
    return std::to_string(static_cast<int>(share * 100)) + "%";
}

RefPtr<Text> intToEngineString(int number)
{
    return Text::of(intToString(number));
}

RefPtr<Text> uint32ToEngineString(unsigned number)
{
    return Text::of(uint32ToString(number));
}

RefPtr<Text> floatToEngineString(float number)
{
    return Text::of(floatToString(number));
}

RefPtr<Text> boolToEngineString(bool value)
{
    return Text::of(value ? "1" : "0");
}

RefPtr<Text> stringToEngineString(std::string text)
{
    return Text::of(std::move(text));
}

RefPtr<Text> charToEngineString(const char* text)
{
    return text ? Text::of(std::string(text)) : nullptr;
}

const char* intToChar(int number)
{
    return kept(intToString(number));
}

const char* uint32ToChar(unsigned number)
{
    return kept(uint32ToString(number));
}

const char* floatToChar(float number)
{
    return kept(floatToString(number));
}

const char* floatToPercentChar(float share)
{
    return kept(floatToPercent(share));
}

int EngineStringToInt(const engine::Object* text)
{
    return engine::intOf(text);
}

float EngineStringToFloat(const engine::Object* text)
{
    return stringToFloat(engine::textOf(text));
}

unsigned EngineStringToUInt32(const engine::Object* text)
{
    // Read in 64 bits so that both forms of a large number come back: "4294967295" and the "-1"
    // that uint32ToString() writes for it are both 4294967295.
    return static_cast<unsigned>(std::strtoll(engine::textOf(text).c_str(), nullptr, 10));
}

bool EngineStringToBool(const engine::Object* text)
{
    const std::string& value = engine::textOf(text);
    // Other spellings are true, "False" and "0.0" among them.
    return !value.empty() && value != "0" && value != "false";
}

const std::string& EngineStringToString(const engine::Object* text)
{
    return engine::textOf(text);
}

const char* EngineStringToChar(const engine::Object* text)
{
    // The text is not kept to the end of the frame here, so the pointer must not outlive it.
    return text ? engine::textOf(text).c_str() : nullptr;
}

bool isAllNumber(const std::string& text)
{
    // A sign or a point fails. The length is not limited, so the number may still be too large for
    // stringToInt().
    return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

int stringToInt(const std::string& text)
{
    return static_cast<int>(std::strtol(text.c_str(), nullptr, 10));
}

float stringToFloat(const std::string& text)
{
    return static_cast<float>(std::strtod(text.c_str(), nullptr));
}

} // namespace Base
