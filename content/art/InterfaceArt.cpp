#include "art/PictureJobs.h"

void AddFrames(ContentBuilder& builder);
void AddButtons(ContentBuilder& builder);
void AddCounters(ContentBuilder& builder);
void AddCaustics(ContentBuilder& builder);
void AddBackgrounds(ContentBuilder& builder);
void AddTitle(ContentBuilder& builder);
void AddMessages(ContentBuilder& builder);
void AddTanks(ContentBuilder& builder);
void AddShop(ContentBuilder& builder);
void AddAvatars(ContentBuilder& builder);

void AddInterfaceArt(ContentBuilder& builder) {
    AddFrames(builder);
    AddButtons(builder);
    AddCounters(builder);
    AddCaustics(builder);
    AddBackgrounds(builder);
    AddTitle(builder);
    AddMessages(builder);
    AddTanks(builder);
    AddShop(builder);
    AddAvatars(builder);
}
