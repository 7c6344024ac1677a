#pragma once

#include <optional>
#include <string>
#include <string_view>

// Encrypts bytes so that without the key nobody can read them, nor change one of them unnoticed. Each time they look
// different.
std::string Seal(std::string_view bytes, std::string_view szKey);

// None when the bytes aren't those that Seal() gave for this key.
std::optional<std::string> Unseal(std::string_view sealed, std::string_view szKey);
