// A row of a ranking. Its parts are added from the left: position, picture, name; numbers stand in columns at
// the right end. Whoever fills the row gives it its size first.
#pragma once

#include "social/WinM3ListRow.h"
#include "social/WinM3Portrait.h"
#include "ui/WinText.h"

class WinM3RankRow : public WinM3ListRow {
public:
    explicit WinM3RankRow(GeoS& geo);

    std::shared_ptr<WinText> winPos, winName;
    std::shared_ptr<WinM3Portrait> winPlayerIcon;

protected:
    void AddPosition(int position);
    void AddPortrait(int icon_code, const std::string& address = "");  // loads once the row is in sight

    // The first column stands at the right end, each further one beside it. Returns the value.
    std::shared_ptr<WinText> AddColumn(const std::string& label, const std::string& value, double width);
    void AddName(const std::string& name, double height);  // after the columns: it gets what they leave

    std::shared_ptr<WinText> AddText(const std::string& text, double height, uint32_t color = 0xFFFFFF);
    std::shared_ptr<WinG> AddPicture(const std::string& file, double size, double left, double top);

    void ShowPicture() override;

    // Taken so far, in pixels
    double fLeft = 0, fColumns = 0;

private:
    // Of the portrait, until it is in sight
    int lIconCode = 0;
    std::string sIconAddress;
};
