#include "server/ServerReply.h"

#include "base/Numbers.h"
#include "platform/Log.h"

bool ServerReply::Next() {
    if (bEnd || bCut || tokens.IsEOF()) return false;
    sWord = tokens.GetToken();
    return true;
}

std::string ServerReply::Text() {
    bCut |= tokens.IsEOF();
    return tokens.GetToken();
}

int32_t ServerReply::Number() {
    bCut |= tokens.IsEOF();
    return ToInt(tokens.GetNumber());
}

bool ServerReply::Expect(const char* keyword) {
    if (Text() == keyword) return true;
    End();
    return false;
}

std::string ServerReply::Until(const std::string& keyword) {
    std::string text;
    while (!tokens.IsEOF()) {
        const std::string token = tokens.GetToken();
        if (token == keyword) break;
        text += (text.empty() ? "" : " ") + token;
    }
    return text;
}

std::string ServerReply::Error() {
    const std::string text = Text();
    Trace("SERVER ERROR: " + text);
    if (!text.empty()) End();
    return text;
}
