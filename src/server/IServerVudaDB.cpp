#include "server/IServerVudaDB.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Counters.h"
#include "base/Numbers.h"
#include "platform/Log.h"
#include "server/PlayerTables.h"

namespace {

constexpr double kSaveDelay = 2;   // seconds from a change to the save that holds it
constexpr double kRetryDelay = 5;  // from a save that failed to the next try

}  // namespace

IServerVudaDB::IServerVudaDB(const ServerContext& context)
    : nanodb(PlayerTables::NewPlayer()),
      geo(context.geo),
      host(context.host),
      items(context.items),
      storage(context.storage),
      clock(context.clock),
      random(context.random),
      lNetCode(context.lNetCode) {
    host.lPlayerIconCode = 1 + random.Below(ServerHost::kIconCodes);
}

void IServerVudaDB::Init() {
    SetUser("DGIFT", random.Below(int(geo.DailyGiftsList.size())));
}

void IServerVudaDB::ProcessFrame(double fDeltaTime) {
    if (!bNeedDBSave && storage.HasFailed()) {
        bNeedDBSave = true;
        fDBSaveTimer = kRetryDelay;
        if (!std::exchange(bSaveFailureTold, true))
            host.MessageBox(host.GetString("sid_save_failed"), "close_message_box");
    }
    if (bNeedDBSave) {
        fDBSaveTimer -= fDeltaTime;
        if (fDBSaveTimer <= 0) SavePending();
    } else if (nanodb.bDBUpdated) {
        bNeedDBSave = true;
        fDBSaveTimer = kSaveDelay;
    }
}

// --- Counters and stored values

void IServerVudaDB::Set(Counter counter, int64_t value) {
    geo.*counter = int32_t(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX));
    for (const StoredCounter& stored : kCounters) {
        if (stored.counter != counter) continue;
        int32_t total = geo.*counter;
        if (stored.coming) AddCapped(total, geo.*stored.coming);
        SetUser(stored.collumn, total);
    }
}

void IServerVudaDB::AddBonus(int code, int amount) {
    geo.BonusNum[code] += amount;
    StoreBonus(code);
}

void IServerVudaDB::StoreBonus(int code) {
    SetUser("BONUS" + std::to_string(code), geo.BonusNum[code]);
}

void IServerVudaDB::SetUnlimLivesTime(int64_t seconds) {
    geo.lUnlimLivesTimeSeconds = ToInt(double(seconds));
    SetUser("ULT", Now());
    SetUser("ULT_VAL", geo.lUnlimLivesTimeSeconds);
}

void IServerVudaDB::Write(const std::string& table, std::string_view key, std::string_view id,
                          const std::string& collumn, const std::string& value, bool bInsert) {
    const int code = nanodb.UpdateS(table, key, id, collumn, value, bInsert);
    if (code != NANODB_OK) Warn("Not saved: " + collumn + " of " + table + ", error " + std::to_string(code));
}

int64_t IServerVudaDB::User(std::string_view collumn) {
    const std::string* text = nanodb.GetString("Users", "UID", "1", collumn);
    const double value = text ? ToNumber(*text) : 0;
    return std::abs(value) < 1e15 ? int64_t(value) : 0;  // wide enough for times after 2038
}

void IServerVudaDB::SetUser(const std::string& collumn, int64_t value) {
    Write("Users", "UID", "1", collumn, std::to_string(value));
}

std::string IServerVudaDB::System(std::string_view id) {
    return nanodb.GetText("SystemData", "ID", id, "VALUE");
}

void IServerVudaDB::SetSystem(const std::string& id, const std::string& value) {
    Write("SystemData", "ID", id, "VALUE", value, true);
}

// --- The save file

void IServerVudaDB::SaveDB() {
    storage.Save(nanodb.Dump(), "", true);
}

void IServerVudaDB::SavePending() {
    if (!bNeedDBSave && !nanodb.bDBUpdated && !storage.HasFailed()) return;
    bNeedDBSave = false;
    nanodb.bDBUpdated = false;
    SaveDB();
}
