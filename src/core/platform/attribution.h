#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

// Events for those who count installations and first steps. Nobody collects them here: they are lines in the log. Each
// names the user by the account's id; the login token never goes here.
class CAttribution {
public:
    using Values = std::initializer_list<std::pair<std::string_view, std::string>>;
    static void Send(std::string_view szEvent, Values values = {});
    // The first time only; the preferences remember it.
    static void SendOnce(std::string_view szEvent);
};
