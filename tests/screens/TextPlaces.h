// Holds every text of a window to its place: inside what it stands on, and not over another one.
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "ui/WinText.h"

struct WinBox {
    double left, top, right, bottom;
    explicit WinBox(const WinG& win)
        : left(win.screen_pos.x),
          top(win.screen_pos.y),
          right(left + win.lWidth),
          bottom(top + win.lHeight) {}
    bool Holds(const WinBox& other) const {
        return other.left >= left && other.top >= top && other.right <= right && other.bottom <= bottom;
    }
    bool Meets(const WinBox& other) const {
        return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
};

inline void CollectTexts(Core& node, std::vector<const WinText*>& texts) {
    for (const auto& child : node.List) {
        const auto* win = dynamic_cast<const WinG*>(child.get());
        if (!win || !win->bVisible) continue;
        if (const auto* text = dynamic_cast<const WinText*>(win); text && !text->sText.empty())
            texts.push_back(text);
        CollectTexts(*child, texts);
    }
}

inline void ExpectTextsInPlace(Core& window, const std::string& name) {
    std::vector<const WinText*> texts;
    CollectTexts(window, texts);
    EXPECT_FALSE(texts.empty()) << name;
    for (size_t i = 0; i < texts.size(); ++i) {
        const WinBox box(*texts[i]);
        const std::string where = name + ": " + texts[i]->sText;
        EXPECT_GT(texts[i]->lWidth, 0) << where;
        EXPECT_FALSE(texts[i]->sText.starts_with("sid_")) << where << " has no text";
        const bool bSign = texts[i]->sText == "!";  // fills its mark
        EXPECT_TRUE(bSign || WinBox(static_cast<const WinG&>(*texts[i]->CoreParent)).Holds(box)) << where;
        for (size_t k = 0; k < i; ++k)
            EXPECT_FALSE(WinBox(*texts[k]).Meets(box)) << where << " runs into " << texts[k]->sText;
    }
}
