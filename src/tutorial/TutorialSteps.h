// The steps of the tutorial as a table: what each tells, what it waits for, and what it shows for that.
//
// The first eight lead through the tank; the others open with the levels of their names and
// teach one thing each. The boards of these levels are drawn for the cells named here, and the
// check of the data folder plays them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct M3TutorialState {
    std::string sID = {};
    std::string sText = {};        // id in the dictionary; a text with a blank stands for itself
    int lPosCode = 0;              // of the message box, see WinM3Message::Align
    std::string sEventBlock = {};  // the awaited event, or the id of the control that alone may act
    std::string sLink = {};        // the step after it; "" ends the tutorial
    int lArrowAngleCode = 0;       // see WinM3TutorialArrow; -1: no arrow
    bool bOkButton = false;        // the box has one, which sends "tutorial_next"
    double fLinkTimer = 0;         // seconds after which it goes on by itself; 0: never

    // The one swap that the board allows; one cell twice: a tap on it
    int lNode0 = -1, lNode1 = -1;
    // What stays lit while the screen darkens, and the seconds until it does
    std::vector<int> LitNodes = {};
    std::vector<std::string> LitWindows = {};
    double fShadeWait = 0;

    std::string sArrowTarget = {};   // a window; "": the awaited one
    std::vector<int> DropList = {};  // ids of the next tokens, the last one first
    std::vector<int> Boosters = {};  // codes of those of which the player now has three at least

    bool HasSwap() const { return lNode0 >= 0; }
};

const std::vector<M3TutorialState>& TutorialSteps();
const M3TutorialState* FindTutorialStep(std::string_view id);  // null: there is none
