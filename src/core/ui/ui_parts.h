#pragma once

#include "engine/object/object.h"

#include <vector>

// Makes a list or a grid of so many children, all of one template: those that are there stay, what is missing is made, and what is
// too much goes. Who asks fills them in.
std::vector<engine::Object*> FillRows(engine::Object& parent, std::string_view szTemplate, size_t nNum);

// Shows a tab of the fragment "page_tab" as the open one, which can't be pressed, or as one of the others.
void SelectTab(engine::Object& tab, bool bSelected);

// Whether something lies over the middle of a control: a window, or whatever blocks the screen.
bool IsCovered(const engine::Object& control);
// Whether a key is for this control now: it isn't covered, and nobody types.
bool HearsKeys(const engine::Object& control);
