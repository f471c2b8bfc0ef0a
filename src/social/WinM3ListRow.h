// A row of a list that scrolls. Outside the list's opening it is not drawn, and its picture loads only when
// it comes into sight for the first time.
#pragma once

#include "ui/WinG.h"

class WinM3ListRow : public WinG {
public:
    explicit WinM3ListRow(GeoS& geo) : WinG(geo) {}

    void Render(bool bProcessList = true) override;

protected:
    virtual void ShowPicture() = 0;  // the row has come into sight

    bool bNeedIconSet = false;  // raised by whoever fills the row

private:
    bool IsInSight() const;
};
