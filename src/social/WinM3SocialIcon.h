// A friend in the friends window, with what the open tab lets the player do: ask for a life, send one, take
// one. In the first tab it shows the friend's level, and its last row invites new friends.
#pragma once

#include "server/M3UserData.h"
#include "social/WinM3Portrait.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

class WinM3SocialIcon : public WinG {
public:
    // The tabs of the friends window, in their order
    enum Mode { MODE_LEADERBOARD, MODE_REQUEST, MODE_SEND, MODE_GET };

    explicit WinM3SocialIcon(GeoS& geo);

    // Once, after the row has got its size
    void Set(int mode, const std::shared_ptr<M3UserData>& user);
    void SetInvite();

    void Update();  // the request has gone on
    void OnButtonClick(WinG* win);

    std::shared_ptr<M3UserData> UserData;  // null in the row that invites
    std::shared_ptr<WinButton> winActionButton;
    std::shared_ptr<WinText> winLevel;

private:
    void SetPortrait();
    void SetName(const std::string& name);
    void AddLevel();
    void AddActionButton();
    void SetAction(const char* image, const char* caption, const char* command);
    void RequestLive();

    int lMode = MODE_LEADERBOARD;
    std::shared_ptr<WinM3Portrait> winPlayerIcon;
    std::shared_ptr<WinText> winName;
};
