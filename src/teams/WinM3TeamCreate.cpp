/*
 * Stacks the lines of the form from the top down and puts the button at the foot of the window.
 * AddBlock sizes, places and names a line, then returns it, and Init gives it its control. The
 * Setup operations measure against the line's size, so they come after AddBlock. The last entry of
 * BlocksList decides where the next line goes.
 */
#include "teams/WinM3TeamCreate.h"

#include "engine/GeoS.h"
#include "screens/ScreenLook.h"
#include "teams/TeamLook.h"
#include "teams/WinM3TeamCreateBlock.h"
#include "ui/WinText.h"

namespace {
constexpr double kRefTop = 76, kRefGap = 24;
constexpr int kNameLimit = 24, kDescriptionLimit = 90;

constexpr const char* kName = "The Best of the Bests Team!";
constexpr const char* kDescription =
    "Need active players willing to help each other and willing to play. Need active players willing to help "
    "each other. Need active players willing to help each other. Need active players willing to help each "
    "other.";
}  // namespace

void WinM3TeamCreate::Init() {
    WinM3TeamFrame::Init();
    AddBlock("team_name", "Team Name", 120).SetupInput(false, kName, kNameLimit);
    AddBlock("team_desc", "Description", 220).SetupInput(true, kDescription, kDescriptionLimit);
    AddBlock("team_icon", "Badge", 120).SetupIcon("teams_icons/team_icon_1.png");
    WinM3TeamCreateBlock& type = AddBlock("team_type", "Team Type", 120);
    // The words go in before SetupNumSpinner, which shows its first value at once: 0 is "Open", 1
    // is "Closed".
    type.AddSpinnerValText("Open");
    type.AddSpinnerValText("Closed");
    type.SetupNumSpinner(0, 0, 1, true);
    AddBlock("team_level", "Required Level", 120).SetupNumSpinner(1, 1, geo.lMaxGameLevel, false, true);
    MakeBuyButton();
}

WinM3TeamCreateBlock& WinM3TeamCreate::AddBlock(const std::string& id, const std::string& name,
                                                double ref_height) {
    // In reference units, the first line starts at 76, the second at 76 + 120 + 24 = 220, and the
    // third, below the taller description, at 220 + 220 + 24 = 464.
    const double top =
        BlocksList.empty() ? Px(kRefTop) : BlocksList.back()->y + BlocksList.back()->lHeight + Px(kRefGap);
    auto block = NewChild<WinM3TeamCreateBlock>();
    // The size comes first: centring reads the width, and SetName centres the label by the height.
    block->SetSize(0.85 * lWidth, Px(ref_height));
    block->Move((lWidth - block->lWidth) / 2, top);
    block->SetName(name);
    block->sCommand = id;
    BlocksList.push_back(block);
    return *block;
}

void WinM3TeamCreate::MakeBuyButton() {
    const double width = 0.5 * lWidth, height = Px(108);
    const auto button = AddPill(*this, {.left = (lWidth - width) / 2,
                                        .top = lHeight - Px(24) - height,
                                        .width = width,
                                        .height = height,
                                        .inset = Px(10),
                                        .color = PillColor::Green,
                                        .caption = "Create",
                                        .letters = Px(70)});
    button->SetClickAnimation(false, 0, 0);
    button->SetTextOffset(Px(30), 0);
    button->AlignText(WinButton::ALIGN_LEFT);

    // Laid out from the right: the gem first, then the price ending where the gem begins. A longer
    // price grows to the left, towards the caption.
    const auto gem = NewPicture(*button, "interface/prem_shop_item_gem_2.png", 0.85 * button->lHeight);
    gem->Move(button->lWidth - Px(15) - gem->lWidth, (button->lHeight - gem->lHeight) / 2);
    auto price = button->NewChild<WinText>();
    price->SetText("30", Px(70));
    price->Move(gem->x - price->lWidth, (button->lHeight - price->lHeight) / 2);
}
