// Things come onto the board: tokens, covers, plates, cards and objects, each from its description.
#include <numbers>

#include "match3/M3Board.h"

// Creates, converts and removes the things that stand on cells. The lists own tokens, plates,
// cards and objects, and a host token owns its cover, while the cells keep only plain pointers, so
// making or removing something has to update both sides. Tokens, covers, plates and objects copy
// their traits from a TokenDesc, and an unknown id makes nothing. Cards and objects share
// PlaceArea, LinkArea and DeleteArea, which are told through a member pointer which link of the
// cell to set.
double M3Board::RandomPhase() {
    return random.Next() * 2 * std::numbers::pi;
}

// Node -1 makes a token that is linked to no cell. With convert_token an existing token is
// reworked in place, and neither the list nor the cell's link is touched.
M3Token* M3Board::MakeToken(int id, int node, bool bFirstDrop, M3Token* convert_token) {
    if (node != -1 && !IsInside(node)) return nullptr;
    if (!TutorialDropList.empty() && listener.GetTutorial().bTutorial) {
        // The tutorial's ids overrule the one asked for and are taken from the back, so the list
        // holds them in reverse order.
        id = TutorialDropList.back();
        TutorialDropList.pop_back();
    }
    const TokenDesc* desc = tokens.Find(id);  // of a composite, one of its components
    if (desc && !desc->components.empty())
        desc = tokens.Find(desc->components[random.Below(int(desc->components.size()))]);
    if (!desc) return nullptr;

    M3Token* token = convert_token;
    if (token) {
        desc->Overlay(*token);
    } else {
        // The list owns tokens through unique_ptr, so this plain pointer stays good when the list
        // grows and moves its entries.
        token = TokensList.emplace_back(std::make_unique<M3Token>()).get();
        static_cast<M3TokenKind&>(*token) = desc->kind;
        if (node >= 0) map_config[node].token = token;
    }
    if (!desc->variants.empty())
        TokenDesc::SetCode(*token, desc->variants[random.Below(int(desc->variants.size()))]);
    if (desc->kind.bWaveAnim || desc->kind.lExtraTurnOnCollapse != 0)
        token->fRandomPhase = RandomPhase(), token->fRandomPhase2 = RandomPhase();
    LoadBreakTextures(desc);

    // Keeps the id that was asked for, even if a composite has picked a component with another
    // one.
    token->made_id = id;
    token->node = token->prev_node = node;
    if (node >= 0) token->vPos = map_config[node].vPos;
    if (bFirstDrop) {
        token->prev_node = -1;
        token->bDropMode = true;
        token->fMoveTime = 0;
        // Starts one cell size away from its place in y, from where the drop brings it in.
        token->vPos.y -= node_size;
    }
    token->move_code = ++dwMoveCode;
    return token;
}

// The pieces of all layers are wanted at once when the first one breaks.
void M3Board::LoadBreakTextures(const TokenDesc* desc) {
    constexpr int kLayers = 5;
    // Follows parent_id from layer to layer; the limit of five also ends a chain that loops.
    for (int i = 0; desc && i < kLayers; ++i) {
        if (!desc->sBreakTexture.empty()) listener.LoadTexture(desc->sBreakTexture);
        desc = desc->kind.parent_id > 0 ? tokens.Find(desc->kind.parent_id) : nullptr;
    }
}

M3Token* M3Board::MakeHolder(int id, int node) {
    M3Token* host = IsInside(node) ? map_config[node].token : nullptr;
    const TokenDesc* desc = tokens.Find(id);
    if (!host || !desc) return nullptr;

    auto holder = std::make_unique<M3Token>();
    static_cast<M3TokenKind&>(*holder) = desc->kind;
    holder->bHolder = true;
    holder->bPlay = false;
    holder->node = holder->prev_node = node;
    if (holder->bFloatup) host->fRandomPhase = RandomPhase(), host->fRandomPhase2 = RandomPhase();
    LoadBreakTextures(desc);
    // The host owns its cover, so an earlier cover is destroyed by this assignment.
    host->holder = std::move(holder);
    return host->holder.get();
}

void M3Board::MakePlate(int id, int node) {
    const TokenDesc* desc = tokens.Find(id);
    if (!desc || !IsInside(node)) return;
    M3Token* plate = PlatesList.emplace_back(std::make_unique<M3Token>()).get();
    plate->id = id;
    plate->sType = desc->sType;
    plate->parent_id = desc->kind.parent_id;
    plate->bCorall = desc->kind.bCorall;
    plate->bPlate = true;
    plate->node = plate->prev_node = node;
    plate->vPos = map_config[node].vPos;
    TokenDesc::SetCode(*plate, desc->kind.code);
    map_config[node].plate = plate;
}

