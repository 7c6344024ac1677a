#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class CUIBase;
namespace engine {
class InputField;
}

// What the windows have in common in which the player writes to us.

// How much was typed ("Lb_TextCount"), in red when it is nothing or too much; the button can't be pressed then.
void ShowTextCount(const CUIBase& wnd, const engine::InputField& input, int32_t nLimit, std::string_view szButton);

// Before anybody writes in vain: says so, in a window with this title, when there is no server to send it to.
bool CanSend(int32_t nTitleID);
// Whether it went off, in a window with this title.
void TellSent(int32_t nTitleID);
void TellNotSent(int32_t nTitleID, std::optional<uint32_t> nErrorCode, const std::string& szMsg);
