// The friends of the player, under four tabs: their ranking, whom to ask for a life, who waits for one, and
// who has sent one. Web builds open it; the answers of the server fill it.
#pragma once

#include <vector>

#include "screens/WinM3Dialog.h"
#include "social/WinM3SocialIcon.h"
#include "ui/Scroll.h"

class WinM3InviteButton;
class WinM3ShopTab;

class WinM3Social : public WinM3Dialog {
public:
    explicit WinM3Social(GeoS& geo);

    void MakeObjectsList();  // the rows of the tab, from the game's friends as they are now
    void Update();           // their buttons alone
    void UpdateIconByNetID(std::string_view netid);  // that of one friend
    const WinM3SocialIcon* GetIconByFriendID(std::string_view id) const;

    void SetActiveTab(int tab);
    void OnButtonClick(WinG* win) override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    std::vector<std::shared_ptr<WinM3ShopTab>> TabsList;
    std::vector<std::shared_ptr<WinM3SocialIcon>> IconsList;
    std::shared_ptr<WinButton> winNextButton, winPrevButton;
    std::shared_ptr<WinText> winTextBlock;  // while no friend is in the tab
    Scroll scroll{geo, Scroll::DOWN, Scroll::PUSHED};

private:
    void AddRows();
    void AddBottomLine();

    std::vector<std::shared_ptr<M3UserData>> GetFriends() const;  // who have a row, in their order
    bool IsPlayer(const M3UserData& user) const;
    bool IsListed(const M3UserData& user) const;
    std::shared_ptr<WinM3SocialIcon> AddRow();

    void OffsetUpdate();  // rows out of sight are hidden

    std::shared_ptr<WinG> winRowsFrame, winRows;  // where the rows are seen, and what holds them
    std::shared_ptr<WinG> winBottomLine;
    std::shared_ptr<WinM3InviteButton> winInviteButton;
    int lActiveTab = -1;

    // Pixels
    double step_y = 0;
    int border_offset = 0;
};
