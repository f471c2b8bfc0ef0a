/*
 * Checks which render states a named set selects. A set fills its state fields and also flags the
 * groups it speaks for, so that the other groups can be left as they were. Each test makes a new
 * object, so no state carries over from another name.
 */
#include "shaders/GTech.h"

#include <gtest/gtest.h>

static GTech Make(std::string_view name) {
    GTech tech;
    tech.Set(name);
    return tech;
}

TEST(GTech, UnknownNamesGiveTheDefaultSet) {
    for (std::string_view name : {"", "Font", "no such set", "default"}) {
        // Names are case-sensitive, so Font falls back as well. The object then reports the name
        // default and not the one asked for, and it flags all groups.
        const GTech tech = Make(name);
        EXPECT_EQ(tech.sName, "default") << name;
        EXPECT_EQ(tech.dwSetFlags, GTech::SET_ALL) << name;
        EXPECT_EQ(tech.sCulling.Word(), "back") << name;
        EXPECT_EQ(tech.sSrcBlendFactor.Word(), "one") << name;
        EXPECT_EQ(tech.sDstBlendFactor.Word(), "zero") << name;
    }
}

TEST(GTech, PartialSetsNameOnlyTheirGroups) {
    EXPECT_EQ(Make("reflection").dwSetFlags, GTech::SET_CULL);
    EXPECT_EQ(Make("nozw").dwSetFlags, GTech::SET_ZMODE);
    EXPECT_EQ(Make("xray_5").dwSetFlags, GTech::SET_BLEND_FACTORS);
    EXPECT_EQ(Make("stencil_reset").dwSetFlags, GTech::SET_STENCIL);
    // A window keeps the blending of whatever was drawn before it.
    EXPECT_EQ(Make("noz_nocull").dwSetFlags, GTech::SET_CULL | GTech::SET_ZMODE);
}

TEST(GTech, StencilStatesReachTheirFields) {
    const GTech tech = Make("xray_1");
    EXPECT_EQ(tech.stencilReferenceValue, 1u);
    EXPECT_EQ(tech.stencilCompareMode.Word(), "never");
    EXPECT_EQ(tech.stencilActionOnBothPass.Word(), "keep");
    EXPECT_EQ(tech.stencilActionOnDepthFail.Word(), "set");
    EXPECT_EQ(tech.stencilActionOnDepthPassStencilFail.Word(), "keep");
}
