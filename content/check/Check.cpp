#include "check/Check.h"

Problems CheckEverything(const DataFolder& data) {
    Problems all;
    for (const auto check : {CheckPictures, CheckSounds, CheckHearing, CheckLicences, CheckTexts, CheckFish,
                             CheckRecords, CheckRoad, CheckTokens, CheckLevels, CheckPlay}) {
        const Problems more = check(data);
        all.insert(all.end(), more.begin(), more.end());
    }
    return all;
}
