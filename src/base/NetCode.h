// Which build this is: for whom, and so where the player is kept and what there is to sign in to.
#pragma once

enum NetCode : int {
    kNetDevelopment = 0,  // editors, developer options; without a server, windows that sell do it themselves
    kNetStore = 10,
    kNetStore2 = 11,  // has no social network
};
