// A frame with a list in it. Each list fills it like this:
//
//     Clear();
//     for (const M3TeamMate* mate : team->GetRanking()) AddRow<WinM3TeamPlayer>()->Set(++position, *mate);
#pragma once

#include <vector>

#include "social/WinM3List.h"
#include "teams/WinM3TeamFrame.h"

class WinButton;

class WinM3TeamListFrame : public WinM3TeamFrame {
public:
    using WinM3TeamFrame::WinM3TeamFrame;

    void Init() override;

    std::shared_ptr<WinM3List> winList;
    std::vector<std::shared_ptr<WinButton>> ButtonsList;  // above the list, from the left

protected:
    static constexpr double kRefButtonTop = 34, kRefButtonHeight = 95;

    void Clear();  // back to an empty list at its top
    template <class Row>
    std::shared_ptr<Row> AddRow(double ref_height = 110) {
        auto row = winList->winContent->NewChild<Row>();
        row->SetSize(RowWidth(), Px(ref_height));
        Place(*row);
        return row;
    }
    void Place(WinG& row, double indent = 0);  // under the last one; rows of any size
    double RowWidth() const;

    // One of so many buttons above the list
    std::shared_ptr<WinButton> AddButton(const std::string& command, const std::string& arg,
                                         const std::string& caption, int count = 1);

private:
    double Margin() const;
    double fNextRow = 0;  // where it begins, in pixels
};
