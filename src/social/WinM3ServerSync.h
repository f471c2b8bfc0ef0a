// A player has gone on with two aquariums apart, one on this device and one on another: which of them stays?
// Both are shown side by side, each over the button that keeps it. To close the dialog without an answer
// switches the synchronisation off, and both stay.
#pragma once

#include "screens/WinM3MessageBase.h"
#include "server/ServerHost.h"

class WinM3ServerSync : public WinM3MessageBase {
public:
    explicit WinM3ServerSync(GeoS& geo);

    void Set(const AquariumFigures& here, const AquariumFigures& there);

private:
    void AddAquarium(int number, const char* title, const AquariumFigures& aquarium, const char* command);
    std::shared_ptr<WinText> AddLine(WinG& panel, double ref_y, double ref_height, uint32_t color,
                                     const std::string& text);
    void AddFigure(WinG& panel, double ref_y, const char* picture, int figure);
    bool ProcessCommand(const std::string& command) override;
};
