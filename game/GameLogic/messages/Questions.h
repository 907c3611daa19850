#pragma once

namespace UI {

// Questions by which the boxes choose a picture or the words of their buttons.
enum QuestionId : unsigned { LevelGiftQuestion = 27, AdvanceQuestion = 283, StrengthenQuestion = 284 };

} // namespace UI
