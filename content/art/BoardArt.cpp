#include "art/PictureJobs.h"

void AddTokenAtlas(ContentBuilder& builder);
void AddBoardBack(ContentBuilder& builder);
void AddEffects(ContentBuilder& builder);
void AddPanel(ContentBuilder& builder);

void AddBoardArt(ContentBuilder& builder) {
    AddTokenAtlas(builder);
    AddBoardBack(builder);
    AddEffects(builder);
    AddPanel(builder);
}
