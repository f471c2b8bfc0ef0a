/*
 * Cuts off the query; without a "?" find gives npos, and substr keeps the whole address.
 */
#include "platform/Transport.h"

std::string WithoutQuery(const std::string& address) {
    return address.substr(0, address.find('?'));
}
