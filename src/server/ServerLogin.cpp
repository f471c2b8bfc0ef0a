#include "server/ServerLogin.h"

#include "base/Numbers.h"
#include "server/ServerReply.h"

bool ServerLogin::Read(ServerReply& reply) {
    if (!reply.Expect("id")) return false;
    sDBUID = reply.Text();
    if (!reply.Expect("key")) return false;
    sDBKey = reply.Text();
    if (!reply.Expect("net")) return false;
    lNet = reply.Number();
    if (!reply.Expect("newuser")) return false;
    bNewUser = ToNumber(reply.Text()) != 0;
    return !reply.IsCut();
}

PHPRequest ServerLogin::Call(const std::string& script, PHPRequest::Params params) const {
    const PHPRequest::Params player = {{"uid", sDBUID}, {"key", sDBKey}, {"net", std::to_string(lNet)}};
    params.insert(params.begin(), player.begin(), player.end());
    return {script, std::move(params)};
}
