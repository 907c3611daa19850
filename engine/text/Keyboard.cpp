/*
 * Connects SDL's keyboard and input method with the one text field that is open. Fields announce
 * themselves when they open and close, which starts or stops SDL's text input and tells the
 * watcher. Events then go to that field as text, composition or editing keys, and a hidden field
 * is closed before it can take one.
 */
#include "engine/text/Keyboard.h"

#include "engine/text/TextField.h"

#include <SDL.h>

namespace engine {

// Not owned, so a field has to give up the keyboard before it is destroyed.
static TextField* served = nullptr;

static Callback<bool>& watcher()
{
    static Callback<bool> callback;
    return callback;
}

TextField* openField()
{
    return served;
}

void closeKeyboard()
{
    if (served)
        served->close();
}

bool keyboardOpen()
{
    return served != nullptr;
}

void setKeyboardWatcher(Callback<bool> callback)
{
    watcher() = std::move(callback);
}

void keyboardServes(TextField* field)
{
    // Set before the watcher is told, so that it finds the new state if it asks.
    served = field;
    // Whole Chinese sentences are composed at once.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (field)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
    // A copy, since the watcher may set another one while it runs.
    const auto told = watcher();
    told(field != nullptr);
}

void keyboardPressed(Point onStage)
{
    if (served && !served->covers(onStage))
        served->close();
}

using SdlText = std::unique_ptr<char, decltype(&SDL_free)>;

// An empty line would count as the return key.
static void paste(TextField& field)
{
    const SdlText copied(SDL_GetClipboardText(), SDL_free);
    std::string text = copied ? copied.get() : "";
    // With nothing but line breaks the position is npos and the whole text is erased.
    text.erase(0, text.find_first_not_of("\r\n"));
    if (!text.empty())
        field.insertText(text);
}

static bool takesKey(TextField& field, const SDL_Keysym& key)
{
    switch (key.sym) {
    case SDLK_BACKSPACE:
        field.deleteBackward();
        return true;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        field.insertText("\n");
        return true;
    case SDLK_TAB:
        field.goOn();
        return true;
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        field.close();
        return true;
    case SDLK_v:
        if (key.mod & KMOD_CTRL)
            paste(field);
        return true;
    }
    return false;
}

void closeHiddenField()
{
    if (served && !served->visibleOnStage())
        served->close();
}

bool keyboardTakes(const SDL_Event& event)
{
    closeHiddenField();
    // Holds the field through the event, as its listeners may remove it from the screen.
    const RefPtr<TextField> field(served);
    if (!field)
        return false;
    switch (event.type) {
    case SDL_TEXTINPUT:
        field->insertText(event.text.text);
        return true;
    case SDL_TEXTEDITING:
        field->setComposition(event.edit.text);
        return true;
    case SDL_TEXTEDITING_EXT:
        // SDL leaves this text to the receiver to free; the temporary lives until the call is
        // over.
        field->setComposition(SdlText(event.editExt.text, SDL_free).get());
        return true;
    case SDL_KEYDOWN:
        // While a text is composed, the keys belong to the system's input method.
        return !field->composition().empty() || takesKey(*field, event.key.keysym);
    }
    return false;
}

} // namespace engine
