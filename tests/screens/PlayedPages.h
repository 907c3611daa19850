/*
 * Fixture for tests that open pages of the game, tap buttons in layers or list rows and read
 * labels. GoogleTest makes a new fixture for each test, so each one starts with its own GameStage.
 */
#pragma once

#include "tests/screens/GameStage.h"

#include "game/UIManager/Controls.h"

#include <gtest/gtest.h>

// Base of tests that walk through pages and their lists. After each tap everything comes to rest.
class PlayedPages : public testing::Test {
protected:
    void openPage(int page, const Base::Argument& first = {})
    {
        UI::LayerBase::showUI(page, first);
        game.rest();
    }
    UI::KsTableViewCell& row(const char* layer, UI::Id<UI::KsTableView> list, int index)
    {
        // The layer must be shown, as nothing here checks for null.
        return *game.layer(layer)->getTableViewById(list)->cellAtIndex(index);
    }
    void tap(const char* layer, UI::ControlId button)
    {
        // Ends only this helper, not the test that called it.
        ASSERT_TRUE(game.layer(layer)) << layer;
        game.tap(layer, button);
        game.rest();
    }
    void tapIn(const UI::KsTableViewCell& row, UI::ControlId button)
    {
        game.tap(*row.getControllById(button));
        game.rest();
    }
    static std::string text(const UI::ControlAccess& place, UI::Id<UI::KsLabelControll> label)
    {
        return place.getLabelById(label)->getContent();
    }
    static std::string text(const UI::ControlAccess& place, UI::Id<UI::KsMultiLabel> label)
    {
        return place.getMultiLabelById(label)->getContent();
    }
    // Empty when no line has appeared yet.
    std::string lastLine() const { return game.screens.lines.empty() ? "" : game.screens.lines.back(); }

    GameStage game;
};
