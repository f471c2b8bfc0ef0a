// Everything that the game asks of a machine, in one parcel. The start hands in the real things,
// a test its own.
#pragma once

class Audio;
class Clock;
class GamesService;
class Random;
class SocialNetwork;
class Stage;
class Storage;
class Transport;
class Workers;

struct Platform {
    Stage& stage;
    Workers& workers;
    Transport& transport;
    Storage& storage;
    Audio& audio;
    Clock& clock;
    Random& random;
    GamesService& games;
    SocialNetwork& social;
};
