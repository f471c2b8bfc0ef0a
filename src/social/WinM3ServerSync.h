// Two saved games, one on this device and one on the server: which of them goes on? It shows what the
// server's copy holds. To close the dialog without an answer switches the synchronisation off.
#pragma once

#include "screens/WinM3Message2B.h"

class WinM3ServerSync : public WinM3Message2B {
public:
    explicit WinM3ServerSync(GeoS& geo);

    void Set(uint32_t time, uint32_t level, uint32_t prem, uint32_t coins);  // Unix seconds, and counters

    std::shared_ptr<WinText> winTextBlock2;  // the copy

private:
    bool ProcessCommand(const std::string& command) override;
};
