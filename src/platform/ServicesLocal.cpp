/*
 * Plays the games service and the social network with people taken from the settings, without
 * asking a server. Both constructors read the settings once; after that the calls answer from
 * memory. Answers to callers go through Later, so they come back by way of the workers.
 */
#include "platform/ServicesLocal.h"

#include <sstream>

#include "platform/Log.h"
#include "platform/Settings.h"
#include "platform/Workers.h"

namespace {

// At the start of the next frame
void Later(Workers& workers, std::function<void()> answer) {
    // The job returns the answer uncalled as its result, so the worker's thread doesn't run the
    // caller's code.
    workers.Run([answer = std::move(answer)] { return answer; });
}

SocialNetwork::Person MakePerson(const std::string& id, const std::string& name,
                                 const std::string& picture_server) {
    // With server "pics/" and id 1002 the picture is "pics/1002/picture?type=normal"; without a
    // server it stays empty.
    return {id, name, picture_server.empty() ? "" : picture_server + id + "/picture?type=normal"};
}

std::string WithSlash(std::string address) {
    // Empty stays empty, because MakePerson takes that as having no pictures.
    if (!address.empty() && !address.ends_with('/')) address += '/';
    return address;
}

}  // namespace

// settings is only read here and not kept, so a temporary will do; workers is kept and must
// outlive this object.
GamesServiceLocal::GamesServiceLocal(Workers& workers, const Settings& settings)
    : workers(workers), player{settings.Get("CORALVINA_PLAYER_ID"), settings.Get("CORALVINA_PLAYER_NAME")} {}

bool GamesServiceLocal::Start(std::function<void()> onReady) {
    // Without an id there is no service, and onReady is never called.
    if (player.id.empty()) return false;
    Later(workers, std::move(onReady));
    return true;
}

void GamesServiceLocal::SignIn(bool, std::function<void()> onDone) {
    // Takes effect at once: CurrentPlayer gives the player even before onDone is called.
    bSignedIn = true;
    Later(workers, std::move(onDone));
}

void GamesServiceLocal::SignOut(std::function<void()> onDone) {
    bSignedIn = false;
    Later(workers, std::move(onDone));
}

std::optional<GamesService::Player> GamesServiceLocal::CurrentPlayer() const {
    return bSignedIn ? std::optional(player) : std::nullopt;
}

// player is made from sPictureServer, so the class must declare sPictureServer first.
SocialNetworkLocal::SocialNetworkLocal(Workers& workers, const Settings& settings)
    : workers(workers),
      sPictureServer(WithSlash(settings.Get("CORALVINA_PICTURES"))),
      player(MakePerson(settings.Get("CORALVINA_PLAYER_ID"), settings.Get("CORALVINA_PLAYER_NAME"),
                        sPictureServer)) {
    // "1002 Mia, 1003 Uncle Tom"
    std::istringstream list(settings.Get("CORALVINA_FRIENDS"));
    // Commas part the entries; in each, the first word is the id and the rest the name, so "1003
    // Uncle Tom" gives "Uncle Tom". A lone "1004" is named by its id, and a blank entry is
    // skipped.
    for (std::string entry; std::getline(list, entry, ',');) {
        std::istringstream words(entry);
        std::string id, name;
        words >> id >> std::ws;
        std::getline(words, name);
        if (!id.empty()) friends.push_back(MakePerson(id, name.empty() ? id : name, sPictureServer));
    }
}

void SocialNetworkLocal::OpenSession(std::function<void(Session, std::string)> onEvent) {
    // Kept, because CloseSession tells the same function later.
    onSessionEvent = std::move(onEvent);
    Tell(Session::Opened);
    Tell(Session::ProfileArrived);
}

void SocialNetworkLocal::CloseSession() {
    Tell(Session::Closed);
}

void SocialNetworkLocal::Tell(Session event) {
    // The function is copied, so an event under way still reaches the one it was meant for if
    // OpenSession sets another.
    Later(workers, [event, tell = onSessionEvent] { tell(event, ""); });
}

void SocialNetworkLocal::GetFriends(std::function<void(bool, std::vector<Person>)> onReply) {
    // Hands over a copy of the list and always reports success, also when there are no friends.
    Later(workers, [friends = friends, onReply = std::move(onReply)] { onReply(true, friends); });
}

void SocialNetworkLocal::Invite(const std::string& text) {
    // Nothing is sent; the text only goes to the trace.
    Trace("Invitation: " + text);
}
