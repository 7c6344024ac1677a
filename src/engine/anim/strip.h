#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace engine {

// Clips on those who play them, each as a row of moments, so that one sees whole movements in one picture. A row is
// TEMPLATE:CLIP, and may go on with
//
//   :from=0:to=1      a part of the clip          :frames=10       :high=1.75    units that the row shows
//   :over=CLIP        on top of it                :ground=1.3      passes below at that speed: a foot that stands must
//   :Hand=TEMPLATE    put on that node                             go with the marks
//
// In place of the clip may stand what the game asks of the animator, and when; then it plays by itself, as in the game, and
// `to` is in seconds: "character_ines:@0=Run,0.5=Attack_Prepare,1.2=Attack:to=2".
//
// What went wrong it throws.
void DrawStrip(const std::vector<std::string>& rows, const std::filesystem::path& picture);

} // namespace engine
