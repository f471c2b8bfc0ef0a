// A bubble of the team's feed: a message, as high as its text, or a request for lives with what it has
// brought. Those of others have their portrait at the left, the player's own ones at the right.
#pragma once

#include "social/WinM3ListRow.h"

class M3TeamEvent;
class WinM3TeamEventsPlayerIcon;
class WinText;
struct M3TeamMate;

class WinM3TeamEventsBlock : public WinM3ListRow {
public:
    explicit WinM3TeamEventsBlock(GeoS& geo);

    void Set(const M3TeamEvent& event, const M3TeamMate& mate, bool bYou);  // once it has its width

    std::shared_ptr<WinM3TeamEventsPlayerIcon> winPlayerIcon;
    std::shared_ptr<WinText> winName, winMessage, winTime, winLivesNum;

private:
    void SetMessage(const std::string& message);
    void SetRequest(int help_count);
    void AddHelpBar(int help_count);
    void AddHelpButton(const WinG& bar, int help_count);

    void PlaceAtSide(WinG& win, double ref_margin, double ref_y);  // where the portrait is
    void PlaceOpposite(WinG& win, double ref_margin, double ref_y);
    void SetName(double ref_gap, double ref_y);
    void ShowPicture() override;

    std::shared_ptr<WinG> winNameBack;
    std::string sName, sIconFileName;
    bool bYou = false;
};
