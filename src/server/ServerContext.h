// What a server client works with. All of it outlives the client.
#pragma once

#include "base/NetCode.h"

class Clock;
class DataSaveBase;
class ItemDatabase;
class Random;
class ServerHost;
class Transport;
struct PlayerState;

struct ServerContext {
    PlayerState& geo;
    ServerHost& host;
    ItemDatabase& items;
    DataSaveBase& storage;
    Transport& transport;
    const Clock& clock;
    Random& random;
    int lNetCode;  // a NetCode
};