// Places a card or object whose size is set. False when a cell is missing, a hole or taken.
template <class Area>
bool M3Board::PlaceArea(Area& area, int id, int node, Area* M3Node::*link) {
    if (!IsInside(node) || area.size_x < 1 || area.size_y < 1) return false;
    area.id = id;
    area.node = node;
    area.node_x = map_config[node].node_x;
    area.node_y = map_config[node].node_y;
    area.vPos = map_config[node].vPos;
    // Each cell is tested before any is linked, so a refused area leaves no pointers behind. A
    // size of 2 by 3 placed at column 4, row 1 needs columns 4 to 5 and rows 1 to 3.
    for (int y = area.node_y; y < area.node_y + area.size_y; ++y) {
        for (int x = area.node_x; x < area.node_x + area.size_x; ++x) {
            const int cell = NodeIndex(x, y);
            if (cell < 0 || !map_config[cell].bUsed || map_config[cell].*link) return false;
            // An object clears its way, also when it then finds no room.
            if constexpr (std::is_same_v<Area, M3Object>) DeleteToken(cell);
        }
    }
    LinkArea(area, link, &area);
    return true;
}

template <class Area>
void M3Board::LinkArea(const Area& area, Area* M3Node::*link, Area* target) {
    for (int y = area.node_y; y < area.node_y + area.size_y; ++y)
        for (int x = area.node_x; x < area.node_x + area.size_x; ++x)
            if (const int cell = NodeIndex(x, y); cell >= 0) map_config[cell].*link = target;
}

template <class Area>
void M3Board::DeleteArea(std::vector<std::unique_ptr<Area>>& list, const Area* area, Area* M3Node::*link) {
    for (auto& entry : list) {
        // Matches by the node of the corner, not by address; a null area removes nothing.
        if (!area || entry->node != area->node) continue;
        // The cells are unlinked while the entry still exists, since its position and size are
        // read for that.
        LinkArea(*entry, link, static_cast<Area*>(nullptr));
        // Swapping with the last entry avoids moving the others but changes the order of the list.
        // The loop must end afterwards, as pop_back may invalidate its iterators.
        std::swap(entry, list.back());
        list.pop_back();
        return;
    }
}

void M3Board::MakeCard(int id, int node, int size_code) {
    auto card = std::make_unique<M3Card>();
    card->size_x = size_code / 10;
    card->size_y = size_code % 10;
    // Moving the unique_ptr keeps the card's address, so the links that PlaceArea has set stay
    // valid. A refused card is destroyed on return.
    if (PlaceArea(*card, id, node, &M3Node::card)) CardsList.push_back(std::move(card));
}

void M3Board::MakeObject(int id, int node) {
    const TokenDesc* desc = tokens.Find(id);
    if (!desc) return;
    auto object = std::make_unique<M3Object>();
    object->size_x = desc->size_x;
    object->size_y = desc->size_y;
    if (!PlaceArea(*object, id, node, &M3Node::mobj)) return;

    object->sBackImage = desc->sImage;
    object->sFrontImage = desc->sOvImage;
    object->bFrontImage = !desc->sOvImage.empty();
    object->bOvFloat = desc->bOvFloat;
    if (object->bOvFloat) object->fRandomPhase = RandomPhase(), object->fRandomPhase2 = RandomPhase();
    object->bOnTurnEmit = desc->bOnTurnEmit;
    object->lEmitToken = desc->kind.lEmitToken;
    listener.OnObjectMade(*ObjectsList.emplace_back(std::move(object)));
}

void M3Board::DeleteCard(const M3Card* card) {
    DeleteArea(CardsList, card, &M3Node::card);
}

void M3Board::DeleteObject(const M3Object* object) {
    DeleteArea(ObjectsList, object, &M3Node::mobj);
}

void M3Board::ConvertToken(M3Token& token, int dest_id) {
    const TokenDesc* desc = tokens.Find(dest_id);
    if (!desc) return;
    // The sparks belong to the old kind, so lSparksNum has to be read before the new kind
    // overwrites it.
    if (token.bSparkOnConvert && IsInside(token.node)) {
        const CVector centre = Centre(map_config[token.node].vPos);
        Effect("bonus_explode", centre, 1);
        Effect("token_collapse", centre);
        for (int i = 0; i < token.lSparksNum; ++i) Spark(token.node);
    }
    ReleaseSparkTarget(token);

    // What comes out of the last layer of a blocker, such as a bomb, is a token in its own right.
    const bool bLayer = token.bHolder || token.bPlate || desc->sType == "blocker";
    // A layer takes over just the M3TokenLayer part and the look, so the token's other traits
    // survive; anything else gets the complete kind.
    if (bLayer) {
        static_cast<M3TokenLayer&>(token) = desc->kind;
        desc->OverlayLook(token);
    } else {
        static_cast<M3TokenKind&>(token) = desc->kind;
    }
    token.made_id = dest_id;
    // Set after the copy so that both branches end with flags that fit the new description.
    token.bBlocker = desc->kind.bBlocker;
    token.bCollectable = desc->sType == "collect";
    token.bBonus = desc->sType == "bonus";
    token.bBonusProcessed = false;
}
