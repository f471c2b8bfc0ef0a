/*
 * Registers the art of the interface by handing one builder to twelve functions in turn. They are
 * declared here and not through a header, so a new group of pictures needs both a declaration
 * above and a call in AddInterfaceArt, placed by the size of its pictures.
 */
#include "art/PictureJobs.h"

void AddTitle(ContentBuilder& builder);
void AddBackgrounds(ContentBuilder& builder);
void AddTanks(ContentBuilder& builder);
void AddMessages(ContentBuilder& builder);
void AddFrames(ContentBuilder& builder);
void AddButtons(ContentBuilder& builder);
void AddCounters(ContentBuilder& builder);
void AddShop(ContentBuilder& builder);
void AddCaustics(ContentBuilder& builder);
void AddAvatars(ContentBuilder& builder);
void AddFriends(ContentBuilder& builder);
void AddGifts(ContentBuilder& builder);

void AddInterfaceArt(ContentBuilder& builder) {
    // The largest pictures first, so that no core waits for them at the end
    AddTitle(builder);
    AddBackgrounds(builder);
    AddTanks(builder);
    AddMessages(builder);
    AddFrames(builder);
    AddButtons(builder);
    AddCounters(builder);
    AddShop(builder);
    AddCaustics(builder);
    AddAvatars(builder);
    AddFriends(builder);
    AddGifts(builder);
}
