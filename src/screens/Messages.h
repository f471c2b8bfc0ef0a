// The part of the game core that tells and asks the player things anywhere:
// loading screen, messages, language.
#pragma once

#include "game/Game.h"

class Messages : public virtual Game {
public:
    void OpenLoader(bool v) override;
    void MessageBox(const std::string& text = "", const std::string& ok_button_command = "",
                    int pos_code = 0) override;
    void MessageBox2B(bool v, const std::string& text = "", const std::string& label0 = "",
                      const std::string& command0 = "", const std::string& label1 = "",
                      const std::string& command1 = "") override;
    void OpenOptionsLang(bool v) override;
};
